/*
 * Enters the components of the results, the "GeneralEvent" sequence and the command for
 * GameResults messages in the tables of the program.
 */
#include "client/match/pump/command_tables.h"
#include "client/match/results/achievements.h"
#include "client/match/results/ended_matches.h"
#include "client/match/results/results_screen.h"
#include "client/match/results/winner_status.h"
#include "game/records/game_messages.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterResults() {
  components::Register<GameResultsBackdrop, GameResultsPromptBehaviour, GameResultsScenePromptBehaviour,
                       MatchResultsScoreRenderer, CoopMatchResultsDataRenderer, ReachedGoal, KavonAchievements,
                       EndedMatches, WinnerStatusAnimator>();
  SequenceCommands::Register<GeneralEventSequence>("GeneralEvent");
  // A command made from the message alone has no stored options, so it is for the match on the
  // playmat.
  MessageCommands::Register<GameResults, GameResultsCommand>();
}

}  // namespace client::match
