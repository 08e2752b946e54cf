/*
 * Brings a player's victory points to a label. SeatScore asks TurnLabel for the player and, when
 * that changes, gives a new ScoreModel to the ManagedDataProvider. ScoreLabel writes the points of
 * that model.
 */
#include "framework/match/model/score.h"

#include <string>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "foundation/localization/localizer.h"
#include "framework/match/model/match_timeline.h"
#include "game/attributes.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace framework::match {

// A player without the attribute has 0 points.
void ScoreModel::DirtyUpdate() { SetProperty(points, Data().GetAttributeValue(KavonAttributes::VictoryPoints, 0)); }

void SeatScore::onUpdate() {
  EntityComponent* const seat = OrThrow(Object().Find<TurnLabel>()).Seat();
  if (std::exchange(player, seat) == seat) return;
  // Without a player the provider gets nullptr, which removes the previous player's score.
  OrThrow(Object().Find<ManagedDataProvider>()).SetData(seat ? Compose(std::make_shared<ScoreModel>(*seat)) : nullptr);
}

void ScoreLabel::dirtyUpdate() {
  const int points = Model()->Points();
  label->SetText(points == 1 ? L::LT("framework.score.one") : L::LT("framework.score", {std::to_string(points)}));
}

DESCRIBE_RECORD(SeatScore, void)
DESCRIBE_RECORD(ScoreLabel, void, MEMBER(label, "label"))

}  // namespace framework::match
