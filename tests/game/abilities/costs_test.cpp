/*
 * Checks when costs can be paid and what paying does to cards and items. Payable() asks a cost
 * without paying it, while Run() pays. Several costs are made first and the match is changed
 * afterwards, which shows that a cost looks at the match when it is asked, not when it is made.
 * The second fixture puts a pawn on the board and works with its items.
 */
#include "game/abilities/costs.h"

#include "game/cards/cards_test.h"
#include "game/cards/exhaust.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/wendrik/wendrik_player.h"

namespace game {
namespace {

using namespace archetypes;
using enum Factions;
using Suits::Bird, Suits::Fox, Suits::Mouse, Suits::Rabbit;

class Costs : public CardsTest {
 protected:
  // Returns whether a cost can be paid, and checks that asking changes nothing.
  bool Payable(const CostPtr& cost) {
    const std::string before = State();
    const bool payable = cost->CanBePaid(Context(Current()));
    EXPECT_EQ(State(), before);
    return payable;
  }
};

TEST_F(Costs, ABirdStandsForAnySuitOnlyWhereTheCostSaysSo) {
  struct Case {
    std::vector<Suits> buildings;
    std::vector<ArchetypeID> hand;
    int price;
    bool payable;
  };
  // In the last row each card matches a base, but the price of 2 needs two cards for the same one.
  // In the row before, the fox and the bird both count for the fox base.
  const Case cases[] = {
      {{}, {AmbushBird}, 1, false},
      {{Fox}, {AmbushBird}, 1, true},
      {{Rabbit, Mouse}, {AmbushFox}, 1, false},
      {{Rabbit, Fox}, {AmbushFox}, 1, true},
      {{Fox}, {AmbushFox, AmbushBird}, 2, true},
      {{Fox, Mouse}, {AmbushFox, AmbushMouse}, 2, false},
  };
  for (int index = 0; const auto& [buildings, hand, price, payable] : cases) {
    SCOPED_TRACE(index++);
    Begin({FenlowAlliance, OstrelBryx});
    Current().tpMatchInitData->trainCost = price;
    for (Suits suit : buildings) PlaceBuilding(FenlowAlliance, BuildingTypes::Base, *Clearings(suit).front());
    for (const ArchetypeID& card : hand) Give(card);
    EXPECT_EQ(Payable(HasCardInHandWithSuitThatMatchesBase(*match)), payable);
    // This cost ignores the price, so one matching card is enough: the last row expects false
    // above and true here.
    EXPECT_EQ(Payable(HasCardsInHandWithSuitThatMatchesBuildingTypes(BuildingTypes::Base, *match)),
              payable || price > 1);
    EXPECT_FALSE(Payable(HasCardsInHandWithSuitThatMatchesBuildingTypes(BuildingTypes::Sawmill, *match)));
  }

  // The hand still holds a fox and a mouse from the last row. The bird doesn't pass as a rabbit
  // when that suit is asked for outright, but it does for the dominance card below.
  Give(AmbushBird);
  EXPECT_TRUE(Payable(HasCardTypeInHand(Bird, *match)));
  EXPECT_FALSE(Payable(HasCardTypeInHand(Rabbit, *match)));
  EXPECT_FALSE(Payable(HasCardInHandWithSuitThatMatchesDominanceCard(*match)));
  Give(DominanceRabbit, *match->playmat->dominanceArea);
  EXPECT_TRUE(Payable(HasCardInHandWithSuitThatMatchesDominanceCard(*match)));
}

TEST_F(Costs, ConditionsLookAtTheCurrentPlayerWhenTheyAreTested) {
  const CostPtr inSupply = HasWarriors(*match);
  const CostPtr inPlay = HasWarriorsInPlay(*match);
  const CostPtr wood = HasTokensOfType(TokenTypes::Wood, *match);
  const CostPtr occupied = ClearingExistsWith([](KavonBoardNode& node) { return node.HasSympathy(); }, *match);
  const CostPtr cards = HasCardTypeInHand(Fox, *match);
  // Near misses come first: a fox card in another hand, another faction's warrior, a keep in place
  // of wood, and sympathy on Node(12), which doesn't count as a clearing.
  Give(AmbushFox, *Player(SkerraDynasties).hand);
  Place(SkerraDynasties, PieceTypes::Warrior, Node(0));
  PlaceToken(OstrelBryx, TokenTypes::Keep, *Current().tokensArea);
  Entity& sympathy = PlaceToken(FenlowAlliance, TokenTypes::Sympathy, Node(12));
  for (const CostPtr& cost : {inSupply, inPlay, wood, occupied, cards}) EXPECT_FALSE(Payable(cost));

  Place(OstrelBryx, PieceTypes::Warrior, *Current().warriorArea);
  Place(OstrelBryx, PieceTypes::Warrior, Node(3));
  PlaceToken(OstrelBryx, TokenTypes::Wood, *Current().tokensArea);
  sympathy.MoveTo(Node(11));
  Give(AmbushFox);
  for (const CostPtr& cost : {inSupply, inPlay, wood, occupied, cards}) EXPECT_TRUE(Payable(cost));
}

TEST_F(Costs, PayingDiscardsTheCardOrUsesUpTheRecruit) {
  Entity& card = Give(HitWardBird);
  const CostPtr cost = NotExhausted(card)->Then(DiscardCost(card))->Then(RecruitOnlyOnce(*match));
  ASSERT_TRUE(Payable(cost));
  Run(cost);
  EXPECT_EQ(card.Parent(), match->playmat->discard);
  // Even a new cost object is refused, so the use is remembered outside the cost that was run.
  EXPECT_FALSE(Payable(RecruitOnlyOnce(*match)));
  Run(Make<Exhaust>(card));
  EXPECT_FALSE(Payable(NotExhausted(card)));
}

TEST_F(Costs, WithoutABaseThereIsRoomForFiveSupporters) {
  RegisterFenlowAlliance();
  Begin({FenlowAlliance, OstrelBryx});
  const CostPtr room = HasBaseOrLessThanMax(*match);
  for (int supporters = 1; supporters <= 5; ++supporters) {
    Give(AmbushFox, *Current().GetChild(EntityNames::Supporters));
    // Four supporters leave room for one more, and the fifth fills it. A base on the board then
    // lifts the limit.
    EXPECT_EQ(Payable(room), supporters < 5);
  }
  Current().buildingsArea->Children().front()->MoveTo(Node(0));
  EXPECT_TRUE(Payable(room));
}

class WandererCosts : public Costs {
 protected:
  WandererCosts() {
    RegisterWendrik();
    Begin({Wendrik, OstrelBryx, MechanicalOstrel});
    Wanderer().Wendrik()->MoveTo(Node(0));
  }

  WendrikPlayer& Wanderer() { return dynamic_cast<WendrikPlayer&>(Player(Wendrik)); }
  Entity& Item(ItemTypes type, Entity& area) {
    Entity& item = Create<KavonItem>(*match, type, &Wanderer());
    item.MoveTo(area);
    return item;
  }
  Entity* Pay(ItemTypes type) {
    const auto cost = Make<ExhaustItem>(type, *match);
    // The item is read after the run, which picks it; it is null if there was nothing to exhaust.
    Run(cost);
    return cost->item;
  }
};

TEST_F(WandererCosts, ItemsOfTheSatchelAreExhaustedBeforeThoseOfATrack) {
  Entity& onTrack = Item(ItemTypes::TeaPot, *Wanderer().teaArea);
  Entity& second = Item(ItemTypes::TeaPot, *Wanderer().teaArea);
  // Added last but used first, so the area decides and not the age of an item. The exhausted item
  // from the track then moves to the satchel, behind this one.
  Entity& inSatchel = Item(ItemTypes::TeaPot, *Wanderer().satchel);
  EXPECT_EQ(Pay(ItemTypes::TeaPot), &inSatchel);
  EXPECT_EQ(Pay(ItemTypes::TeaPot), &onTrack);
  EXPECT_THAT(Wanderer().satchel->Children(), ElementsAre(&inSatchel, &onTrack));
  EXPECT_THAT(Wanderer().GetAllUnexhaustedItems(), ElementsAre(&second));

  // Now two items are exhausted and the third is damaged, so nothing is left to pay with.
  second.SetAttribute(KavonAttributes::StatusList, {Statuses::Damaged});
  second.MoveTo(Wanderer().satchel);
  EXPECT_FALSE(Payable(ItemExistsToExhaust(ItemTypes::TeaPot, *match)));
  EXPECT_FALSE(Payable(Make<ExhaustItem>(ItemTypes::TeaPot, *match)));
  EXPECT_EQ(Pay(ItemTypes::TeaPot), nullptr);
  log.Expect(LogKind::Error, "No items of type TeaPot exist for Wendrik to exhaust!");

  Run(Targeting(Make<UnexhaustAndSortHUD>(*match), {&onTrack, &second}));
  EXPECT_THAT(Wanderer().teaArea->Children(), ElementsAre(&onTrack));
  EXPECT_TRUE(Payable(Make<ExhaustItem>(ItemTypes::TeaPot, *match)));
}

TEST_F(WandererCosts, LookAtWhatStandsWithThePawn) {
  const CostPtr ruin = WendrikPositionHasRuin(*match);
  const CostPtr battle = OtherCombatantsInWendrikPawnLocation(*match);
  const CostPtr steal = OtherPlayersInWendrikPawnLocation(*match);
  // The order is ruin, battle, steal. A warrior of OstrelBryx is enough for battle, but its owner
  // must hold a card before stealing is payable.
  const auto payable = [&] { return std::tuple(Payable(ruin), Payable(battle), Payable(steal)); };
  EXPECT_EQ(payable(), std::tuple(false, false, false));
  PlaceBuilding(Factions::Invalid, BuildingTypes::Ruin, Node(0));
  EXPECT_EQ(payable(), std::tuple(true, false, false));
  Place(OstrelBryx, PieceTypes::Warrior, Node(0));
  EXPECT_EQ(payable(), std::tuple(true, true, false));
  Give(AmbushFox, *Player(OstrelBryx).hand);
  EXPECT_EQ(payable(), std::tuple(true, true, true));

  Wanderer().Wendrik()->MoveTo(Node(12));
  // No card is given to this player, yet stealing is payable. Battle isn't, though a warrior
  // stands with the pawn.
  Place(MechanicalOstrel, PieceTypes::Warrior, Node(12));
  EXPECT_EQ(payable(), std::tuple(false, false, true));
  GiveTurnTo(OstrelBryx);
  EXPECT_FALSE(Payable(steal));
}

}  // namespace
}  // namespace game
