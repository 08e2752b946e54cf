#include "support/menus/hosted_match_test.h"

#include <fmt/format.h>

#include <utility>
#include <vector>

#include "client/match/nodes/selection.h"
#include "client/match/online/play_online_match.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_consumer.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "platform/storage/cipher.h"
#include "support/client/tree_watcher.h"

namespace client::menus {

using standin::Failure;
using standin::Fault;
using standin::HostedGame;
using standin::Line;

void HostedMatchTest::LaunchAsAda() {
  LaunchToLanding();
  SignIn(ada);
}

// A "Timers" entry that the caller has passed is kept, since try_emplace() only fills a gap.
HostedGame& HostedMatchTest::Host(std::string matchType, standin::Texts options) {
  // Five days for a turn, in seconds, so that the scripted player never runs out of time.
  options.try_emplace("Timers", "432000");
  HostedGame& game =
      service.games.Start({.players = {{&ada, {{"Faction", adasFaction}}}, {&bob, {{"Faction", "SkerraDynasties"}}}},
                           .computers = 1,
                           .matchType = std::move(matchType),
                           .options = std::move(options)});
  game.PlayFor(bob);
  return game;
}

// If the limit passes, the test fails but goes on, and the caller gets whatever status the command
// has by then.
ErrorInfo HostedMatchTest::Run(FailablePtr command) {
  const RoutineHandle running = Execute(command);
  EXPECT_TRUE(RunUntil([&] { return running.Ended(); }, 120)) << "It never ends";
  return command->Status();
}

ErrorInfo HostedMatchTest::Enter(const HostedGame& game) {
  return Run(std::make_shared<KavonPlayTurnCommand>(GameID(game.plan.id)));
}

// Both values go into the JSON without quotes or escaping, so `session` and the token must be JSON
// text already.
std::string HostedMatchTest::LinkTo(const std::string& session, const standin::Account& account) {
  return "vorn://play?payload=" +
         ToBase64(fmt::format(R"({{"session":{},"platform_token":{},"rejoin":true}})", session, account.Token()));
}

bool HostedMatchTest::RunToQuestion() {
  const bool asked = RunUntil(
      [] {
        // The search finds nothing until the match has built its table, so a missing selection
        // counts as "not asked yet".
        const auto* selection = Finder::TryFind<match::Selection>();
        return selection && selection->CurrentChoice() &&
               !KavonGenericPrompter::For(KavonModalScope::Curtain)->IsPrompting();
      },
      600);
  Settle();
  return asked;
}

void HostedMatchTest::ExpectTreeOf(HostedGame& game) {
  EXPECT_THAT(TreeWatcher::DifferencesFrom(game.Rules()), testing::IsEmpty()) << "at question " << player.Questions();
}

ScriptedPlayer::End HostedMatchTest::Play(HostedGame& game, const Match& plan) {
  standin::Network& network = service.network;
  network.Fail({.fault = Fault::Repeat, .line = Line::Match, .times = Failure::Always, .chance = plan.repeats});
  network.Fail({.fault = Fault::Reorder, .line = Line::Match, .times = Failure::Always, .chance = plan.reorders});
  // These cuts come in the middle of what the service sends. Their number is limited: the service resends everything
  // unacknowledged at once, so with endless cuts a long backlog would never get through.
  network.Fail({.fault = Fault::HangUp, .line = Line::Match, .times = 30, .chance = 0.005});
  // The fixed seed gives the same sequence of draws in each run. The subscription ends with
  // Play(), and the random cuts with it.
  SeededRandom chance(1);
  const Subscription cutting = Loop::Main().OnInput.Listen([&] {
    // With 20 seconds between cuts and 20 frames per second, one draw in 400 is due. Nothing is
    // cut while the match is being entered.
    const bool isDue = chance.Next(static_cast<int>(plan.secondsBetweenCuts * framesPerSecond)) == 0;
    if (isDue && Whereabouts::Now() != Place::EnteringMatch) network.HangUp(Line::Match);
  });

  // This text is replaced only when the client plays an element after the message of the game's
  // end has arrived. If that never happens, the check after the loop fails.
  std::vector<std::string> atTheEnd{"The end was never played"};
  ScriptedPlayer::End end = ScriptedPlayer::End::Paused;
  for (int sinceReload = 0;
       end == ScriptedPlayer::End::Paused && player.Questions() < plan.questions && !HasFailure();) {
    // Looked up again in each round, because a reload in the previous round may have replaced the
    // consumer.
    const Subscription watching =
        Finder::FindOrThrow<KavonMatchMessageConsumer>().SequencePlayed.Listen([&](const SequenceElement&) {
          if (Finder::FindOrThrow<KavonGameMessageQueue>().GameCompletedRcvd())
            atTheEnd = TreeWatcher::DifferencesFrom(game.Rules());
        });
    end = player.Play(1);
    // Once the match is over, no question is open to compare at. The listener above has compared
    // the final state instead.
    if (end != ScriptedPlayer::End::Paused) break;
    ExpectTreeOf(game);
    // With `reloadEvery` at 40, the first 39 questions continue here and the 40th goes on to the
    // reload.
    if (++sinceReload < plan.reloadEvery) continue;

    sinceReload = 0;
    // The reference turns null when the old hub is gone. Waiting for that first keeps the second
    // wait from being satisfied by the old match.
    const Ref<KavonMatchHub> before = &KavonMatchHub::Get();
    // The window has to close before the connection breaks. Otherwise the client could resume its
    // session and would keep the old hub.
    game.CloseReconnectWindow(ada);
    network.HangUp(Line::Match);
    EXPECT_TRUE(RunUntil([&] { return !before; })) << "The match isn't reloaded";
    EXPECT_TRUE(
        RunUntil([] { return Finder::TryFind<KavonMatchHub>() && Whereabouts::Now() != Place::EnteringMatch; }));
  }
  if (end == ScriptedPlayer::End::MatchOver) EXPECT_THAT(atTheEnd, testing::IsEmpty());
  EXPECT_THAT(player.Faults(), testing::IsEmpty());
  return end;
}

}  // namespace client::menus
