#include "framework/match/guide/match_stage.h"

#include "client/core/data/text_data.h"
#include "client/core/scene/or_throw.h"
#include "client/match/host/load_board.h"
#include "client/match/pump/match_hub.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace framework::match {

PrefDefinition<bool> HasBegun(const std::string& scenario) { return PrefDefinition<bool>("begun." + scenario); }

void MatchStage::onAwake() {
  loads = Scenes::Main().OnLoaded.Listen([this](const Scene&, LoadMode) { setUp(); });
}

// Adds the stage if it is for this match, which is only known once the scene of the board is loaded.
void MatchStage::setUp() {
  const auto* hub = Finder::TryFind<KavonMatchHub>();
  if (standing || !hub || !hub->MatchData() || CurrentlyLoadedBoardMapLayout() == MapLayout::Invalid) return;
  const auto* name = hub->MatchData()->TryGetOne<BasicName>();
  if (!scenario.empty() && (!name || name->Name() != scenario)) return;
  standing = &OrThrow(stage.get()).Instantiate();
  if (!scenario.empty()) HasBegun(scenario).Set(true);
}

DESCRIBE_RECORD(MatchStage, void, MEMBER(scenario, "scenario"), MEMBER(stage, "stage"))

}  // namespace framework::match
