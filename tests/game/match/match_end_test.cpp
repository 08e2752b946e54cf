/*
 * Checks what becomes of a match when persons resign or are removed for being away, and what is
 * told at its end. Each match has two persons and a computer, and its type decides the outcome: a
 * person who plays alone ends the game, while in a casual game the computer takes the seat over
 * until no person is left. The tests replace the callbacks of the host to see which messages,
 * removals and saved records leave the match.
 */
#include "engine/actions/entity_actions.h"
#include "engine/match/save_data.h"
#include "engine/tc_attributes.h"
#include "foundation/messages/game_flow.h"
#include "foundation/messages/sequence_messages.h"
#include "game/kavon_match_test.h"
#include "game/pickers/game_pickers.h"
#include "game/records/game_messages.h"

namespace game {
namespace {

using enum Factions;

class MatchEnd : public KavonMatchTest {
 protected:
  // Hides the Begin() of the base class, so that each match here has the same seats and differs by
  // its type.
  void Begin(std::string matchType) {
    auto settings = Settings({OstrelBryx, SkerraDynasties, FenlowAlliance});
    settings->options["matchType"] = std::move(matchType);
    settings->kavonPlayers[2]->isHuman = false;
    KavonMatchTest::Begin(settings);
  }
  int Points(Factions faction) { return Player(faction).GetAttributeValue(TCAttributes::Points, 0); }
  std::vector<std::string> LogLines() {
    std::vector<std::string> lines;
    for (const SerializedGameLog& entry : match->LogHolder()->GetAttributeValue(TCAttributes::GameLogs, {})) {
      // Takes the identifier of each text, so the checks don't depend on wording or language.
      lines.push_back(entry.attributes->GetAttributeValue(TCAttributes::LogText)->id);
    }
    return lines;
  }
};

TEST_F(MatchEnd, EndsTheGameOfAPersonWhoPlaysAlone) {
  for (const char* type : {"Solo", "Tutorial", "PassAndPlay"}) {
    Begin(type);
    match->HandleResignGame();
    EXPECT_TRUE(match->forceGameOver);
    EXPECT_EQ(Points(OstrelBryx), -1);
    // The game is over, so no seat is handed to the computer: the account doesn't count as
    // resigned, and the log tells of no swap.
    EXPECT_FALSE(match->HasResigned(Player(OstrelBryx).accountID));
    EXPECT_THAT(LogLines(), IsEmpty());
    EXPECT_EQ(Player(OstrelBryx).CurrentTurnLocation(), 99999) << "All loops of the turn end";
  }
}

TEST_F(MatchEnd, LeavesTheSeatToTheComputerWhileOthersPlay) {
  Begin("Casual");
  const AccountID first = Player(OstrelBryx).accountID, second = Player(SkerraDynasties).accountID;
  // The checks below need this record. The accounts stand in the order of orderedPlayers, so [0]
  // is Ann and [1] is Bob.
  match->SaveInitialState(first, match->WholeState()->GetState(), {{first, "Ann", true}, {second, "Bob", true}});
  auto pick = Make<IntTarget>(3, *match);
  pick->Ask(Player(OstrelBryx), "how.many");
  Run(pick);
  // Run() comes back while the question is still open, so nothing is picked yet.
  EXPECT_TRUE(pick->targets.empty());

  match->HandleResignGame(first, KavonMatch::ResignationType::Resign);
  // The answer comes while the loop runs, not within the call that resigns, so the loop has to be
  // driven until it is there.
  EXPECT_TRUE(loop.RunUntil([&] { return !pick->targets.empty(); }, 5)) << "The open question gets its answer";
  EXPECT_TRUE(match->HasResigned(first));
  EXPECT_EQ(Points(OstrelBryx), -1);
  EXPECT_EQ(Player(OstrelBryx).GetAttributeValue(KavonAttributes::AILevel), 2);
  EXPECT_FALSE(match->saveData->playerStates.contains(first));
  EXPECT_FALSE(match->saveData->orderedPlayers[0].isHuman);
  EXPECT_TRUE(match->saveData->orderedPlayers[1].isHuman);
  // Bob still plays, so the match goes on.
  EXPECT_FALSE(match->forceGameOver);

  // The last person is removed for being away.
  std::vector<std::string> told;
  match->host.messageDispatcher = [&](const AccountID& account, const MessagePtr& message) {
    if (account == second && dynamic_cast<const IdleResignFromGame*>(message.get())) told.push_back("away");
  };
  match->host.removeIdlePlayer = [&](const AccountID& account) {
    if (account == second) told.push_back("removed");
  };
  match->HandleIdleResignFromGame(second);
  // A repeated resignation has no effect: the log below has one line for each account, not two for
  // the first.
  match->HandleResignGame(first, KavonMatch::ResignationType::Resign);  // once more
  EXPECT_THAT(told, ElementsAre("away", "removed"));
  EXPECT_TRUE(match->forceGameOver);
  EXPECT_THAT(LogLines(), ElementsAre("Log.AISwap.Resign", "Log.AISwap.Timeout"));
  // An account that has no seat in the match is refused.
  EXPECT_THROW(match->HandleResignGame(AccountID::New(), KavonMatch::ResignationType::Resign), std::invalid_argument);
}

TEST_F(MatchEnd, AHostThatIsToldElsewhereHasTheMatchSavedAsItStoodBeforeItsOpenQuestion) {
  Begin("Casual");
  const AccountID first = Player(OstrelBryx).accountID, second = Player(SkerraDynasties).accountID;
  // Set before the state is saved, so it is part of the record, unlike OnTurn below.
  match->playmat->SetAttribute(TCAttributes::SelectionCounter, 5);
  match->SaveInitialState(first, match->WholeState()->GetState(), {{first, "Ann", true}, {second, "Bob", true}});
  match->playmat->SetAttribute(TCAttributes::OnTurn, 3);  // by a step that goes on after the answer
  auto pick = Make<IntTarget>(3, *match);
  pick->Ask(Player(SkerraDynasties), "how.many");
  Run(pick);

  std::vector<std::pair<int, int>> saved;
  match->host.writeSaveData = [&](const SaveData& record, bool) {
    // Reads the record as it is written, not the live match, whose OnTurn is 3 by now.
    const auto playmat = record.currentState.Read()->entities.attributes;
    saved.emplace_back(playmat->GetAttributeValue(TCAttributes::SelectionCounter, 0),
                       playmat->GetAttributeValue(TCAttributes::OnTurn, 0));
  };
  for (int time = 0; time < 2; ++time) {
    // Ends at once, without a turn of the loop, since the first account has no open question to
    // answer.
    EXPECT_TRUE(match->HandleResignGameAsync(first, KavonMatch::ResignationType::Resign).Ended());
  }
  EXPECT_TRUE(match->HasResigned(first));
  // The record has the counter of the open question, but 0 for OnTurn: the 3 was set after the
  // last saved state and must not get in. The second resignation writes nothing.
  EXPECT_THAT(saved, ElementsAre(std::pair(match->lastSelectionMessage->counter, 0))) << "once for each account";

  // This account is the one that was asked, yet nothing has to be waited for, because the last
  // person leaves with it.
  const RoutineHandle answering = match->HandleResignGameAsync(second, KavonMatch::ResignationType::Resign);
  EXPECT_TRUE(answering.Ended()) << "nobody is left to play";
  EXPECT_TRUE(match->forceGameOver);
}

TEST_F(MatchEnd, TellsTheResultsOfAllSeats) {
  Begin("Solo");
  std::vector<Factions> factions;
  match->host.messageDispatcher = [&](const AccountID&, const MessagePtr& message) {
    const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
    // Results travel inside a sequence message. Any other message gives null here and is passed
    // over.
    const auto results = std::dynamic_pointer_cast<GameResults>(sequence ? sequence->msg : nullptr);
    if (!results) return;
    for (const GameResultsEntry& entry : results->results) factions.push_back(entry.faction);
  };
  std::vector<AccountID> persons;
  // The cleanup gets the accounts of the persons alone, but the results of all three seats, the
  // computer's too.
  match->cleanupGame = [&](const std::vector<AccountID>& accounts, const GameResults& results) {
    persons = accounts;
    EXPECT_EQ(results.results.size(), 3u);
  };
  Run(match->GetGameResults());
  // Three entries in all, so the results are sent once, although two persons sit at the table.
  EXPECT_THAT(factions, ElementsAre(OstrelBryx, SkerraDynasties, FenlowAlliance));
  EXPECT_THAT(persons, ElementsAre(Player(OstrelBryx).accountID, Player(SkerraDynasties).accountID));
}

}  // namespace
}  // namespace game
