/*
 * Registers this folder's component types with the scene system, and describes the members of
 * DisplayInEndOfGame.
 */
#include "framework/match/model/end_of_game.h"
#include "framework/match/model/entity_objects.h"
#include "framework/match/model/match_timeline.h"
#include "framework/match/model/message_queues.h"
#include "framework/match/model/score.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_json.h"

namespace framework::match {

DESCRIBE_RECORD(DisplayInEndOfGame, void, MEMBER(part, "part"), MEMBER(inverse, "inverse"))

void RegisterMatchModels() {
  // ScoreModel isn't in these lists because it isn't created from a scene: SeatScore makes one in
  // code for each player that it shows.
  components::Register<DisplayInEndOfGame, MatchTimeline, TurnLabel, SeatScore, ScoreLabel>();
  components::Register<GameMessageQueue, GameMessageListener, OtherMatchesNews>();
  components::Register<PlayerObject, PlayerPileObject, PlaymatObject, PlaymatPileObject>();
}

}  // namespace framework::match
