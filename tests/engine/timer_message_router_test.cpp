/*
 * Checks the timers that limit how long a player may take over a question. With timers on, asking
 * shows a timer and an answer hides it; if time runs out, the computer answers or the player is
 * listed as idle, and consecutiveAITimeouts goes up. The fixture routes the timer messages to a
 * TimerMessageRouter. Time is simulated, so minutes pass without a real wait, and a test must call
 * Pass to let a timer run out.
 */
#include "engine/messages/timer_message_router.h"

#include "engine/actions/message_action.h"
#include "engine/match/match_init_data.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/rules_test.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/timers.h"

namespace card_game {
namespace {

class TimerTest : public RulesTest {
 protected:
  TimerTest() {
    // This takes the place of the match's former router. One TimerMessageRouter serves all four
    // messages, so what clears a timer works on the same state as what set it.
    match->messageRouter = std::make_shared<MainMessageRouter>(*match);
    const auto timers = std::make_shared<TimerMessageRouter>(*match);
    for (const char* name : {"SetTimer", "ClearTimer", "SetSimultaneousTimer", "ClearSimultaneousTimer"})
      match->messageRouter->InstallSubrouter(name, timers);
    match->useTimers = true;
    // This resets `player` alone. `other` keeps the count it got from NewGame and becomes idle at
    // a single timeout below, while `player` becomes idle at the second.
    player.consecutiveAITimeouts = 0;
  }

  // Asks for a card of the deck.
  void Ask() { Ask(player); }
  void Ask(CardPlayer& asked) {
    auto pick = Make<SelectedFrom>(*match->deck, *match);
    pick->Ask(asked, "Choose!");
    Run(Targeting(Note("chosen"), pick));
  }
  void Answer() { match->Write(Play(*match->lastSelectionMessage, *match->deck->Children().front())); }
  void Pass(double seconds) {
    // The condition is never met, so the loop runs for the whole time given.
    loop.RunUntil([] { return false; }, seconds);
  }
  // The timer messages of one class, which reach everybody.
  template <class T>
  std::vector<std::shared_ptr<T>> Shown() {
    std::vector<std::shared_ptr<T>> messages;
    for (const auto& [account, message] : match->sent)
      if (auto found = std::dynamic_pointer_cast<T>(message)) messages.push_back(found);
    return messages;
  }

  CardPlayer& player = *match->players[0];
  CardPlayer& other = *match->players[1];
};

TEST_F(TimerTest, AnAnswerInTimeCostsTheTimeThatItTook) {
  match->matchInitData->options["Timers"] = "300";
  // Starts at one so that the check for zero shows that an answer in time resets the count.
  player.consecutiveAITimeouts = 1;
  for (const int left : {288, 274}) {  // after 12.5 and 13.5 seconds, which are rounded to the even numbers 12 and 14
    Ask();
    ASSERT_EQ(Shown<DisplayTimer>().back()->totalTime, 300);
    loop.Time().Advance(left == 288 ? 12.5 : 13.5);
    Answer();
    // The second answer draws on what the first left over: 300 - 12 = 288, then 288 - 14 = 274.
    EXPECT_EQ(player.GetAttributeValue(CoreAttributes::PlayerTurnTimer), left);
    EXPECT_EQ(player.consecutiveAITimeouts, 0);
    EXPECT_EQ(Shown<HideTimer>().back()->timerID, Shown<DisplayTimer>().back()->timerID);
  }
  // Far longer than the 300 seconds, so a timer that was still running would have raised the
  // count.
  Pass(1000);
  EXPECT_EQ(player.consecutiveAITimeouts, 0) << "The timers are stopped";
}

TEST_F(TimerTest, ItsStartMeansTheSameInEveryTimeZone) {
  loop.Time().SetWallClock(1'700'000'000'000, /*minutesFromUtc=*/120);
  Ask();
  // The offset must not enter the value; it would shift it by 120 minutes, which is 7,200,000
  // milliseconds.
  EXPECT_EQ(Shown<DisplayTimer>().at(0)->startedAt, 1'700'000'000'000);
}

TEST_F(TimerTest, TheComputerAnswersWhenTheTimeIsOver) {
  match->useTurnTimers = true;
  Ask();
  EXPECT_EQ(Shown<DisplayTimer>().at(0)->waitTime, 60);
  // The timer shown is for 60 seconds, but the computer steps in later: not yet after 64.9
  // seconds, but by 65.9.
  Pass(64.9);
  EXPECT_THAT(notes, IsEmpty());
  Pass(1);
  EXPECT_EQ(notes.size(), 1u);
  EXPECT_EQ(player.consecutiveAITimeouts, 1);
  EXPECT_TRUE(player.GetAttributeValue(CoreAttributes::AITakesPlayerTurn, false));
  EXPECT_THAT(match->idle, IsEmpty());

  // The timeout has handed the player's turn to the computer. This takes it back before the next
  // question.
  player.SetAttribute(CoreAttributes::AITakesPlayerTurn, false);
  Ask();
  Pass(66);
  Ask(other);
  Pass(66);
  EXPECT_THAT(match->idle, ElementsAre(player.accountID, other.accountID)) << "Who never answered has no second chance";
  // The second timeout in a row lists the player as idle, and no card is chosen for them this
  // time.
  EXPECT_EQ(notes.size(), 1u);
}

TEST_F(TimerTest, ATimerCountsOnlyForItsOwnQuestion) {
  Ask();
  Pass(30);
  // The question goes while its timer is under way, and the time that passes afterwards must not
  // be held against the player.
  match->Resign();
  Pass(60);
  EXPECT_EQ(player.consecutiveAITimeouts, 0) << "The question was dropped";

  Ask();
  match->matchDisposed = true;
  Pass(70);
  EXPECT_EQ(player.consecutiveAITimeouts, 0);
}

TEST_F(TimerTest, SomeQuestionsHaveNoTimer) {
  match->useTimers = false;
  Ask();
  match->useTimers = true;
  // Timers are on again here, so it is this attribute that keeps the second question without one.
  player.SetAttribute(TCAttributes::IsAIPlayer, true);
  Ask();
  EXPECT_THAT(Shown<DisplayTimer>(), IsEmpty());
}

TEST_F(TimerTest, OneTimerRunsForSeveralPlayers) {
  const auto ask = [this] {
    auto timer = Make<SetSimultaneousTimer>(match->gameID);
    timer->timerID = TimerID::New();
    timer->wait = 20;
    // The questions must not start timers of their own. The message written below still works with
    // this switched off.
    match->useTimers = false;
    for (CardPlayer* each : {&player, &other}) {
      auto question = Make<CustomChoiceRequired>();
      question->buttons.resize(1);
      Run(SendTo(question, *each, false));
      // The map holds the question itself, and `answer` later reads the counter from it.
      timer->selectionMessageMap[each->accountID] = question;
    }
    match->Write(timer);
    return timer;
  };
  const auto answer = [this](const SetSimultaneousTimer& timer, const AccountID& account) {
    match->Write(Make<GameCustomChoice>(match->gameID, 0, timer.selectionMessageMap.at(account)->counter), account);
  };

  auto timer = ask();
  EXPECT_EQ(Shown<DisplayTimer>().size(), 2u);
  answer(*timer, player.accountID);
  // One answer isn't enough: the timer stays up for both players until the second has answered
  // too.
  EXPECT_THAT(Shown<HideTimer>(), IsEmpty());
  answer(*timer, other.accountID);
  EXPECT_EQ(Shown<HideTimer>().size(), 2u);

  timer = ask();
  answer(*timer, player.accountID);
  Pass(21);
  // Two were hidden in the first round and two more now, as the timeout hides the timer for both
  // players.
  EXPECT_EQ(Shown<HideTimer>().size(), 4u);
  EXPECT_EQ(player.consecutiveAITimeouts, 0);
  // Only the player who didn't answer is charged with the timeout, and that question is closed as
  // well.
  EXPECT_EQ(other.consecutiveAITimeouts, 2);
  EXPECT_FALSE(match->HasPendingResponse(timer->selectionMessageMap.at(other.accountID)->counter));
}

}  // namespace
}  // namespace card_game
