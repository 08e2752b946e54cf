#include "engine/card_game.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/match/match_init_data.h"
#include "engine/match/save_data.h"
#include "engine/tc_attributes.h"
#include "foundation/messages/selection_request.h"
#include "runtime/log.h"
#include "runtime/loop.h"

namespace card_game {
namespace {

// Plays whole games on a simulated clock. Any warning or error in the log fails the test.
class CardGame : public testing::Test {
 protected:
  void Finish(CardGameMatch& match) {
    ASSERT_TRUE(loop.RunUntil([&] { return match.over; }, 1000)) << match.GetThread(MatchThread::Main).DebugInfo();
  }
  void TearDown() override { EXPECT_THAT(errors, testing::IsEmpty()); }

  Loop loop{Clock::Kind::Simulated};
  std::vector<std::string> errors;
  Subscription log = ListenToLog([this](const LogEntry& entry) {
    if (entry.Kind != LogKind::Log) errors.push_back(entry.Text);
  });
};

// Returns an answer that plays the highest card. When all answers do that, a game has only one course.
Value playHighest(CardGameMatch& match) {
  const auto value = [](const Entity* card) { return card->GetAttributeValue(CardGameAttributes::CardValue, 0); };
  return Play(*match.lastSelectionMessage,
              **std::ranges::max_element(match.CurrentPlayer().hand->Children(), {}, value));
}

// Who has played which cards, in which order.
std::vector<std::vector<EntityID>> course(const CardGameMatch& match) {
  std::vector<std::vector<EntityID>> cards;
  for (const CardPlayer* player : match.players) {
    cards.emplace_back();
    for (const Entity* card : player->played->Children()) cards.back().push_back(card->entityID);
  }
  return cards;
}

std::unique_ptr<CardGameMatch> load(const MatchInitData& settings, const std::string& saved) {
  auto resumed = settings.Clone();
  resumed->saveData = Make<SaveData>(JSON::Parse<SaveData>(saved));
  resumed->gameID = resumed->saveData->gameID;
  resumed->gameState = resumed->saveData->currentState.Read();
  auto match = std::make_unique<CardGameMatch>();
  match->Configure(resumed);
  return match;
}

TEST_F(CardGame, TwoComputerSeatsFinishIt) {
  auto match = NewGame(2);
  match->Start();
  EXPECT_FALSE(match->over) << "The computer must not answer on the stack of the rules";
  Finish(*match);
  EXPECT_EQ(match->players[0]->played->Children().size(), 6u);
  EXPECT_EQ(match->players[0]->Points() + match->players[1]->Points(), 12 * 13 / 2);
  EXPECT_THAT(match->Sent<SelectionMessage>(), testing::IsEmpty()) << "A question to the computer stays in the match";
}

TEST_F(CardGame, ASeatWhoseComputerFailsAnswersAtRandom) {
  auto match = NewGame(2);
  match->players[0]->brain = [](const SelectionPtr&) { throw std::runtime_error("I have no idea"); };
  match->Start();
  Finish(*match);
  EXPECT_EQ(errors.size(), 6u);
  errors.clear();
}

// A game that is loaded from any of its saves and played on ends as if it had never been left.
TEST_F(CardGame, GoesOnFromEverySave) {
  auto match = NewGame(2, 2);
  std::vector<std::string> saves;
  match->host.writeSaveData = [&](const SaveData& record, bool writeToDisk) {
    if (writeToDisk) saves.push_back(JSON::ToJSON(record));
  };
  match->Start();
  while (!match->over) match->Write(playHighest(*match));
  ASSERT_EQ(saves.size(), 12u);

  for (const std::string& saved : saves) {
    auto resumed = load(*match->matchInitData, saved);
    EXPECT_TRUE(JSON::ToJSON(*resumed->State()) == resumed->saveData->currentState.Text());
    EXPECT_TRUE(JSON::ToJSON(*resumed->saveData) == saved);
    const auto asked = resumed->saveData->selectionPlayers;
    resumed->Start();
    EXPECT_EQ(resumed->SelectionPlayers(), asked);
    while (!resumed->over) resumed->Write(playHighest(*resumed));
    EXPECT_EQ(course(*resumed), course(*match));
    EXPECT_EQ(resumed->players[1]->Points(), match->players[1]->Points());
  }
}

// A host may answer as soon as it is asked, from within its dispatcher: then the whole game happens inside Start().
TEST_F(CardGame, AnswersFromWithinTheDispatcherCount) {
  auto match = NewGame(2, 2);
  match->host.messageDispatcher = [&](const AccountID&, const MessagePtr& message) {
    auto sequence = std::dynamic_pointer_cast<SequenceMessage>(message);
    auto question = std::dynamic_pointer_cast<SelectionMessage>(sequence->msg);
    if (question) match->Write(Play(*question, *match->CurrentPlayer().hand->Children().front()));
  };
  match->Start();
  EXPECT_TRUE(match->over);
}

}  // namespace
}  // namespace card_game
