/*
 * Plays the trader's part of the set-up, the phases of its turn around daylight and the sale of
 * services on other players' turns. Most of it starts from a bare match in which a test places
 * pieces and then jumps to a phase, so that what the phase pays or asks follows from known
 * numbers. Taking a step back and doing it again has to give the same result as doing it once, and
 * so do the counts that limit what may be bought.
 */
#include "engine/tc_attributes.h"
#include "game/factions/ebbling/trader_test.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/rules/undo_actions.h"

namespace game {
namespace {

using namespace archetypes;
using testing::HasSubstr;

// ---- Set-up

using TraderSetup = TraderTest;

TEST_F(TraderSetup, PlacesFourWarriorsOnTheRiverAndCanTakeEachStepBack) {
  Start({Them, Us});
  // The opponent puts its keep in 11, a river clearing, which leaves four for the trader.
  Choose(Node(11));
  PlayUntil(EbblingPrompts::StartingWarrior);
  EXPECT_THAT(Clearings(Offered()), ElementsAre(1, 3, 6, 9)) << "not at the keep";
  // Clearing 6 is chosen twice, so four warriors give three log entries, one of them for two
  // warriors.
  for (int index : {6, 1, 6, 9}) Choose(Node(index));
  EXPECT_EQ(Count(Me().warriorArea), 8);
  EXPECT_THAT(LogKeys(), Contains("log.ebbling.setup").Times(3));
  EXPECT_THAT(Log(), Contains(HasSubstr("places 2 of its warriors")));

  Reload();
  ASSERT_TRUE(IsAt(Prompts::Prices));
  // An answer without prices is a step back: the last warrior returns to the supply and the
  // summary leaves the log until four are placed again. With 1 instead of 9 there are then two
  // pairs.
  AnswerPrices({});
  EXPECT_EQ(Count(Me().warriorArea), 9);
  EXPECT_THAT(LogKeys(), Not(Contains("log.ebbling.setup")));
  Choose(Node(1));
  EXPECT_THAT(Log(), Contains(HasSubstr("places 2 of its warriors")).Times(2));

  AnswerPrices(Prices(1, 3, 4));
  EXPECT_THAT(LogKeys(), Contains("log.ebbling.set.price").Times(3));
  Undo();
  EXPECT_TRUE(IsAt(Prompts::Prices));
  EXPECT_EQ(Me().EbblingServicePrices(), Prices(1, 1, 1));
}

TEST_F(TraderSetup, AScenarioMayHaveNoServices) {
  const auto settings = Settings({Them, Us});
  settings->scenarioRules.traderSellsServices = false;
  Start(settings);
  PlayUntil([&] {
    // The predicate runs while the match is played on, so this looks at the prompts on the way and
    // not just at the last one.
    EXPECT_FALSE(IsAt(Prompts::Prices) || IsAt(Prompts::BuyServices));
    return match->playmat->OnTurn() == 2;
  });
}

// ---- Its turn

using TraderTurn = TraderTest;

TEST_F(TraderTurn, BirdsongPaysProtectionAndDividendsAndGathersAll) {
  struct Case {
    int funds, payments, committed;
    bool hasPost;
    int points, fundsAfter;
  };
  // Dividends are half the funds, rounded down, if there is a trade post: 5 give 2 points and 1
  // gives none. They are counted before the rest is gathered, or the second row would score for
  // its 1 + 1 + 4. Without payments two warriors come as protection, so the third row ends with 5
  // + 1 + 2 = 8.
  for (const Case& row : {Case{5, 3, 0, true, 2, 8}, {1, 1, 4, true, 0, 6}, {5, 0, 1, false, 0, 8}}) {
    SCOPED_TRACE(row.fundsAfter);
    StartBare();
    Fund(row.funds);
    PutWarriors(Them, row.payments, *Me().payments);
    PutWarriors(Us, row.committed, *Me().committed);
    if (row.hasPost) PutPosts({5});
    JumpTo(Us);
    EXPECT_TRUE(IsAt(EbblingPrompts::Daylight));
    EXPECT_EQ(Points(Us), row.points);
    EXPECT_EQ(Me().FundCount(), row.fundsAfter);
    EXPECT_EQ(Count(Me().payments) + Count(Me().committed), 0);
  }
}

TEST_F(TraderTurn, ABirdsongThatIsTakenBackPaysNothingTwice) {
  StartBare();
  Fund(4);
  PutWarriors(Them, 1, *Me().committed);
  PutPosts({5});
  // This card stops birdsong with an offer, which gives a point to return to and pass again.
  PutCard(SharedDrawRabbit, *Me().persistentArea);
  JumpTo(Us);
  const auto before = Position();
  Decline();
  ASSERT_EQ(Points(Us), 2);
  Undo();
  EXPECT_EQ(Position(), before);
  Decline();
  EXPECT_EQ(Points(Us), 2);
  // Four funds, one committed and two for protection make 7.
  EXPECT_EQ(Me().FundCount(), 7);
}

TEST_F(TraderTurn, TheEveningDiscardsSetsPricesAndRenewsTheTradePosts) {
  StartBare();
  // One card above the five that may be kept.
  SetHand(Us, std::vector(6, AmbushBird));
  Me().SetAttribute(KavonAttributes::ExhaustedCraftingSuits, EbblingCompanyPlayer::BySuit{{Suits::Fox, 1}});
  JumpTo(Us, Checkpoints::Evening);
  PlayUntil(Prompts::Prices);
  EXPECT_EQ(Count(Me().hand), 5);
  AnswerPrices(Prices(1, 2, 1));
  EXPECT_EQ(Log().back(), "Ebbling Company sets the price of riverboats at 2.");
  Undo();
  EXPECT_EQ(Me().EbblingServicePrices(), Prices(1, 1, 1));
  // Neither 0 nor 9 is accepted as a price, and the answer leaves the prices as they were.
  AnswerPrices(Prices(0, 9, 1));
  EXPECT_EQ(Me().EbblingServicePrices(), Prices(1, 1, 1));
  PlayToTurnOf(Them);
  EXPECT_THAT(Me().ExhaustedCraftingSuits(), IsEmpty());
}

// No card is drawn in between, so the move isn't final yet.
TEST_F(TraderTurn, AMoveAtDuskThatIsTakenBackFromTheDiscardIsOfferedAgain) {
  StartBare();
  SetHand(Us, std::vector(6, AmbushBird));
  PutWarriors(Us, 2, Node(1));
  Entity& card = PutCard(DuskMoveRabbit, *Me().persistentArea);
  JumpTo(Us, Checkpoints::DaylightDone);
  Use(card, {First(Us, Node(1))});
  Choose(Node(2));
  ChooseNumber(2);
  ASSERT_TRUE(IsAt(Prompts::Discard));
  Undo();
  EXPECT_EQ(Warriors(Us, Node(1)), 2);
  EXPECT_NE(OfferedAbility(card), nullptr);
}

TEST_F(TraderTurn, BackInDaylightFromTheDiscardTheStepsBeforeCanStillBeTakenBack) {
  StartBare();
  // Six cards force a discard after daylight, so there is a prompt from which to step back.
  SetHand(Us, std::vector(6, AmbushBird));
  Fund(2);
  PutWarriors(Us, 1, Node(1));
  Daylight();
  Use(abilities::EbblingRecruitAbility, {&Node(1)});
  Decline();
  ASSERT_TRUE(IsAt(Prompts::Discard));
  Undo();
  ASSERT_TRUE(IsAt(EbblingPrompts::Daylight));
  // The first undo only reopened daylight. This one takes back the recruit made before it was
  // closed.
  Undo();
  EXPECT_EQ(Warriors(Us, Node(1)), 1);
}

TEST_F(TraderTurn, AComputerWithoutAProfileKeepsItsPrices) {
  StartBare();
  // These differ from the starting prices, so a reset would show.
  Me().SetAttribute(KavonAttributes::EbblingServicePrices, Prices(2, 3, 4));
  Me().SetAttribute(TCAttributes::IsAIPlayer, true);
  JumpTo(Us, EbblingCheckpoints::Prices);
  EXPECT_EQ(Asked(), Them);
  EXPECT_EQ(Me().EbblingServicePrices(), Prices(2, 3, 4));
}

// ---- Services

class TraderServices : public TraderTest {
 protected:
  // The buttons carry the numbers of the services, which is what EnabledButtons() returns as well.
  void Buy(EbblingService service) { ChooseButton(static_cast<int>(service)); }
};

TEST_F(TraderServices, OneMoreForEachTradePostAndNoMoreByTakingARefusalBack) {
  StartBare();
  SetHand(Us, {AmbushBird, AmbushFox});
  PutPosts({5, 7});
  // The buyer stands at one of the two posts, so it may buy 1 + 1 = 2 services.
  PutWarriors(Them, 1, Node(5));
  JumpTo(Them);
  Buy(Riverboats);
  EXPECT_THAT(EnabledButtons(), ElementsAre(0, 2));
  Reload();
  Decline();
  PlayUntil([&] { return CanUndo(); });
  Undo();
  ASSERT_TRUE(IsAt(Prompts::BuyServices));
  // One purchase was made before the refusal, so this second one uses up the allowance and the
  // offer must not come back.
  Buy(Mercenaries);
  EXPECT_FALSE(IsAt(Prompts::BuyServices));
  EXPECT_THAT(BoughtEbblingServices(Player(Them)), ElementsAre(Riverboats, Mercenaries));
  EXPECT_EQ(Warriors(Them, *Me().payments), 2);
}

TEST_F(TraderServices, ACardChangesHandsAndComesBack) {
  StartBare();
  Entity& card = *SetHand(Us, {AmbushBird}).front();
  Me().SetAttribute(KavonAttributes::EbblingServicePrices, Prices(3, 4, 1));
  // Three warriors are left to pay with: enough for a card at 3 and mercenaries at 1, but not for
  // riverboats at 4.
  PutWarriors(Them, Count(Player(Them).warriorArea) - 3, Node(5));
  PutPosts({5});
  JumpTo(Them);
  const auto before = Position();
  EXPECT_THAT(EnabledButtons(), ElementsAre(0, 2));
  Buy(HandCard);
  EXPECT_EQ(
      Question().attributes->GetAttributeValue(KavonAttributes::StepTwoSelectionPhaseButton, {})[Player(Them).entityID],
      PhaseButtonTypes::Cancel);
  Decline();
  Buy(HandCard);
  Choose(card);
  EXPECT_EQ(card.Parent(), Player(Them).hand);
  EXPECT_EQ(Warriors(Them, *Me().payments), 3);

  PlayUntil([&] { return CanUndo(); });
  Undo();
  EXPECT_EQ(Position(), before);
  // Position() doesn't cover this count, so it is checked by itself.
  EXPECT_EQ(Player(Them).GetAttributeValue(KavonAttributes::RemainingBuyableEbblingServices), 2);
}

TEST_F(TraderServices, AWandererExhaustsItemsAndTheTraderPaysItself) {
  StartBare({Them, Factions::Wendrik});
  Me().SetAttribute(KavonAttributes::EbblingServicePrices, Prices(1, 2, 1));
  auto& wanderer = dynamic_cast<WendrikPlayer&>(Player(Factions::Wendrik));
  const std::vector<Entity*> items = wanderer.GetAllUnexhaustedItems();
  JumpTo(Factions::Wendrik);
  const auto before = Position();
  EXPECT_THAT(EnabledButtons(), ElementsAre(1)) << "no card to buy, and no mercenaries for it";
  Buy(Riverboats);
  // One item against a price of 2 buys nothing and leads back to the offer.
  ChooseAll({items[0]});
  ASSERT_TRUE(IsAt(Prompts::BuyServices)) << "too few pay for nothing";
  Buy(Riverboats);
  ChooseAll({items[0], items[1]});
  EXPECT_EQ(Warriors(Us, *Me().payments), 2);
  EXPECT_THAT(Log(), Contains(HasSubstr("hires riverboats at a price of 2")));
  // The purchase may lie more than one step back, so this undoes until the offer is open again.
  while (!IsAt(Prompts::BuyServices)) {
    PlayUntil([&] { return CanUndo(); });
    Undo();
  }
  EXPECT_EQ(Position(), before);
}

}  // namespace
}  // namespace game
