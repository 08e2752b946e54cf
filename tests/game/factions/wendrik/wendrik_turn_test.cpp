/*
 * Plays the Wendrik seat through its setup and through single steps of its turn, checking board,
 * prompts, log and undo. Setup tests build settings, often preset the second seat, start the match
 * and answer prompts in the order they come. Turn tests begin from a bare board, give items and
 * pieces, then jump to the checkpoint before the step under test, because the step reads what lies
 * on the board when it begins. Many of them note Position() before a choice and compare it after
 * Undo, so a choice must leave nothing behind once it is taken back.
 */
#include "game/factions/wendrik/ruins.h"
#include "game/factions/wendrik/wanderer_test.h"
#include "game/rules/first_time_hints.h"

namespace game {
namespace {

using WandererSetup = WandererTest;

TEST_F(WandererSetup, EachCharacterBringsItsItems) {
  const struct {
    WendrikCharacters character;
    int inSatchel, refreshes, freeSlots, draws;
  } cases[] = {{Mender, 4, 3, 2, 0}, {Pilferer, 3, 5, 3, 0}, {Salvager, 3, 3, 5, 0}, {Agitator, 2, 3, 4, 1}};
  for (const auto& [character, inSatchel, refreshes, freeSlots, draws] : cases) {
    const auto settings = Settings({Them, Us});
    // Seats follow the order given to Settings, so index 1 is Us. A preset character skips the
    // character prompt, and the first question is the starting forest.
    settings->kavonPlayers[1]->startingCharacter = character;
    Start(settings);
    PlayUntil(WendrikPrompts::StartingForest);
    EXPECT_FALSE(CanUndo()) << "the character wasn't chosen";
    FinishSetup();
    EXPECT_EQ(WendrikCharacter(Me()), character);
    EXPECT_EQ(std::tuple(Count(Me().satchel), Me().GetRefreshAmount(), Me().OpenItemSlots(), Me().AdditionalDraws()),
              std::tuple(inSatchel, refreshes, freeSlots, draws));
  }
}

// A hint is shown only once on a device, so it mustn't come where nothing can be chosen.
TEST_F(WandererSetup, OnlyWhoChoosesACharacterIsToldAboutThem) {
  for (WendrikCharacters given : {Warden, Unknown}) {
    bool isTold = false;
    // The hook holds isTold by reference, so it is cleared below before isTold goes out of scope
    // at the end of the pass.
    tellFirstTimeHint = [&](FirstTimeHints hint, PlayerEntity& player, const Aim&) {
      isTold |= hint == FirstTimeHints::WendrikSelect;
      return Make<NoopAction>(player.match);
    };
    const auto settings = Settings({Them, Us});
    settings->kavonPlayers[1]->startingCharacter = given;
    Start(settings);
    PlayUntil(Us, given == Unknown ? Prompts::Character : WendrikPrompts::StartingForest);
    tellFirstTimeHint = nullptr;
    EXPECT_EQ(isTold, given == Unknown);
  }
}

TEST_F(WandererSetup, BothChoicesAreTakenBackAlsoAfterAReload) {
  Start({Them, Us});
  PlayUntil(Prompts::Character);
  // One card from within the deck stands for its order: if undo rebuilt the deck differently,
  // another entity could lie third.
  const EntityID third = Me().deck->Children()[2]->entityID;
  ChooseButton(2);
  Choose(Node(13));
  // The match is rebuilt from its serialized state here, so both undo steps must survive saving.
  // The first Undo then takes back the forest and returns the pawn to its player, the second takes
  // back the character.
  Reload();
  EXPECT_TRUE(IsAt("wendrikSetupUndo"));
  Undo();
  EXPECT_EQ(Me().Wendrik()->Parent(), &Me());
  Undo();
  EXPECT_EQ(Prompt(), Prompts::Character);
  EXPECT_EQ(Me().deck->Children()[2]->entityID, third);
  EXPECT_EQ(WendrikCharacter(Me()), Unknown);
  EXPECT_THAT(LogKeys(), Not(Contains("Log.Wendrik.Character")));
}

TEST_F(WandererSetup, TheSecondTakesAnotherCharacterSharesTheQuestsAndHidesItemsOfItsOwn) {
  Start({Them, Us, Factions::SecondWendrik});
  PlayUntil(Prompts::Character);
  ChooseButton(0);
  PlayUntil(Factions::SecondWendrik, Prompts::Character);
  EXPECT_THAT(EnabledButtons(), Not(Contains(0)));
  // Button 0 is the character already taken, and -1 is no button at all. Match and counter are the
  // current ones, so only the choice itself is wrong, and the question must stay open.
  for (int useless : {0, -1}) {
    Answer(Make<GameCustomChoice>(match->gameID, useless, Question().counter));
    ASSERT_EQ(Prompt(), Prompts::Character);
  }
  FinishSetup();
  EXPECT_EQ(Count(match->playmat->availableQuests), 3);
  std::vector<int> hidden;
  for (const KavonBoardNode* node : match->playmat->board->nodes) {
    if (const Entity* ruin = RuinIn(*node)) hidden.push_back(Count(ruin));
  }
  // Four ruins hold two items each, eight in all, with two Wendrik seats at the table.
  EXPECT_THAT(hidden, ElementsAre(2, 2, 2, 2));
}

TEST_F(WandererSetup, AScenarioNamesQuestsAndItems) {
  const auto settings = Settings({Them, Us});
  KavonPlayerMatchInitData& seat = *settings->kavonPlayers[1];
  // Two names are given but one quest is expected: AmbushBird is left out, and no drawn quest
  // fills its place.
  seat.startingQuests = {archetypes::TeaBootFox, archetypes::AmbushBird};
  // Of four sacks three go to the bag area and the fourth stays in the satchel.
  seat.startingItems = {Sack, Sack, Sack, Sack};
  seat.startingRuinItems = {{.location = 5, .itemType = Crossbow}};
  Start(settings);
  FinishSetup();
  ASSERT_EQ(Count(match->playmat->availableQuests), 1);
  EXPECT_EQ(ArchID(*match->playmat->availableQuests->Children().front()), archetypes::TeaBootFox);
  EXPECT_EQ(std::pair(Count(Me().bagArea), Count(Me().satchel)), std::pair(3, 1));
  const auto found = ItemsToFind(*RuinIn(Node(5)));
  ASSERT_EQ(found.size(), 1u);
  // The named item lies on the node itself, not inside the ruin, yet ItemsToFind must return it
  // for that ruin.
  EXPECT_EQ(found.front()->Parent(), &Node(5));
}

// Each test gets a bare match from the constructor. A test that needs other seats, or a clean
// board for each pass of a loop, calls StartBare again.
class WandererTurn : public WandererTest {
 protected:
  WandererTurn() { StartBare(); }
};

TEST_F(WandererTurn, WhatIsRefreshedGoesBackToItsTrackUnlessItIsDamaged) {
  Entity& tea = Give(TeaPot, {Exhausted});
  Entity& coin = Give(GoldStack, {Exhausted, Damaged});
  Entity& boot = Give(Boot, {Exhausted});
  Entity& sword = Give(Sword, {Exhausted});
  JumpTo(Us, WendrikCheckpoints::Refresh);
  const auto before = Position();
  // Three of the four exhausted items are chosen, so only the sword is left as an option. The coin
  // is refreshed too, but its damage keeps it in the satchel.
  ChooseAll({&tea, &coin, &boot});
  EXPECT_EQ(tea.Parent(), Me().teaArea);
  EXPECT_EQ(coin.Parent(), Me().satchel);
  EXPECT_THAT(Me().GetRefreshOptions(), ElementsAre(&sword));
  Undo();
  EXPECT_EQ(Position(), before);

  // After the undo four items are exhausted again. The fresh pot raises the allowance from 3 to 5,
  // which covers all four, so no choice is needed and the turn moves on to the slip.
  Give(TeaPot);
  AskAgain();
  EXPECT_EQ(Prompt(), Prompts::WendrikSlip) << "a tea pot refreshes two more";
  EXPECT_THAT(Me().GetRefreshOptions(), IsEmpty());
}

TEST_F(WandererTurn, ASlipIsFreeAndGoesIntoForestsButNotOverScorchedEarth) {
  SetZone(Them, WendrikPlayer::HostileZone);
  PutWarriors(Them, 1, Node(4));
  PutItem(Torch, Node(3));
  JumpTo(Us, WendrikCheckpoints::Slip);
  const auto before = Position();
  // Nodes from 12 upwards are forests. Node 3 is missing from the offer because of the torch lying
  // there.
  EXPECT_THAT(Clearings(Offered()), testing::AllOf(Contains(testing::Ge(12)), Not(Contains(3))));
  // No boot was given, and a hostile warrior stands on node 4, so the slip must succeed without
  // payment.
  Choose(Node(4));
  EXPECT_EQ(Where(), 4);
  EXPECT_EQ(Prompt(), Prompts::EndTurn);
  Undo();
  EXPECT_EQ(Position(), before);
  Decline();
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(WandererTurn, TheLogSaysHowManyAlliesSlipAlong) {
  SetZone(Them, WendrikPlayer::AlliedZone);
  PutWarriors(Them, 2, Node(5));
  const std::string slips = "Wendrik the Warden slips into a ClearingMouse clearing.";
  const std::vector<std::string> lines[] = {
      {slips},
      {slips, "Wendrik the Warden takes along 1 warrior of Ostrel Bryx."},
      {slips, "Wendrik the Warden takes along 2 warriors of Ostrel Bryx."},
  };
  // The number of allies is also the index into lines. Undo returns pawn and warriors to node 5,
  // so the passes can share one match.
  for (int allies : {0, 1, 2}) {
    JumpTo(Us, WendrikCheckpoints::Slip);
    const auto before = Position();
    const auto known = std::ssize(Log());
    Choose(Node(4));
    if (allies == 0) {
      Decline();
    } else {
      Choose(*Offered().front());
      ChooseNumber(allies);
    }
    EXPECT_EQ(Warriors(Them, Node(4)), allies);
    const std::vector<std::string> log = Log();
    // Only entries added since the choice are compared, without the last one. With two allies the
    // log grows by three entries, and the first two must match.
    EXPECT_EQ(std::vector(log.begin() + known, log.end() - 1), lines[allies]);
    Undo();
    EXPECT_EQ(Position(), before);
  }
}

TEST_F(WandererTurn, AlliesWhoSlipIntoSympathyCauseOutrageAtOnce) {
  StartBare(Warden, {Them, Factions::FenlowAlliance});
  SetZone(Them, WendrikPlayer::AlliedZone);
  PutWarriors(Them, 1, Node(5));
  PutToken(Factions::FenlowAlliance, TokenTypes::Sympathy, Node(4));
  SetHand(Us, {archetypes::AmbushBird, archetypes::AmbushBird});
  JumpTo(Us, WendrikCheckpoints::Slip);
  Choose(Node(4));
  Choose(*Offered().front());
  EXPECT_EQ(Prompt(), Prompts::Outrage);
  EXPECT_FALSE(CanUndo());
}

TEST_F(WandererTurn, PassingDoesNotEndTheTurnWhileItemsMustBeDiscarded) {
  Give(Boot);
  Give(8, Sword, {Exhausted});
  Give(Sack);
  Daylight();
  Use(abilities::WendrikMoveAbility);
  Choose(Node(4));
  EXPECT_EQ(Prompt(), Prompts::WendrikDaylight);
  Decline();
  ASSERT_EQ(Prompt(), WendrikPrompts::DiscardItems);
  // The move exhausted the boot, which joins the eight swords in the satchel: nine items. The sack
  // is not among them. One discard brings the count to the eight that may stay.
  Choose(*Offered().front());
  EXPECT_EQ(Count(Me().satchel), 8);
  Undo();
  EXPECT_EQ(Prompt(), WendrikPrompts::DiscardItems);
  EXPECT_EQ(Count(Me().satchel), 9);
  EXPECT_EQ(Count(Me().hand), 1) << "the draw stands, and isn't repeated";
}

TEST_F(WandererTurn, AMoveAtDuskToAnEnemysTokenCostsABootIfThereIsOne) {
  for (const int boots : {0, 1}) {
    // Boots and the token from one pass would still be there in the next, so each starts afresh.
    // The damaged boot is never fresh and must not count as payment.
    StartBare();
    SetZone(Them, WendrikPlayer::HostileZone);
    PutToken(Them, TokenTypes::Wood, Node(4));
    Give(Boot, {Damaged, Exhausted});
    Give(boots, Boot);
    const Entity& card = PutCard(archetypes::DuskMoveRabbit, *Me().persistentArea);
    JumpTo(Us, Checkpoints::DaylightDone);
    Use(card);
    Choose(Node(4));
    EXPECT_EQ(Me().FreshItems(Boot), 0);
    Undo();
    EXPECT_EQ(std::pair(Where(), Me().FreshItems(Boot)), std::pair(5, boots));
  }
}

TEST_F(WandererTurn, OnlyAForestGivesRestAndItsCoinsDrawAtOnce) {
  for (const int node : {5, 13}) {
    StartBare();
    Me().Wendrik()->MoveTo(Node(node));
    Entity& coin = Give(GoldStack, {Damaged, Exhausted});
    JumpTo(Us, Checkpoints::Evening);
    // Node 13 is a forest, node 5 a clearing. The rest comes before the draw, so the repaired coin
    // already counts: 1 + 1 = 2 cards in the forest, 1 in the clearing.
    EXPECT_EQ(IsFresh(coin), node == 13);
    EXPECT_EQ(Count(Me().hand), node == 13 ? 2 : 1);
  }
}

}  // namespace
}  // namespace game
