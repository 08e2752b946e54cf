#include "framework/match/model/score.h"

#include <string>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/model/kavon_entities.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace framework::match {

void ScoreModel::DirtyUpdate() { SetProperty(points, Data().GetAttributeValue(KavonAttributes::VictoryPoints, 0)); }

void LocalScore::onUpdate() {
  const KavonEntities* entities = TryMatchEntities();
  EntityComponent* local = entities ? entities->GetActiveLocalPlayer() : nullptr;
  if (std::exchange(player, local) == local) return;
  OrThrow(Object().Find<ManagedDataProvider>())
      .SetData(local ? Compose(std::make_shared<ScoreModel>(*local)) : nullptr);
}

void ScoreLabel::dirtyUpdate() {
  const int points = Model()->Points();
  label->SetText(points == 1 ? L::LT("framework.score.one") : L::LT("framework.score", {std::to_string(points)}));
}

DESCRIBE_RECORD(LocalScore, void)
DESCRIBE_RECORD(ScoreLabel, void, MEMBER(label, "label"))

}  // namespace framework::match
