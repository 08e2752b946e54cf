#include "client/match/camera/camera_commands.h"

#include "client/match/camera/camera_locations.h"
#include "client/match/model/kavon_entities.h"
#include "game/records/game_messages.h"

namespace client::match {

Steps<Wait> CameraMovedCommand::execute() {
  if (!message->locationID) co_return;
  if (message->suppressForPlayer && message->suppressForPlayer == MatchEntities().GetActiveLocalPlayerID()) co_return;
  const Ref<CameraLocationManager> locations = &CameraLocationManager::Get();
  const std::string flavor = message->flavor.empty() ? "Default" : message->flavor;
  co_yield Each(PlayToEnd(locations->GoToLocationCommand(message->locationID, flavor)));
  if (locations && message->recordPosition) locations->RecordPlayerLocation();
}

Steps<Wait> GameInitializedSequence::executeSequence() {
  co_yield Each(KavonGenericSequence::executeSequence());
  co_yield Each(PlayToEnd(CameraLocationManager::Get().RunGameStart()));
}

}  // namespace client::match
