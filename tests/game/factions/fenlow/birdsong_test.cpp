/*
 * Checks the insurgents' setup and the two steps in which they spend supporters, revolt and
 * sympathy, by driving a whole match. Most tests empty the map with StartBare, arrange pieces and
 * supporters, and only then call JumpTo, because the offered targets follow from that arrangement.
 * When a test changes pieces while a question is open, it calls AskAgain before reading the
 * answer. Tests of taking back compare Position() from before the choice with Position() after
 * Undo, often with a Reload between, so the undo record has to survive saving.
 */
#include "engine/tc_attributes.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/factions/fenlow/fenlow_test.h"
#include "game/factions/fenlow/uprising.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/prompts.h"
#include "game/records/hint_strength.h"

namespace game {
namespace {

using testing::IsSupersetOf;
using FenlowSetup = FenlowTest;
using FenlowBirdsong = FenlowTest;

TEST_F(FenlowSetup, GivesThreeSupportersOrThreeWarriorsThatCraft) {
  Start({Them, Us});
  FinishSetup();
  EXPECT_EQ(Count(Fenlow().supporters), 3);
  EXPECT_EQ(Count(Fenlow().warriorArea), 10);
  EXPECT_EQ(Count(Fenlow().tokensArea), 10);
  EXPECT_THAT(SuitsOf(*Fenlow().buildingsArea), ElementsAre(Rabbit, Fox, Mouse));

  // Seats follow the order given to Settings, so index 1 is the insurgent player here.
  const auto settings = Settings({Them, Us});
  settings->kavonPlayers[1]->useWarriorsToCraft = true;
  settings->kavonPlayers[1]->startingOfficers = 2;
  Start(settings);
  FinishSetup();
  Reload();
  EXPECT_THAT(Supporters(), IsEmpty());
  EXPECT_EQ(Count(Fenlow().officerPile), 2);
  // Three entries for clearing 2 mean three warriors there, since this variant crafts with
  // warriors instead of sympathy. The supporters pile stays empty in exchange.
  EXPECT_THAT(Clearings(Fenlow().GetCraftingLocations()), ElementsAre(2, 2, 2)) << "the first corner has the keep";
}

TEST_F(FenlowSetup, GoesOnWithoutAFreeCorner) {
  const auto settings = Settings({Them, Us});
  settings->kavonPlayers[1]->useWarriorsToCraft = true;
  Start(settings);
  // The keep takes the fourth corner, clearing 0, so wood in the other three leaves none free.
  // Setup must still finish, with all ten warriors left in the supply.
  for (int corner : {2, 8, 11}) PutToken(Them, TokenTypes::Wood, Node(corner));
  FinishSetup();
  EXPECT_EQ(Count(Fenlow().warriorArea), 10);
}

TEST_F(FenlowBirdsong, TheTrackPricesAndScoresSympathy) {
  StartBare();
  std::vector<int> costs;
  std::vector<int> points;
  // Both values are read before the next token goes down, so entry n belongs to n tokens on the
  // map. Node 11 is priced throughout and never gets a token itself. The eleventh reading has no
  // token left to place: the price stays at 3, but the points drop to 0.
  for (int placed = 0; placed <= 10; ++placed) {
    costs.push_back(Fenlow().CostOfSpreadingSympathy(Node(11)));
    points.push_back(Fenlow().GetVPForSpreadingSympathy());
    if (placed < 10) PutSympathy({placed + 1});
  }
  EXPECT_THAT(costs, ElementsAre(1, 1, 1, 2, 2, 2, 3, 3, 3, 3, 3));
  EXPECT_THAT(points, ElementsAre(0, 1, 1, 1, 2, 2, 3, 4, 4, 4, 0));
}

TEST_F(FenlowBirdsong, MartialLawTakesThreeWarriorsOfOneEnemy) {
  StartBare();
  PutWarriors(Us, 3, Node(5));
  PutWarriors(Them, 2, Node(5));
  // Four enemy warriors now stand here, two of each faction, and the price is still 1. Only the
  // third warrior of a single faction raises it to 2.
  for (int added = 0; added < 2; ++added) Place(Factions::SkerraDynasties, PieceTypes::Warrior, Node(5));
  EXPECT_EQ(Fenlow().CostOfSpreadingSympathy(Node(5)), 1);
  PutWarriors(Them, 1, Node(5));
  EXPECT_EQ(Fenlow().CostOfSpreadingSympathy(Node(5)), 2);
}

TEST_F(FenlowBirdsong, OffersWhatCanBePaidNextToSympathyAndMarksAllNeighbors) {
  StartBare();
  Fill(*Fenlow().supporters, {Fox});
  JumpTo(Us, FenlowCheckpoints::Sympathy);
  EXPECT_THAT(Clearings(Offered()), ElementsAre(5, 7, 10)) << "the first goes anywhere but to the keep";

  PutSympathy({3, 4});
  // With two tokens placed the track asks for 1, and three enemy warriors add 1. Clearing 5
  // therefore costs a fox and the bird, and clearing 2 costs just the mouse. Clearing 11 would
  // cost two rabbits, but the bird can stand in for only one, so it isn't offered.
  PutWarriors(Them, 3, Node(5));
  Fill(*Fenlow().supporters, {Bird, Fox, Mouse});
  PutWarriors(Them, 3, Node(11));
  AskAgain();
  EXPECT_EQ(Prompt(), FenlowPrompts::Sympathy);
  EXPECT_THAT(Clearings(Offered()), ElementsAre(2, 5));

  std::vector<std::pair<EntityID, TargetPreference>> signs;
  // There is one sign for each supporter in the price, so a clearing appears once or twice. What
  // can be paid shows the cards that would go, fox and bird for clearing 5. The unaffordable
  // clearing 11 shows its full price in its own suit.
  for (const auto& [index, suit] : {std::pair(2, Mouse), {5, Fox}, {5, Bird}, {11, Rabbit}, {11, Rabbit}}) {
    signs.emplace_back(Node(index).entityID, TargetPreference(KavonHintStrength::FromSuit(suit)));
  }
  EXPECT_EQ(Question<SelectionWithTargetsRequired>().targetPreferences, signs);
  const auto hints = Question().attributes->GetAttributeValue(KavonAttributes::KavonHinting);
  EXPECT_EQ(hints->size(), 3u);
  EXPECT_THAT(*hints->at(Node(5).entityID)->GetAttributeValue(KavonAttributes::ScoredSuits), ElementsAre(Fox, Bird));
}

TEST_F(FenlowBirdsong, SympathySpendsBirdsLastScoresAndIsTakenBack) {
  StartBare();
  PutSympathy({2, 3, 4});
  Fill(*Fenlow().supporters, {Bird, Fox, Bird, Rabbit});
  JumpTo(Us, FenlowCheckpoints::Sympathy);
  const auto before = Position();

  Choose(Node(5));
  // Three tokens on the map make the fourth cost 2. The one fox goes first and a bird fills the
  // gap, which leaves the other bird and the rabbit that doesn't match.
  EXPECT_THAT(Supporters(), ElementsAre(Bird, Rabbit));
  EXPECT_TRUE(Node(5).HasSympathy());
  EXPECT_EQ(Points(Us), 1);
  EXPECT_EQ(Log().back(),
            "Fenlow Alliance spends 2 supporters to spread sympathy to a ClearingFox clearing and scores +1.");

  Reload();
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(FenlowBirdsong, SympathyEndsWhenNothingIsLeftToChoose) {
  StartBare();
  Fill(*Fenlow().hand, {Fox});
  Fill(*Fenlow().supporters, {Fox});
  JumpTo(Us, FenlowCheckpoints::Sympathy);
  Choose(Node(5));
  EXPECT_EQ(Prompt(), FenlowPrompts::Daylight) << "a step to take back is no reason to ask again";

  // Jumping back to the step is different from finishing it: with no supporters left it now opens
  // with its own notice instead of passing on to daylight.
  JumpTo(Us, FenlowCheckpoints::Sympathy);
  EXPECT_EQ(Prompt(), FenlowPrompts::NoSympathy);

  Entity& card = PutCard(archetypes::RuleTallyBird, *Fenlow().persistentArea);
  AskAgain();
  EXPECT_EQ(Prompt(), Prompts::BirdsongActivations);
  PutWarriors(Us, 1, Node(5));
  AskAgain();
  Use(card);
  // The token placed earlier was the first on the track and scored 0, so this point comes from the
  // card.
  EXPECT_EQ(Points(Us), 1);

  // Clearing 5 already has its token, so these nine bring the total to ten and use up the supply.
  PutSympathy({1, 2, 3, 4, 6, 7, 8, 9, 10});
  JumpTo(Us, FenlowCheckpoints::Sympathy);
  EXPECT_EQ(Prompt(), FenlowPrompts::Daylight) << "the track is empty";
}

TEST_F(FenlowBirdsong, RevoltIsAlwaysAskedForAndAPassIsTakenBack) {
  StartBare();
  JumpTo(Us, FenlowCheckpoints::Revolt);
  EXPECT_EQ(Prompt(), FenlowPrompts::NoRevolt);
  EXPECT_EQ(Button(), PhaseButtonTypes::None);

  // Clearing 4 could be paid with mouse and bird but is barred by the mouse base in 6. Clearing 11
  // needs two rabbits or birds and finds one bird. Clearing 5 is paid with fox and bird.
  PutSympathy({4, 5, 11});
  PutBase(6);
  Fill(*Fenlow().supporters, {Mouse, Bird, Fox});
  AskAgain();
  EXPECT_THAT(Clearings(Offered()), ElementsAre(5)) << "the mouse base stands, and one bird pays no rabbit revolt";
  EXPECT_EQ(Button(), PhaseButtonTypes::Skip);
  Decline();
  EXPECT_EQ(Prompt(), FenlowPrompts::Sympathy);
  Undo();
  EXPECT_EQ(Prompt(), FenlowPrompts::Revolt);

  // A seat that can't revolt skips the step without even the notice, and lands on sympathy.
  StartBare([](auto& seat) { seat.canRevolt = false; });
  JumpTo(Us, FenlowCheckpoints::Revolt);
  EXPECT_EQ(Prompt(), FenlowPrompts::NoSympathy);
}

TEST_F(FenlowBirdsong, RevoltClearsTheClearingAndIsTakenBack) {
  StartBare();
  PutSympathy({5, 7, 4});
  PutWarriors(Us, 1, Node(5));
  PutWarriors(Them, 3, Node(5));
  PutBuilding(Them, BuildingTypes::Sawmill, Node(5));
  PutToken(Them, TokenTypes::Wood, Node(5));
  PutBase(1);
  // Rabbit and mouse bases already stand, so a fox base in clearing 5 is the third and last, which
  // is what sets off the second watched event.
  PutBase(2);
  Fill(*Fenlow().supporters, {Bird, Mouse, Bird, Fox});
  Watch({"PostRevolt", "AllBasesPlaced"});
  JumpTo(Us, FenlowCheckpoints::Revolt);
  const auto before = Position();

  Choose(Node(5));
  EXPECT_THAT(Supporters(), ElementsAre(Mouse, Bird));
  EXPECT_EQ(Warriors(Them, Node(5)), 0);
  // One warrior was there, and two come with the base, one for each sympathetic fox clearing, 5
  // and 7. The token in clearing 4 doesn't count because that is a mouse clearing.
  EXPECT_EQ(Warriors(Us, Node(5)), 3);
  EXPECT_EQ(Count(Fenlow().officerPile), 1);
  EXPECT_EQ(Fenlow().AdditionalDraws(), 3);
  // The sawmill and the wood bring one point each; the three warriors bring none.
  EXPECT_EQ(Points(Us), 2);
  EXPECT_EQ(Node(5).GetAttributeValue(KavonAttributes::RulingFaction), Us);
  EXPECT_THAT(Events(), ElementsAre("PostRevolt", "AllBasesPlaced"));
  EXPECT_THAT(Log(), IsSupersetOf({"Fenlow Alliance revolts in a ClearingFox clearing!",
                                   "Fenlow Alliance founds a base. Warriors placed there: 2."}));

  Reload();
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(FenlowBirdsong, ComputersForgetADominanceCardWhenItsDiscardIsTakenBack) {
  StartBare();
  Player(Them).SetAttribute(TCAttributes::IsAIPlayer, true);
  PutSympathy({5, 8});
  PutBase(1);
  for (Entity* pile : {Fenlow().supporters, Fenlow().supporters, Fenlow().hand}) {
    PutCard(archetypes::DominanceBird, *pile);
  }
  const auto remembered = [&] {
    return Player(Them).GetAttributeValue(KavonAttributes::RememberedDominanceCards, {}).contains(Bird);
  };
  // Three ways to discard a bird dominance card: paying for a revolt, paying for sympathy, and
  // training with a card from the hand. Undo puts the cards back after each, so the steps can
  // share one arrangement.
  const std::pair<int, std::function<void()>> steps[] = {
      {FenlowCheckpoints::Revolt, [&] { Choose(Node(5)); }},
      {FenlowCheckpoints::Sympathy, [&] { Choose(Node(7)); }},
      {Checkpoints::Daylight, [&] { Use(abilities::TrainAbility, {Fenlow().hand->Children().front()}); }}};
  for (const auto& [checkpoint, step] : steps) {
    JumpTo(Us, checkpoint);
    step();
    EXPECT_TRUE(remembered()) << checkpoint;
    Undo();
    EXPECT_FALSE(remembered()) << checkpoint;
  }
}

TEST_F(FenlowBirdsong, RevoltWithAShortSupplyTakesBackOnlyWhatItPlaced) {
  StartBare();
  PutSympathy({5, 7, 10});
  // Nine of the ten warriors are on the map. Three sympathetic fox clearings would bring three
  // more, but only one is left, and nothing remains for an officer. Undo must then remove that one
  // and not three.
  PutWarriors(Us, 9, Node(5));
  Fill(*Fenlow().supporters, {Fox, Fox});
  JumpTo(Us, FenlowCheckpoints::Revolt);
  Choose(Node(5));
  EXPECT_EQ(Warriors(Us, Node(5)), 10);
  EXPECT_EQ(Count(Fenlow().officerPile), 0);
  Undo();
  EXPECT_EQ(Warriors(Us, Node(5)), 9);
}

TEST_F(FenlowBirdsong, RevoltAgainstAPawnLeavesItAndIsFinalWithAllBeforeIt) {
  StartBare();
  PutSympathy({4, 5});
  Entity& pawn = Place(Factions::Wendrik, PieceTypes::Pawn, Node(5));
  Fill(*Fenlow().supporters, {Mouse, Mouse, Fox, Fox});
  JumpTo(Us, FenlowCheckpoints::Revolt);
  Choose(Node(4));
  // The first revolt can still be taken back here. Once the second one meets the pawn, nothing
  // can, not even that earlier revolt.
  ASSERT_TRUE(CanUndo());
  Choose(Node(5));
  EXPECT_EQ(pawn.Parent(), &Node(5));
  EXPECT_EQ(Fenlow().BasesOnMap(), 2);
  EXPECT_FALSE(CanUndo());
}

TEST_F(FenlowBirdsong, RevoltAsksTheWandererFirstAlsoInAResumedMatch) {
  Start({Us, Factions::Wendrik, Factions::EbblingCompany});
  FinishSetup();
  match->GetPlayerOfType<WendrikPlayer>()->Wendrik()->MoveTo(Node(5));
  PutSympathy({5});
  PutToken(Factions::EbblingCompany, TokenTypes::TradePost, Node(5));
  Entity& funds = *Player(Factions::EbblingCompany).GetChild(EntityNames::Funds);
  for (Factions owner : {Us, Factions::EbblingCompany}) PutWarriors(owner, 2, funds);
  Fill(*Fenlow().supporters, {Fox, Fox});
  JumpTo(Us, FenlowCheckpoints::Revolt);
  Choose(Node(5));
  ASSERT_EQ(Asked(), Factions::Wendrik);
  // The question is open while the match is saved and loaded. It must return to the same player,
  // and the next player's question must still follow the answer.
  Reload();
  EXPECT_EQ(Asked(), Factions::Wendrik);
  AnswerByDefault();
  EXPECT_EQ(Asked(), Factions::EbblingCompany);
}

TEST_F(FenlowBirdsong, NothingIsSpentWhereThePieceIsMissing) {
  StartBare();
  // Clearing 7 is a fox clearing, so the fox base is already out and a revolt in clearing 5 has
  // none to place. The ten tokens likewise leave none for clearing 11.
  PutBase(7);
  PutSympathy({1, 2, 3, 4, 5, 6, 7, 8, 9, 10});
  PutWarriors(Them, 1, Node(5));
  Fill(*Fenlow().supporters, {Bird, Bird, Bird});
  JumpTo(Us, FenlowCheckpoints::Revolt);
  const auto before = Position();
  // The pending question is dropped so that the two actions run on their own. They bypass the
  // prompts, which wouldn't offer these clearings, and so must check for the piece before they
  // spend birds or remove the enemy warrior.
  match->GetThread(MatchThread::Main).Clear();
  Run(WithContext(Make<Revolt>(Fenlow(), Node(5)), Fenlow()));
  Run(WithContext(Make<SpreadSympathy>(Fenlow(), Node(11)), Fenlow()));
  EXPECT_EQ(Position(), before);
}

}  // namespace
}  // namespace game
