/*
 * Checks the rules of the trader's seat directly, without playing turns. Pieces go straight from
 * the supplies into clearings and boxes, and then a test either asks the seat what it may do or
 * runs a single action and answers its question. The one opponent is also the source of the
 * foreign warriors among the funds, which decide whether a payment needs a choice.
 */
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/funds.h"
#include "game/factions/faction_seat_test.h"

namespace game {
namespace {

using enum Factions;
using PieceTypes::Warrior;
using Suits::Bird, Suits::Fox, Suits::Mouse, Suits::Rabbit;
using testing::Contains;
using testing::SizeIs;

class EbblingTest : public FactionSeatTest {
 protected:
  EbblingTest() { Begin({EbblingCompany, OstrelBryx}); }

  EbblingCompanyPlayer& Trader() { return The<EbblingCompanyPlayer>(); }
  void Fund(int count) { Deploy(*Trader().warriorArea, count, *Trader().funds); }
  // The suit picks the token and the clearing is taken as given, without comparing their suits. A
  // token of that suit must still be in the supply, because the result of the search is
  // dereferenced as it is.
  Entity& Post(Suits suit, int clearing) {
    Entity& post = **std::ranges::find(Trader().tokensArea->Children(), suit, [](Entity* one) { return Suit(*one); });
    post.MoveTo(Node(clearing));
    return post;
  }
  // Each call adds a new card to the hand, where it stays.
  bool CanCraft(std::vector<Suits> cost) { return Trader().CanCardBeCrafted(Card(*Trader().hand, std::move(cost))); }
};

TEST_F(EbblingTest, BeginsWithThreePaymentsAndKeepsForeignFundsTheirOwnersAfterAReload) {
  EXPECT_THAT(Trader().warriorArea->Children(), SizeIs(12));
  EXPECT_THAT(Trader().payments->Children(), SizeIs(3));
  EXPECT_THAT(Trader().tokensArea->Children(), SizeIs(9));
  // The foreign warrior goes in last, so back() finds it even in the payments, which begin with
  // three of the trader's own.
  for (Entity* box : {Trader().payments, Trader().funds, Trader().committed}) Place(OstrelBryx, Warrior, *box);
  Reload();
  for (Entity* box : {Trader().payments, Trader().funds, Trader().committed}) {
    EXPECT_EQ(box->Children().back()->owningPlayer, &Player(OstrelBryx)) << box->name;
  }
  EXPECT_EQ(Trader().EbblingServicePrices().at(EbblingService::Riverboats), 1);
}

TEST_F(EbblingTest, CraftsWithTradePostsFishAndFunds) {
  Post(Fox, 0);
  Post(Fox, 5);
  Fund(3);
  // A bird can be paid with any suit, so the two fox posts are enough. Two foxes and a bird need a
  // third piece, which the rabbit post supplies.
  EXPECT_TRUE(CanCraft({Bird, Bird}));
  EXPECT_FALSE(CanCraft({Fox, Fox, Bird}));
  Post(Rabbit, 1);
  EXPECT_TRUE(CanCraft({Fox, Fox, Bird}));
  EXPECT_FALSE(CanCraft({Mouse}));
  EXPECT_FALSE(CanCraft({}));

  Run(Trader().SetCollectedFish({{Mouse, 1}}));
  EXPECT_TRUE(CanCraft({Mouse}));
  // Three posts and a fish make four pieces, but each piece used also needs a fund.
  EXPECT_FALSE(CanCraft({Bird, Bird, Bird, Bird})) << "four pieces, but three funds";
  // One mouse is marked as used and the fish was the one source of mouse, so 1 - 1 leaves nothing.
  Trader().SetAttribute(KavonAttributes::ExhaustedCraftingSuits, EbblingCompanyPlayer::BySuit{{Mouse, 1}});
  EXPECT_FALSE(CanCraft({Mouse}));
}

TEST_F(EbblingTest, TravelsTheRiverWithoutRule) {
  Deploy(*Trader().warriorArea, 1, Node(3));
  // Naming a clearing twice places two warriors there, which outnumber the trader's one.
  Occupy(OstrelBryx, {3, 3});
  EXPECT_THAT(Indices(AsEntities(Trader().GetNodesToMoveTo(Node(3), 0), *match)), ElementsAre(1, 6));

  // Where the river is a path as well, its clearings are neighbours once.
  auto settings = Settings({EbblingCompany, OstrelBryx});
  // The option has to be set before the match begins, hence the second match.
  settings->options["UseRiverPathways"] = "True";
  Begin(settings);
  EXPECT_THAT(Trader().GetConnectedNeighborsFrom(Node(3)), Contains(&Node(1)).Times(1));
}

TEST_F(EbblingTest, ABattleCommitsAFund) {
  Deploy(*Trader().warriorArea, 1, Node(0));
  Occupy(OstrelBryx, {0});
  EXPECT_THAT(Trader().GetTargetsToBattle(), IsEmpty());
  Fund(2);
  EXPECT_THAT(Trader().GetTargetsToBattle(), SizeIs(1));
  Run(Make<CommitFunds>(Trader(), 1));
  // Both funds are the trader's own and therefore alike, so one is committed without a question.
  EXPECT_EQ(question, nullptr);
  EXPECT_THAT(Trader().committed->Children(), SizeIs(1));

  Entity& foreign = Place(OstrelBryx, Warrior, *Trader().funds);
  // The action is kept in a variable because its outcome is read after the cancellation.
  const ActionPtr cancelled = Make<CommitFunds>(Trader(), 1);
  Run(cancelled);
  Decline();
  EXPECT_FALSE(cancelled->succeeded);
  EXPECT_THAT(Trader().funds->Children(), SizeIs(2));
  Run(Make<CommitFunds>(Trader(), 1));
  Choose(foreign);
  EXPECT_EQ(foreign.Parent(), Trader().committed);

  // Three commitments were tried, but the cancelled one isn't counted.
  EXPECT_EQ(Trader().extraReports["CommitFund"], 2);
}

TEST_F(EbblingTest, TradePostsFallLastAndEachCostsHalfTheFunds) {
  Entity& first = Post(Fox, 0);
  Entity& second = Post(Fox, 0);
  Deploy(*Trader().warriorArea, 2, Node(0));
  Place(OstrelBryx, Warrior, Node(0));
  // Two posts in one clearing still list it once.
  EXPECT_THAT(Indices(Trader().TradeWithBuyerClearings(OstrelBryx)), ElementsAre(0));
  // Three hits take both warriors and then the post that was placed first. It goes to the box and
  // not back to the supply.
  Hit(EbblingCompany, 3, OstrelBryx, 0);
  EXPECT_EQ(Trader().WarriorCount(Node(0)), 0);
  EXPECT_EQ(first.Parent(), match->playmat->box);
  EXPECT_EQ(second.Parent(), &Node(0));
  Hit(EbblingCompany, 1, OstrelBryx, 0);

  Fund(4);
  Entity& foreign = Place(OstrelBryx, Warrior, *Trader().funds);
  const std::vector<Entity*> funds = Trader().funds->Children();
  RunSteps([&] { return Trader().SettleLosses(); });
  EXPECT_EQ(Asked(), EbblingCompany);
  EXPECT_TRUE(dynamic_cast<SelectionWithTargetsRequired&>(*question).forced);  // or cancelling would keep them all
  // Two posts were lost, and half the funds are rounded up each time: of five go three, then of
  // two goes one. The second loss is between funds of the same owner, so it needs no answer and
  // funds[2] goes by itself.
  EXPECT_THAT(ChooseAll({funds[0], funds[1], &foreign}), Contains("log.ebbling.trade.discard").Times(2));
  EXPECT_EQ(foreign.Parent(), Player(OstrelBryx).warriorArea);
  EXPECT_THAT(Trader().funds->Children(), ElementsAre(funds[3]));
  EXPECT_THAT(Trader().GetAttributeValue(KavonAttributes::EbblingLostTradePosts, {}), IsEmpty());
}

TEST_F(EbblingTest, WithoutServicesItKeepsTheWarriorsThatItRemoves) {
  KavonPlayerEntity& victim = Player(OstrelBryx);
  EXPECT_EQ(&victim.GetWarriorRemoveDestination(Trader()), victim.warriorArea);
  // The rule is read at each call, so changing it in a running match takes effect at once.
  match->matchInitData->scenarioRules.traderSellsServices = false;
  EXPECT_EQ(&victim.GetWarriorRemoveDestination(Trader()), Trader().committed);
  EXPECT_EQ(&Trader().GetWarriorRemoveDestination(Trader()), Trader().warriorArea);
}

}  // namespace
}  // namespace game
