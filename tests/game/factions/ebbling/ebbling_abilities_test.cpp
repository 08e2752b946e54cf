/*
 * Plays the trader's daylight abilities through their prompts and checks what is paid, what is
 * logged and what can be taken back. A test lays out funds, warriors, trade posts and hands first
 * and then calls Daylight(), so that the offers reflect that layout. Position(), read after that,
 * is the state to which Undo() has to lead back. Several tests call Reload() halfway through an
 * ability, because a step that is resumed must not be charged a second time.
 */
#include "engine/tc_attributes.h"
#include "game/attributes.h"
#include "game/board/path_segment.h"
#include "game/factions/ebbling/trader_test.h"

namespace game {
namespace {

using namespace abilities;
using namespace archetypes;
using Suits::Fox, Suits::Mouse, Suits::Rabbit;
using BySuit = EbblingCompanyPlayer::BySuit;

// The constructor already starts a bare match. A test that needs other opponents, or several
// rounds, calls StartBare() again and gets a new one.
class TraderAbilities : public TraderTest {
 protected:
  TraderAbilities() { StartBare(); }
};

TEST_F(TraderAbilities, AMoveIsPaidOnceAndNotAtAllWhenCancelled) {
  Fund(2);
  PutWarriors(Us, 2, Node(3));
  PutWarriors(Them, 3, Node(3));
  Daylight();
  const auto before = Position();
  Use(EbblingMoveAbility, {First(Us, Node(3))});
  Decline();
  EXPECT_EQ(Position(), before);

  Use(EbblingMoveAbility, {First(Us, Node(3))});
  // The reload falls between picking the warriors and picking the clearing. Of the two funds
  // exactly one may end up committed, with nothing left pending.
  Reload();
  Choose(Node(6));
  ChooseNumber(2);
  EXPECT_EQ(Warriors(Us, Node(6)), 2);
  EXPECT_EQ(Count(Me().committed), 1);
  EXPECT_THAT(Me().PendingPaidFunds(), IsEmpty());
  const auto log = match->playmat->logHolder->GetAttributeValue(TCAttributes::GameLogs, {});
  EXPECT_EQ(log.back().attributes->GetAttributeValue(KavonAttributes::ZoomArea), Node(6).entityID)
      << "the text names the clearing to which they move";
  Undo();
  EXPECT_EQ(Position(), before);
}

// The undo node is like one from an older save.
TEST_F(TraderAbilities, TakingBackAMoveLetsItsFishGo) {
  match->matchInitData->scenarioName = "CampaignR7";
  Fund(1);
  PutWarriors(Us, 1, Node(3));
  Daylight();
  Use(EbblingMoveAbility, {First(Us, Node(3))});
  Choose(Node(6));
  const OrderedMap<PathSegment, Suits> caught = {{PathSegment{3, 6}, Fox}};
  GetLatestUndoNode(*match)->SetAttribute(KavonAttributes::CurrentRiverFish, caught);
  // Two fox fish are held and the undo node records one on the path from 3 to 6. Undoing therefore
  // leaves 2 - 1 = 1 and puts that one back on the river.
  Me().SetAttribute(KavonAttributes::CollectedFish, BySuit{{Fox, 2}});
  Undo();
  EXPECT_EQ(Me().CollectedFish().at(Fox), 1);
  EXPECT_TRUE(match->playmat->CurrentRiverFish() == caught);
}

TEST_F(TraderAbilities, ABattleCountsOnlyOnceItIsPaidAndIsPaidOnce) {
  Fund(1);
  // Funds of two owners make the payment a question, and that is the question which Decline()
  // cancels below.
  Fund(1, Them);
  PutWarriors(Us, 3, Node(5));
  PutWarriors(Them, 1, Node(5));
  // The ambush card stops the battle after it is paid, which gives a place to reload. One fund of
  // two must still be there at the end.
  SetHand(Them, {AmbushBird});
  Daylight();
  Use(EbblingBattleAbility, {First(Them, Node(5))});
  Decline();
  EXPECT_THAT(LogKeys(), Not(Contains("log.ebbling.battle")));
  EXPECT_EQ(Me().extraReports["EbblingBattleAbility"], 0);

  Use(EbblingBattleAbility, {First(Them, Node(5))});
  Choose(*First(Them, *Me().funds));
  EXPECT_EQ(Me().extraReports["EbblingBattleAbilityWarrior"], 1);
  ASSERT_TRUE(IsAt(Prompts::Ambush));
  Reload();
  PlayUntil(EbblingPrompts::Daylight);
  EXPECT_EQ(Me().FundCount(), 1);
  EXPECT_THAT(LogKeys(), Contains("log.ebbling.battle").Times(1));
  EXPECT_THAT(Me().PendingPaidFunds(), IsEmpty());
}

TEST_F(TraderAbilities, WhoCancelsCanStillTakeBackTheStepBefore) {
  Fund(2);
  Fund(1, Them);
  PutWarriors(Us, 1, Node(5));
  PutWarriors(Them, 1, Node(5));
  Daylight();
  const auto before = Position();
  // Both abilities commit a fund. The recruit spends one of our two, which leaves one of ours and
  // one of theirs, so there is still a choice to cancel.
  const std::pair<AbilityID, std::vector<Entity*>> abilities[] = {{EbblingBattleAbility, {First(Them, Node(5))}},
                                                                  {EbblingDrawAbility, {}}};
  for (const auto& [ability, targets] : abilities) {
    Use(EbblingRecruitAbility, {&Node(6)});
    Choose(*First(Us, *Me().funds));
    Use(ability, targets);
    Decline();
    ASSERT_TRUE(CanUndo()) << ability.ToString();
    Undo();
    EXPECT_EQ(Position(), before);
  }
}

TEST_F(TraderAbilities, ADrawIsFinal) {
  Fund(3);
  Daylight();
  Use(EbblingRecruitAbility, {&Node(1)});
  Use(EbblingDrawAbility);
  EXPECT_EQ(Count(Me().hand), 1);
  // The recruit's fund went back to the supply, so the one committed fund is the draw's. The draw
  // also closes the way back to the recruit before it.
  EXPECT_EQ(Count(Me().committed), 1);
  EXPECT_FALSE(CanUndo());
}

TEST_F(TraderAbilities, ARecruitSendsItsFundHomeOrIsThatFund) {
  Fund(2, Them);
  Fund(1);
  // One warrior stays in the supply, and the first recruit uses it up.
  PutWarriors(Us, Count(Me().warriorArea) - 1, Node(5));
  Daylight();
  const auto before = Position();
  const int supply = Count(Player(Them).warriorArea);
  EXPECT_THAT(Clearings(TargetsOf(*OfferedAbility(EbblingRecruitAbility))), ElementsAre(1, 3, 6, 9, 11));
  Use(EbblingRecruitAbility, {&Node(6)});
  Choose(*First(Them, *Me().funds));
  EXPECT_EQ(Count(Player(Them).warriorArea), supply + 1);

  // With the supply empty, our own fund becomes the recruit and no question is asked. One of their
  // funds is still there afterwards, but it can't stand in for our warrior, so the ability is no
  // longer offered.
  Use(EbblingRecruitAbility, {&Node(6)});
  EXPECT_EQ(Warriors(Us, Node(6)), 2);
  EXPECT_EQ(Warriors(Us, *Me().funds), 0);
  EXPECT_EQ(OfferedAbility(EbblingRecruitAbility), nullptr);
  Undo();
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(TraderAbilities, ATradePostTakesTwoFundsOfTheRuler) {
  Fund(2, Them);
  Fund(1);
  // They hold 2, 5 and 7, but 7 gets a trade post below, so 2 and 5 are offered.
  for (int index : {2, 5, 7}) PutWarriors(Them, 2, Node(index));
  PutWarriors(Us, 1, Node(6));
  PutPosts({7});
  Daylight();
  const auto before = Position();
  EXPECT_THAT(Clearings(TargetsOf(*OfferedAbility(EbblingEstablishTradePostAbility))), ElementsAre(2, 5));
  Use(EbblingEstablishTradePostAbility, {&Node(2)});
  EXPECT_EQ(Suit(*Pieces(Us, PieceTypes::Token, Node(2)).at(0)), Mouse);
  EXPECT_EQ(Warriors(Us, Node(2)), 1);
  EXPECT_EQ(Points(Us), 2);
  EXPECT_EQ(Warriors(Them, *Me().funds), 0);
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(TraderAbilities, EachTradePostCraftsOrExportsOnceATurn) {
  Fund(4);
  PutPosts({5, 7});
  const auto cards = SetHand(Us, {ForgeHammerFox, HitWardBird, HitWardBird});
  Daylight();
  const auto before = Position();
  Use(EbblingCraftAbility, {cards[0]});
  EXPECT_EQ(Points(Us), 2);
  EXPECT_EQ(LogKeys().back(), "Log.ebbling.Craft.Item");
  const auto between = Position();
  Use(EbblingExportAbility, {cards[1]});
  EXPECT_EQ(cards[1]->Parent(), match->playmat->discard);
  // The export adds one payment and commits one fund, as the craft did, so two are committed. Two
  // funds and a card are left, but both trade posts are used.
  EXPECT_EQ(Count(Me().payments), 1);
  EXPECT_EQ(Count(Me().committed), 2);
  EXPECT_EQ(OfferedAbility(EbblingCraftAbility), nullptr);

  Reload();
  Undo();
  EXPECT_EQ(Position(), between);
  Undo();
  EXPECT_EQ(Position(), before);
}

TEST_F(TraderAbilities, BirdsArePaidWithWhatTheBestOtherCardDoesNotNeed) {
  for (const bool hasOther : {false, true}) {
    StartBare();
    Fund(5);
    PutPosts({2, 1, 5, 7, 10});
    Entity* card = SetHand(Us, {RuleTallyBird}).front();
    if (hasOther) PutCard(HandPeekMouse, *Me().hand);
    Daylight();
    Use(EbblingCraftAbility, {card});
    // The posts give one mouse, one rabbit and three foxes, and the card takes four of these five.
    // Alone it leaves a fox; with a mouse card in hand the mouse is spared and all three foxes go.
    const BySuit left = {{Mouse, hasOther}, {Rabbit, 0}, {Fox, !hasOther}};
    EXPECT_EQ(Me().GetUnexhaustedCraftSuits(), left);
  }
}

TEST_F(TraderAbilities, AFavourThatIsResumedHasUsedItsTradePosts) {
  StartBare({Them, Factions::FenlowAlliance});
  Fund(4);
  PutPosts({5, 7, 10});
  PutToken(Factions::FenlowAlliance, TokenTypes::Sympathy, Node(5));
  // Once the first card is crafted, two cards are left that could answer the outrage, so the
  // favour stops for a choice.
  const auto cards = SetHand(Us, {FoxSweepFox, AmbushFox, AmbushBird});
  Daylight();
  Use(EbblingCraftAbility, {cards[0]});
  ASSERT_TRUE(IsAt(Prompts::Outrage));
  Reload();
  PlayUntil(EbblingPrompts::Daylight);
  // Three of the four funds were paid before the reload and the three fox posts stay used.
  // Clearing 0 is not among those that StartBare() empties, so the last check is about the
  // favour's own effect.
  EXPECT_EQ(Me().FundCount(), 1);
  EXPECT_EQ(Me().GetUnexhaustedCraftSuits().at(Fox), 0);
  EXPECT_EQ(Warriors(Them, Node(0)), 0);
}

}  // namespace
}  // namespace game
