/*
 * Tests what a match does around its rules: numbering and saving questions, recording what players
 * were shown, and coping with failing hosts, reconnecting, resigning and timers. Most tests run a
 * few messages as one action and then look at `sent`, `notes` or the save data. An action that
 * asks a question waits until Write() brings an answer with the counter of that question, which is
 * why the tests read it from `lastSelectionMessage`. Callbacks of the host are replaced to catch
 * what it would be given.
 */
#include "engine/match/match.h"

#include "engine/actions/change_attribute.h"
#include "engine/actions/message_action.h"
#include "engine/match/save_data.h"
#include "engine/messages/message_router.h"
#include "engine/rules_test.h"
#include "engine/tc_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/timers.h"

namespace card_game {
namespace {

class MatchTest : public RulesTest {
 protected:
  void StartSaving() {
    match->SaveInitialState(first, match->State(), {{first, "First", true}, {second, "Second", true}});
  }
  // Needs StartSaving() first, as it reads the record of the account from the save data.
  std::size_t shownTo(const AccountID& account) {
    return match->saveData->playerStates.at(account).displayActions.size();
  }
  std::shared_ptr<CustomChoiceRequired> question() {
    auto question = Make<CustomChoiceRequired>();
    // The buttons stay empty. Two of them make 0, which the tests answer, a valid index.
    question->buttons.resize(2);
    return question;
  }

  AccountID first = match->players[0]->accountID;
  AccountID second = match->players[1]->accountID;
};

TEST_F(MatchTest, QuestionsAreNumberedWithoutShiftingTheChancesOfTheRules) {
  CardGameMatch fresh;
  // Calls the base version on purpose: the override would build a whole card game. The playmat is
  // therefore made by hand, and it has to be there because the counter is stored in its
  // attributes.
  fresh.Match::Configure(Settings(0));
  fresh.playmat = &Create<Entity>(fresh, "Table");
  std::vector<int> counters;
  for (int i = 0; i < 8; ++i) counters.push_back(fresh.GetNextSelectionCounter());
  EXPECT_THAT(counters, ElementsAre(1, 8, 21, 27, 41, 47, 61, 73));
  // If numbering took draws from `random`, this value would move, and with it the chances of the
  // rules.
  EXPECT_EQ(fresh.random.Next(), 857019877);

  // A negative counter starts over at 1.
  fresh.playmat->SetAttribute(TCAttributes::SelectionCounter, -5);
  EXPECT_EQ(fresh.GetNextSelectionCounter(), 1);
}

TEST_F(MatchTest, OptionsAreComparedLetterByLetter) {
  // "True" is recognized and "true" isn't, since upper and lower case count.
  match->matchInitData->options = {{"isTutorial", "true"}, {"isCampaign", "True"}};
  EXPECT_FALSE(match->IsTutorial());
  EXPECT_TRUE(match->IsCampaign());
  EXPECT_TRUE(match->IsSolo());
  EXPECT_EQ(match->MatchType(), "Unknown");
}

TEST_F(MatchTest, WhatAPersonWasShownIsKeptUntilTheirStepIsComplete) {
  StartSaving();
  match->players[1]->SetAttribute(TCAttributes::IsAIPlayer, true);
  // The first player is shown the message to everybody and the one of their own, which makes 2.
  // The second is a computer player now, and keeps one of the two.
  Run(AsAction({Send(Make<Shuffled>(), *match), SendTo(Make<Shuffled>(), *match->players[0]),
                SendTo(Make<Shuffled>(), *match->players[1]), Send(match->State(), *match)},
               *match));
  EXPECT_EQ(shownTo(first), 2u) << "A whole state isn't shown again";
  EXPECT_EQ(shownTo(second), 1u);

  // Makes the new state differ from the initial one. Otherwise the comparisons of `lastState` at
  // the end would prove nothing.
  match->deck->SetAttribute(CardGameAttributes::CardValue, 1);
  const auto state = match->State();
  match->SavePlayerTurn({.completedTurnPlayer = first, .nextPlayer = second, .gameState = state, .turn = 4});
  EXPECT_EQ(shownTo(first), 2u);
  EXPECT_EQ(match->saveData->turnNumber, 4);
  // With clearDisplayActions, the list of the player who has completed the turn is emptied and
  // their last state becomes the current one. The other player keeps both the message and the
  // older state.
  match->SavePlayerTurn({.completedTurnPlayer = first, .gameState = state, .clearDisplayActions = true});
  EXPECT_EQ(shownTo(first), 0u);
  EXPECT_EQ(shownTo(second), 1u);
  EXPECT_TRUE(match->saveData->playerStates.at(first).lastState.Text() == match->saveData->currentState.Text());
  EXPECT_FALSE(match->saveData->playerStates.at(second).lastState.Text() == match->saveData->currentState.Text());
}

TEST_F(MatchTest, AStepOfSeveralPlayersIsSavedForTheOneWhoIsThrough) {
  StartSaving();
  std::vector<AccountID> waiting;
  match->host.writeSimultaneousSaveData = [&](const SaveData& record, const AccountID& completed,
                                              const std::vector<AccountID>& waitingFor) {
    EXPECT_EQ(completed, first);
    EXPECT_EQ(record.activePlayer, second);
    // Carried out of the callback so that the test also fails if the callback isn't called.
    waiting = waitingFor;
  };
  Run(Send(Make<Shuffled>(), *match));
  match->SaveSimultaneousPlayers(first, {second}, match->State(), 2);
  EXPECT_THAT(waiting, ElementsAre(second));
  EXPECT_EQ(shownTo(first), 0u);
  EXPECT_EQ(shownTo(second), 1u);
}

TEST_F(MatchTest, WhatWasSavedDoesNotChangeWithTheMatch) {
  StartSaving();
  const auto shown = Make<Shuffled>();
  Run(Send(shown, *match));
  // The text is taken from this copy before the message, the deck and the record of the match
  // change. If the copy shared the shown message with the match, the new entityID would appear in
  // it.
  const SaveData handedOver = *match->saveData;
  const std::string text = JSON::ToJSON(handedOver);

  shown->entityID = match->deck->entityID;
  Run(ChangeAttribute(*match->deck, CardGameAttributes::CardValue, 9));
  const auto state = match->State();
  match->SavePlayerTurn({.completedTurnPlayer = first, .gameState = state, .clearDisplayActions = true});
  EXPECT_TRUE(JSON::ToJSON(handedOver) == text);  // too long to be printed
}

TEST_F(MatchTest, AQuestionSavesTheMatchUnlessItIsOver) {
  StartSaving();
  std::vector<std::vector<AccountID>> saves;
  match->host.writeSaveData = [&](const SaveData& record, bool writeToDisk) {
    EXPECT_TRUE(writeToDisk);
    saves.push_back(record.selectionPlayers);
  };
  // The `false` lets the action go on to the second question without waiting for an answer to the
  // first.
  Run(AsAction({SendTo(question(), *match->players[1], false), Send(question(), *match)}, *match));
  EXPECT_THAT(saves, ElementsAre(std::vector{second})) << "A question to everybody isn't saved";
  EXPECT_THAT(match->SelectionPlayers(), IsEmpty());
  match->forceGameOver = true;
  // Answers the open question so that the next action can run. As the game is over by then, its
  // question adds no save and the count stays at 1.
  match->Write(Make<GameCustomChoice>(match->gameID, 0, match->lastSelectionMessage->counter));
  Run(SendTo(question(), *match->players[0]));
  EXPECT_EQ(saves.size(), 1u);
}

TEST_F(MatchTest, AHostThatFailsDoesNotStopTheRules) {
  // The exception ends up in the log, and the next step of the same action still runs.
  match->host.messageDispatcher = [](const AccountID&, const MessagePtr&) { throw std::runtime_error("line is dead"); };
  Run(AsAction({Send(Make<Shuffled>(), *match), Note("next")}, *match));
  EXPECT_THAT(notes, ElementsAre("next@Table"));
  EXPECT_EQ(errors.size(), 1u);
}

TEST_F(MatchTest, MessagesWaitWhileAPlayerReconnects) {
  StartSaving();
  // From here on, messages go into a queue. The question isn't sent, isn't recorded as shown and
  // doesn't count as the last one asked.
  match->SetReconnectingPlayer(true);
  Run(SendTo(question(), *match->players[0]));
  EXPECT_EQ(match->ReconnectMessageQueue().size(), 1u);
  EXPECT_THAT(match->sent, IsEmpty());
  EXPECT_EQ(shownTo(first), 0u);
  EXPECT_EQ(match->lastSelectionMessage, nullptr);
}

TEST_F(MatchTest, GivingUpDropsTheOpenQuestion) {
  Run(SendTo(question(), *match->players[0]));
  // Kept so that the test can ask about this very question after the player has resigned.
  const int counter = match->lastSelectionMessage->counter;
  match->Write(Value::Map{{"name", "ResignPBMGame"}});
  EXPECT_TRUE(match->over);
  EXPECT_TRUE(match->forceGameOver);
  EXPECT_FALSE(match->HasPendingResponse(counter));
}

// Notes down the timer messages that reach it.
class TimerRouter : public MessageRouter {
 public:
  TimerRouter(CardGameMatch& match, std::vector<std::string>& notes) : MessageRouter(match), notes(notes) {}

 private:
  bool handle(const Value& message, std::string_view name, const AccountID&) override {
    notes.push_back(std::string(name));
    // A SetTimer also leaves its identifier in the match. Nothing here resets it for a ClearTimer,
    // so the match must do that itself, as the end of the test checks.
    if (auto timer = message.AsObject<SetTimer>()) {
      notes.push_back(std::to_string(timer->wait));
      match.timerID = timer->timerID;
      match.timerType = name;
    }
    return true;
  }

  std::vector<std::string>& notes;
};

TEST_F(MatchTest, ATimedQuestionStopsItsTimerBeforeTheGameGoesOn) {
  match->messageRouter = std::make_shared<MainMessageRouter>(*match);
  auto timers = std::make_shared<TimerRouter>(*match, notes);
  match->messageRouter->InstallSubrouter("SetTimer", timers);
  match->messageRouter->InstallSubrouter("ClearTimer", timers);
  // A message name can have one subrouter, while one subrouter may serve several names, as here.
  EXPECT_THROW(match->messageRouter->InstallSubrouter("SetTimer", timers), std::logic_error);
  match->useTimers = true;
  Run(AsAction({SendTo(question(), *match->players[0]), Note("answered")}, *match));
  EXPECT_THAT(notes, ElementsAre("SetTimer", "60"));
  match->Write(Make<GameCustomChoice>(match->gameID, 0, match->lastSelectionMessage->counter));
  // ClearTimer stands before "answered@Table": the timer is stopped first, and then the waiting
  // action continues.
  EXPECT_THAT(notes, ElementsAre("SetTimer", "60", "ClearTimer", "answered@Table"));
  EXPECT_FALSE(match->timerID);
}

TEST_F(MatchTest, AnswersMayBeMaps) {
  Run(AsAction({SendTo(question(), *match->players[0]), Note("answered")}, *match));
  const int counter = match->lastSelectionMessage->counter;
  // The two maps that are refused don't use up the question. A name and the right counter are
  // enough to answer it afterwards.
  EXPECT_THROW(match->Write(Value::Map{{"counter", counter}}), std::invalid_argument) << "It has no name";
  EXPECT_THROW(match->Write(Value::Map{{"name", "Choice"}, {"counter", "x"}}), std::invalid_argument);
  match->Write(Value::Map{{"name", "Choice"}, {"counter", counter}});
  EXPECT_THAT(notes, ElementsAre("answered@Table"));
}

TEST(SaveData, FileNamesStayInTheirFolder) {
  SaveData record;
  record.gameID = GameID("01234567-89ab-cdef-0123-456789abcdef");
  EXPECT_EQ(record.GetLegacyFilename(), record.gameID.ToString());
  record.scenarioKey = "Campaign10";
  EXPECT_EQ(record.GetLegacyFilename(), "Campaign10-" + record.gameID.ToString());
  // A plain scenario key is put in front of the identifier with a hyphen. Keys that hold a path
  // are dropped, so the name is the identifier alone, as with an empty key.
  for (const char* scenario : {"../../secret", "/etc/passwd", "C:\\secret"}) {
    record.scenarioKey = scenario;
    EXPECT_EQ(record.GetLegacyFilename(), record.gameID.ToString());
  }
}

}  // namespace
}  // namespace card_game
