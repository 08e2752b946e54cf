/*
 * Checks how a seat run by the computer is asked and answers, and what a seat reports when the
 * game ends. The fixture installs a factory for computer profiles, whose callback records each
 * question and writes a reply into the match. Tests first take over a seat, then let a picker ask
 * it, and run the loop until the question or the answer has arrived. The later tests set
 * attributes on the playmat and the seat and read the results entry made from them.
 */
#include "engine/messages/messages.h"
#include "engine/pickers/choice_pickers.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "game/content/factions.h"
#include "game/entities/seat_test.h"
#include "game/indifferent_profile.h"
#include "game/pickers/game_pickers.h"
#include "game/records/game_messages.h"

namespace game {
namespace {

using enum Factions;

// Hands each question to a callback, so the fixture decides what happens to it. The fixed progress
// of 7 is what the diagnosis test expects to find in the results.
class Profile : public IndifferentProfile {
 public:
  explicit Profile(std::function<void(const SelectionPtr&)> choose) : choose(std::move(choose)) {}

  void MakeChoice(const SelectionPtr& question) override { choose(question); }
  int ProgressTowardsVictory() override { return 7; }

 private:
  std::function<void(const SelectionPtr&)> choose;
};

// The computer answers with the first button or the number 0, unless it fails.
class SeatAnswers : public SeatTest {
 protected:
  // The factory is shared by all matches and captures this fixture, so it must be in place before
  // Begin, and the destructor must clear it before the fixture is gone.
  SeatAnswers() {
    IAIProfile::make = [this](KavonPlayerEntity& player) {
      return std::make_unique<Profile>([this, &player](const SelectionPtr& question) {
        // Throwing comes before the question is recorded, so a failing computer leaves neither a
        // question nor an answer behind.
        if (fails) throw std::runtime_error("has no idea");
        questions.push_back(question);
        player.match.Write(Value(Make<GameCustomChoice>(player.match.gameID, 0, question->counter)));
      });
    };
  }
  ~SeatAnswers() override { IAIProfile::make = nullptr; }

  // A person whose turn the computer has taken over, and who could take back a step.
  void TakeOver() {
    Begin({OstrelBryx, SkerraDynasties});
    // The seat starts as a person's and is handed over only after Begin. The undo entry is created
    // for it afterwards, so there is something to take back when the pickers ask.
    Player(OstrelBryx).SetAttribute(CoreAttributes::AITakesPlayerTurn, true);
    Run(match->CreateNewUndoEntry(Player(OstrelBryx)).add);
  }

  // Makes the picker ask that player, and returns the question as it reached the computer.
  SelectionPtr Ask(std::shared_ptr<Picker> pick) {
    // Earlier questions are dropped so that the first one recorded belongs to this picker. If none
    // arrives, at(0) throws and ends the test there.
    questions.clear();
    pick->Ask(Player(OstrelBryx), "");
    Run(pick);
    EXPECT_TRUE(loop.RunUntil([&] { return !questions.empty(); }, 5));
    return questions.at(0);
  }

  std::vector<SelectionPtr> questions;
  bool fails = false;
};

// Undo can reach a question in several ways: as a target of its own, inside target lists of either
// kind, as a button, or as an attribute of the whole question. Each must be gone by the time the
// computer sees it.
TEST_F(SeatAnswers, TheComputerIsNotOfferedToUndo) {
  TakeOver();
  UndoAbility& undo = *match->playmat->undo;

  auto step = Make<EntityListTargetInformation>();
  step->validTargets = {Node(1).entityID, undo.entityID};
  auto weighted = Make<KnapsackEntityListTargetInformation>();
  // The undo entity is planted in both lists by hand, next to one real target in each.
  // AddUndoToSelection then adds an entry of its own to the map, which makes two.
  weighted->validTargets = {{undo.entityID, 1}, {Node(2).entityID, 1}};
  TargetMap targets = {{Node(0).entityID, {step, weighted}}};
  undo.AddUndoToSelection(targets, &Player(OstrelBryx));
  ASSERT_EQ(targets.size(), 2u);
  const SelectionPtr choice = Ask(Make<SelectTargetsFrom>(targets, *match));
  const auto& offered = dynamic_cast<SelectionWithTargetsRequired&>(*choice).targetMap;
  // Only the entry of node 0 is left, and each of its lists has lost the undo entity but kept the
  // real node.
  ASSERT_EQ(offered.size(), 1u);
  const auto& steps = offered.at(Node(0).entityID);
  EXPECT_THAT(dynamic_cast<EntityListTargetInformation&>(*steps[0]).validTargets, ElementsAre(Node(1).entityID));
  EXPECT_EQ(dynamic_cast<KnapsackEntityListTargetInformation&>(*steps[1]).validTargets.size(), 1u);

  // Only a button that has both attributes of an undo button is removed.
  std::vector<std::shared_ptr<ReadOnlyAttributes>> buttons = {Make<ReadOnlyAttributes>()};
  MutableAttributes named;
  named.SetAttribute(KavonAttributes::AbilityIDs, {UndoAbility::AbilityID});
  undo.AddUndoToSelection(buttons, &Player(OstrelBryx), named);
  auto half = Make<MutableAttributes>();
  // This button has the undo attribute but no ability id. Of the three buttons, the plain one and
  // this one remain.
  half->SetAttribute(TCAttributes::UndoAbility, undo.entityID);
  buttons.push_back(half);
  const SelectionPtr press = Ask(Make<ArchetypeCustomChoice>(buttons, *match));
  EXPECT_EQ(dynamic_cast<ArchetypeCustomChoiceRequired&>(*press).buttons.size(), 2u);

  auto prices = Make<EbblingPricesPicker>(EbblingPrices(), *match);
  prices->Has(TCAttributes::UndoAbility, undo.entityID);
  EXPECT_FALSE(Ask(prices)->attributes->GetAttributeValue(TCAttributes::UndoAbility));
}

TEST_F(SeatAnswers, AComputerThatSaysNothingDoesNotStopTheGame) {
  TakeOver();
  // Replaces the recording profile for this seat, so the question gets no reply from the callback.
  // The picker must still end up with a target, and the log must say that the question went
  // unanswered.
  Player(OstrelBryx).aiProfile = std::make_unique<IndifferentProfile>();
  auto pick = Make<IntTarget>(3, *match);
  pick->Ask(Player(OstrelBryx), "how.many");
  Run(pick);
  ASSERT_TRUE(loop.RunUntil([&] { return !pick->targets.empty(); }, 5));
  log.Expect(LogKind::Error, "Caught error trying to SelectFrom");
  log.Expect(LogKind::Error, "    with ");
  log.Expect(LogKind::Error, "unanswered");
}

TEST_F(SeatAnswers, AFailingComputerStillAnswers) {
  TakeOver();
  // Set after the takeover and before the picker runs, so the exception strikes while this
  // question is being answered. The game supplies the target itself, and the text of the exception
  // ends up in the log.
  fails = true;
  auto pick = Make<IntTarget>(3, *match);
  pick->Ask(Player(OstrelBryx), "how.many");
  Run(pick);
  ASSERT_TRUE(loop.RunUntil([&] { return !pick->targets.empty(); }, 5));
  log.Expect(LogKind::Error, "Caught error trying to SelectFrom");
  log.Expect(LogKind::Error, "    with ");
  log.Expect(LogKind::Error, "has no idea");
}

TEST_F(SeatAnswers, TellsAPersonThatTheComputerTookOver) {
  Begin({OstrelBryx, SkerraDynasties});
  std::vector<AccountID> told;
  // Installed after Begin, so messages from the start of the match aren't seen here. The event
  // travels inside a SequenceMessage; anything else that is sent passes by without being counted.
  match->host.messageDispatcher = [&](const AccountID& account, const MessagePtr& message) {
    const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
    const auto event = std::dynamic_pointer_cast<TutorialEvent>(sequence ? sequence->msg : nullptr);
    if (!event) return;
    told.push_back(account);
    EXPECT_EQ(event->tutorialActions.at(0)->GetAttributeValue(KavonAttributes::GameText)->id, "prompt.game.aitakeover");
  };
  Player(OstrelBryx).NotifyPlayerOfAITakeover();
  // Exactly one message goes out, to the seat taken over and not to its opponent.
  EXPECT_THAT(told, ElementsAre(Player(OstrelBryx).accountID));
}

// ---- Results

TEST_F(SeatAnswers, ASeatThatAPersonHasLeftHasTheNameOfItsComputerInTheResults) {
  Begin({OstrelBryx, SkerraDynasties});
  const std::string person = Player(OstrelBryx).CreateGameResultsEntry().playerName->id;
  EXPECT_NE(person, AIPlayerName(OstrelBryx));
  // The name is worked out when the entry is made, so the same seat changes its name within one
  // match as soon as the attribute is set.
  Player(OstrelBryx).SetAttribute(TCAttributes::IsAIPlayer, true);
  EXPECT_EQ(Player(OstrelBryx).CreateGameResultsEntry().playerName->id, AIPlayerName(OstrelBryx));
}

// In a solo match being the winner is enough, and neither finished tasks nor a place among the
// cooperative winners can replace it. A forced loss overrides the win even with the tasks done. A
// challenge needs both the win and the tasks, as the last two rows show.
TEST_F(SeatAnswers, TellsHowTheGameEndedForASeat) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  struct Case {
    std::string matchType;
    bool isWinner;
    bool hasCompletedTasks;
    bool isCoopWinner;
    bool isForcedLoser;
    bool didWin;
  };
  for (const Case& row : {Case{"Solo", true, false, false, false, true},
                          {"Solo", false, true, true, false, false},
                          {"Solo", true, true, false, true, false},
                          {"Challenge", true, true, false, false, true},
                          {"Challenge", true, false, false, false, false}}) {
    settings->options["matchType"] = row.matchType;
    // Each row gets a new match, so a winner or a forced loss from the row before can't leak into
    // it.
    Begin(settings);
    KavonPlayerEntity& player = Player(OstrelBryx);
    if (row.isWinner) match->playmat->SetAttribute(KavonAttributes::Winner, player.accountID);
    match->playmat->SetAttribute(KavonAttributes::CompletedScenarioTasks, row.hasCompletedTasks);
    if (row.isCoopWinner) match->playmat->SetAttribute(KavonAttributes::CoopWinners, {player.accountID});
    player.SetAttribute(KavonAttributes::ForceLost, row.isForcedLoser);
    EXPECT_EQ(player.CreateGameResultsEntry().didWin, row.didWin) << row.matchType;
    EXPECT_FALSE(Player(SkerraDynasties).CreateGameResultsEntry().didWin);
  }

  // The list of cooperative winners, which counted for nothing in the second row above, decides
  // once the mode is cooperative.
  settings->SetCooperativeMode(true);
  Begin(settings);
  match->playmat->SetAttribute(KavonAttributes::CoopWinners, {Player(SkerraDynasties).accountID});
  EXPECT_TRUE(Player(SkerraDynasties).CreateGameResultsEntry().didWin);
}

// Score, name and dominance suit are reported in both modes. Progress, items and point sources are
// filled in only under diagnosis and otherwise stay at 0.
TEST_F(SeatAnswers, TellsMoreInDiagnosis) {
  auto settings = Settings({OstrelBryx});
  for (bool isDiagnosis : {false, true}) {
    settings->diagnosticMode = isDiagnosis;
    Begin(settings);
    KavonPlayerEntity& player = Player(OstrelBryx);
    player.SetAttribute(KavonAttributes::VictoryPoints, 12);
    player.pointSources["crafting"] = 3;
    Create<KavonItem>(*match, ItemTypes::Sack, &player).MoveTo(player.itemArea);
    // Two items of the same type, so the entry must tally them under one name: 2 sacks, not a
    // single mark.
    Create<KavonItem>(*match, ItemTypes::Sack, &player).MoveTo(player.itemArea);
    KavonEntity& card = Card(*player.persistentArea, {});
    card.SetAttribute(KavonAttributes::Suit, Suits::Mouse);
    // The suit is reported from a card in the persistent area that has this trait.
    card.SetAttribute(KavonAttributes::CardTraits, {CardTrait::DominanceCard});

    const GameResultsEntry entry = player.CreateGameResultsEntry();
    EXPECT_EQ(entry.score, 12);
    EXPECT_EQ(entry.dominanceSuit, Suits::Mouse);
    EXPECT_EQ(entry.playerName->id, "OstrelBryx");
    EXPECT_EQ(entry.progress, isDiagnosis ? 7 : 0);
    EXPECT_EQ(entry.finalItems.GetOrElse("Sack", 0), isDiagnosis ? 2 : 0);
    EXPECT_EQ(entry.pointSources.GetOrElse("crafting", 0), isDiagnosis ? 3 : 0);
  }
}

}  // namespace
}  // namespace game
