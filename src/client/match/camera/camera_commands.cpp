#include "client/match/camera/camera_commands.h"

#include <cstddef>
#include <memory>
#include <string_view>
#include <vector>

#include "client/match/board/board_view.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/camera/dolly.h"
#include "client/match/data/game_options_data.h"
#include "client/match/effects/run_effect.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/battle_form.h"
#include "client/match/pump/match_hub.h"
#include "client/match/sequences/watching.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/records/game_messages.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

// Returns the clearings at both ends of a path. The rules name a path by the indexes of its ends, such as "Path3To5".
// Returns an empty list for any other flavor.
std::vector<EntityID> endsOfWay(std::string_view flavor) {
  const std::size_t to = flavor.find("To");
  if (!flavor.starts_with("Path") || to == flavor.npos) return {};
  std::vector<EntityID> ends;
  for (const std::string_view index : {flavor.substr(4, to - 4), flavor.substr(to + 2)}) {
    const auto& nodes = MatchEntities().Board()->Children();
    if (const auto node = TryParseNumber<std::size_t>(index); node && *node < nodes.size())
      ends.push_back(nodes[*node]->ID());
  }
  return ends;
}

}  // namespace

Steps<Wait> CameraMovedCommand::execute() {
  if (!message->locationID) co_return;
  const EntityComponent* holder = MatchEntities().GetActiveLocalPlayer();
  // Persons know where they have just acted. But while a computer holds a shared device, everybody watches.
  if (holder && !IsComputer(*holder) && message->suppressForPlayer == holder->OwningPlayerID()) co_return;
  const Ref<CameraLocationManager> locations = &CameraLocationManager::Get();
  const std::string flavor = message->flavor.empty() ? "Default" : message->flavor;
  const std::vector<EntityID> way = endsOfWay(flavor);
  // Lessons show the whole board only for a moment. A later question brings back the learner's own view.
  const bool isBoard = message->locationID == MatchEntities().Board()->ID();
  const bool isPassing = isBoard && KavonMatchHub::Get().Options().IsTutorial();
  // A player who looks around while others play still wants to see where they are attacked.
  co_yield Each(PlayToEnd(way.empty() ? locations->GoToLocationCommand(message->locationID, flavor, FightsHere())
                                      : locations->EnsureVisible(way)));
  if (locations && message->recordPosition && !isPassing) locations->RecordPlayerLocation();
}

Steps<Wait> GameInitializedSequence::executeSequence() {
  co_yield Each(KavonGenericSequence::executeSequence());
  if (!MatchEntities().Playmat()->GetAttributeValue(KavonAttributes::SkipCameraIntro, false)) {
    showDrift();
    co_yield Each(Finder::FindOrThrow<DollyGrip>().PlayDollyAnimation("Glide"));
  }
  co_yield Each(PlayToEnd(CameraLocationManager::Get().RunGameStart()));
}

// Shows what falls in front of the camera in this season: leaves or snow.
void GameInitializedSequence::showDrift() {
  const auto* board = Scenes::Main().Find<BoardView>();
  if (!board) return;
  const auto season = std::make_shared<KavonMoveContext>();
  season->WithFlavor("GameStart");
  season->WithFlavor(EnumUtil::ToString(board->map));
  season->FXAnchorTransform = &board->Object();
  Execute(std::make_shared<RunVFXFendril>(season));
}

}  // namespace client::match
