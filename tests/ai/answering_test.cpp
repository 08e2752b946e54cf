/*
 * Checks which answers the AI gives to the questions of a match, from discarding cards and
 * choosing abilities to buying services and following a lesson. The fixture seats two factions,
 * and tests that need others call Table() again before they place anything. A test then sets up
 * cards and pieces, builds a question under the name of the action that asks it, and compares the
 * answer. Where chance could play a part, the question is asked 10 or 30 times.
 */
#include <set>

#include "ai/judgement_test.h"
#include "ai/profile/sparing_partners.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/filters/selection_filtering.h"
#include "game/records/playmat_records.h"

namespace ai {
namespace {

using enum Factions;
using namespace archetypes;
using namespace AIConstants;

class Answering : public JudgementTest {
 protected:
  Answering() { Table({OstrelBryx, SkerraDynasties}); }

  // The battle is returned so that a test can go on changing it after the playmat has received it.
  // The Skerra are always the attackers.
  std::shared_ptr<CombatInfo> AttackedAt(int node) {
    auto battle = Make<CombatInfo>();
    battle->attacker = Player(SkerraDynasties).accountID;
    battle->nodeToBattleIn = Node(node).entityID;
    match->playmat->SetAttribute(KavonAttributes::CombatDetails, battle);
    return battle;
  }

  // The defaults serve tests in which only the disabled state matters.
  static std::shared_ptr<ReadOnlyAttributes> Button(bool disabled, EbblingService service = {}, int price = 1) {
    auto button = std::make_shared<MutableAttributes>();
    button->SetAttribute(KavonAttributes::Disabled, disabled);
    button->SetAttribute(KavonAttributes::EbblingService, service);
    button->SetAttribute(KavonAttributes::Cost, price);
    return button;
  }
};

TEST_F(Answering, LevelsHaveTheirOwnTuningAndAScenarioReplacesThatOfTheNovice) {
  match->matchInitData->aiConstantsFile = R"({"EnemyTokenScalar": 77, "RandomDecisionChance": 0.5})";
  const AIProfile inScenario(Player(OstrelBryx));
  // Each row holds a level, its built-in value and the value expected under the scenario. Only
  // level 0 changes, from 1 to 77. Level 7 has the same built-in value as level 0 but isn't
  // affected by the scenario. `inScenario` is created once and still follows the level as it
  // changes.
  for (const auto& [level, builtIn, tuned] : {std::array{0, 1, 77}, {1, 3, 3}, {2, 10, 10}, {7, 1, 1}}) {
    Player(OstrelBryx).SetAttribute(KavonAttributes::AILevel, level);
    EXPECT_EQ(Me().Constants().EnemyTokenScalar, builtIn) << level;
    EXPECT_EQ(inScenario.Constants().EnemyTokenScalar, tuned) << level;
  }

  match->matchInitData->aiConstantsFile = "{";
  // Tuning that isn't valid JSON must lead to a logged error, not to an exception from the
  // constructor.
  const AIProfile withBrokenTuning(Player(OstrelBryx));
  log.Expect(LogKind::Error, "can't be read");
}

TEST_F(Answering, DiscardsTheCheapestCardsButSparesTheOutcastSuit) {
  Table({OstrelBryx, VessaCult});
  // Makes fox the outcast suit. This is why the discard below takes hand[2] and spares hand[1],
  // the same card in fox.
  match->GetPlayerOfType<VessaCultPlayer>()->OutcastMarker()->SetAttribute(KavonAttributes::Suit, Suits::Fox);
  const auto hand = SetHand(OstrelBryx, {AmbushBird, RoadBootsFox, RoadBootsMouse, DominanceBird});
  EXPECT_THAT(Targets(Among("kavon.varne.actions.DrawThenDiscard", hand, 2)), ElementsAre(hand[3], hand[2]));
  // The same hand is judged the other way round here: the choice falls on an ambush card, which
  // the discard kept.
  EXPECT_THAT(Targets(Among("kavon.varne.actions.EbblingCompanyActions.ChooseEbblingHandCard", hand)),
              ElementsAre(hand[0]));
}

TEST_F(Answering, OutrageCostsTheCheapestCardAndOfEqualOnesABird) {
  // The ambush card is worth more than the two boots. Between those, the bird card goes first.
  const auto hand = SetHand(OstrelBryx, {AmbushFox, RoadBootsFox, FleetBootsBird});
  EXPECT_THAT(Targets(Among("kavon.varne.actions.kavon.varne.actions.FenlowAllianceActions.Outrage", hand)),
              ElementsAre(hand[2]));
}

TEST_F(Answering, MovesAwayFromWhatTheRulerGuards) {
  // A single roost in clearing 1 is enough to make the AI prefer the empty clearing 4.
  Add(SkerraDynasties, BuildingTypes::Roost, 1);
  EXPECT_THAT(Targets(Among("kavon.varne.actions.MovePieces.SelectDestination", {&Node(1), &Node(4)})),
              ElementsAre(&Node(4)));
}

TEST_F(Answering, AmbushesOnlyInABigBattleButAlwaysFoils) {
  const auto hand = SetHand(OstrelBryx, {AmbushBird, AmbushFox});
  const auto question = Among("kavon.varne.actions.BattleActions.ChooseAmbushCards", hand);
  const auto battle = AttackedAt(0);
  // Two warriors against one are too few for an ambush. With a second attacker, added further
  // down, the same question is answered with the fox ambush.
  Add(OstrelBryx, 2, 0);
  Add(SkerraDynasties, 1, 0);
  EXPECT_EQ(Source(question), nullptr);

  // Now the defender has played an ambush. The battle is still as small as before, yet all ten
  // runs must foil it, so neither size nor chance may matter.
  battle->defenderAmbushCard = hand[0]->entityID;
  const auto foil = Among("kavon.varne.actions.BattleActions.ChooseAmbushCards.CancelDefenderAmbush", hand);
  for (int run = 0; run < 10; ++run) EXPECT_THAT(Targets(foil), ElementsAre(hand[1]));
  // Takes the defender's ambush back, so that only the added attacker differs from the first
  // question.
  battle->defenderAmbushCard = {};
  Add(SkerraDynasties, 1, 0);
  EXPECT_THAT(Targets(question), ElementsAre(hand[1]));
}

TEST_F(Answering, DaylightTakesTheFirstBestAbilityThatReachesTheThreshold) {
  // The two abilities of rank 2 are equal, so ten runs that all give offered[1] show that the
  // order decides and not chance.
  const std::vector<Entity*> offered = {&Ability(1), &Ability(2), &Ability(2)};
  const auto question = OneOf("kavon.varne.actions.DaylightActivations", offered);
  Player(OstrelBryx).SetAttribute(KavonAttributes::AILevel, Normal);
  for (int run = 0; run < 10; ++run) EXPECT_EQ(Source(question), offered[1]);
  Player(OstrelBryx).SetAttribute(KavonAttributes::AILevel, Novice);
  EXPECT_EQ(Source(question), nullptr);
  // The novice's profile still finds offered[1] to be the best choice. So it passes because of its
  // threshold, not because it ranks the abilities differently.
  EXPECT_EQ(Me().GetBestPossibleVPChoice(*question).entityID, offered[1]->entityID);
}

TEST_F(Answering, OtherAbilitiesNeedAPositiveRankUnlessForcedAndChanceBreaksTies) {
  // The best rank here is 0, which isn't positive, so the AI passes as long as it may.
  const std::vector<Entity*> offered = {&Ability(-3), &Ability(0), &Ability(0)};
  const auto question = OneOf("any", offered);
  EXPECT_EQ(Source(question), nullptr);
  EXPECT_EQ(Source(OneOf("any", {})), nullptr);

  question->forced = true;
  std::set<Entity*> taken;
  // If both abilities of rank 0 are equally likely, the chance that 30 runs show only one of them
  // is 2 / 2^30, about one in 500 million. The ability of rank -3 must never appear.
  for (int run = 0; run < 30; ++run) taken.insert(Source(question));
  EXPECT_EQ(taken, (std::set{offered[1], offered[2]}));
}

TEST_F(Answering, EnlistsTheWardenOnlyForAnExtraHitAndNotWhenItIsAboutToWin) {
  struct Case {
    int swords, ownWarriors, attackers, wardenPoints, enlists;
  };
  // The first two cases differ only in the warden's points: with 25 it is enlisted, with 26 it
  // isn't. In the other three it has no points, so the answer 0 must come from the swords and
  // warriors, as with two swords against only two attackers.
  for (const Case& test : {Case{1, 1, 2, 25, 1}, {1, 1, 2, 26, 0}, {0, 1, 2, 0, 0}, {2, 2, 2, 0, 0}, {2, 3, 5, 0, 0}}) {
    // Sets the table again for each case, so that warriors, points and the cooperative mode of the
    // previous one don't carry over.
    Table({OstrelBryx, SkerraDynasties, Wendrik});
    auto& warden = *match->GetPlayerOfType<WendrikPlayer>();
    PutCard(WardenArchetype, *warden.activeCardArea);
    warden.Wendrik()->MoveTo(Node(0));
    SetPoints(Wendrik, test.wardenPoints);
    Add(OstrelBryx, test.ownWarriors, 0);
    Add(SkerraDynasties, test.attackers, 0);
    AttackedAt(0);
    const auto question = Asking<CustomChoiceRequired>("kavon.varne.actions.WendrikActions.EnlistWendrikWarden");
    // The AI learns the number of swords from the variable of the prompt's text.
    question->prompt->textVars.WithObject("[X]", test.swords);
    EXPECT_EQ(Number(question), test.enlists) << test.swords << test.ownWarriors << test.attackers << test.wardenPoints;
    // Only the first case can show a difference here, since the others expect 0 anyway.
    match->matchInitData->SetCooperativeMode(true);
    EXPECT_EQ(Number(question), 0) << "the attacker is a partner";
  }
}

TEST_F(Answering, BuysAServiceThatIsWorthMoreThanItsPrice) {
  using enum EbblingService;
  Table({OstrelBryx, SkerraDynasties, EbblingCompany});
  auto& trader = *match->GetPlayerOfType<EbblingCompanyPlayer>();
  SetHand(EbblingCompany, {AmbushFox});  // 100 * 1.15 * 1.5 / 8 = 21.6, and each warrior costs 5.05
  const auto offer = [&](bool disabled, int price) {
    const auto question =
        Asking<ArchetypeCustomChoiceRequired>("kavon.varne.actions.EbblingCompanyActions.BuyEbblingServices");
    // The answer is the index of a button, or -1 to buy nothing. The hand card is button 2, and
    // only its state and price vary.
    question->buttons = {Button(true, Mercenaries), Button(false, Riverboats), Button(disabled, HandCard, price)};
    return Number(question);
  };
  // Four warriors cost 4 * 5.05 = 20.2, less than the card's 21.6. Five cost 25.25, which is too
  // much.
  EXPECT_EQ(offer(false, 4), 2);
  EXPECT_EQ(offer(false, 5), -1);
  // With the hand card disabled, the riverboats are the only service left, and they aren't worth
  // even a price of 1.
  EXPECT_EQ(offer(true, 1), -1);

  // From here on the price is no longer the obstacle: two warriors cost 10.1, still less than
  // 21.6. What counts is how few warriors the buyer has left and how many the trader holds.
  PutWarriors(OstrelBryx, 4, *trader.funds);
  PutWarriors(OstrelBryx, 16, Node(0));
  EXPECT_EQ(offer(false, 1), 2);
  EXPECT_EQ(offer(false, 2), -1) << "two of the last five warriors";
  // Moves a warrior from the clearing to the trader, who now holds 4 + 1 = 5. The buyer's
  // remaining supply stays the same, so the refusal is due to the trader's holdings alone.
  Node(0).Children().back()->MoveTo(*trader.committed);
  EXPECT_EQ(offer(false, 1), -1) << "the trader holds five";
}

TEST_F(Answering, ChanceNeverPressesADisabledButton) {
  const auto question = Asking<ArchetypeCustomChoiceRequired>("any");
  question->buttons = {Button(true), Button(false), Button(true), Button(false)};
  std::set<int> pressed;
  for (int run = 0; run < 30; ++run) pressed.insert(Number(question));
  // Comparing the whole set checks two things: no run presses button 0 or 2 or passes, and both
  // enabled buttons do come up.
  EXPECT_EQ(pressed, (std::set{1, 3}));
}

TEST_F(Answering, AMistakeIsNeitherADominanceNorAnAttackOnThePartner) {
  Table({OstrelBryx, Wendrik}, Novice);
  match->matchInitData->aiConstantsFile = R"({"RandomDecisionChance": 1})";
  AIProfile careless(Player(OstrelBryx));
  Entity& card = PutCard(DominanceFox, *Player(OstrelBryx).hand);
  Entity& battle = Ability(1, abilities::BattleAbility);
  // Of the three choices, the dominance card and the ability to claim one are ruled out, so even a
  // random answer has to be the battle.
  const auto question = OneOf("any", {&card, &Ability(1, abilities::ClaimDominanceAbility), &battle},
                              {match->GetPlayerOfType<WendrikPlayer>()->Wendrik()});
  EXPECT_TRUE(careless.AnswerAtRandom(*question));
  EXPECT_EQ(answers.back().AsObject<SelectionWithTargets>()->selection->entityID, battle.entityID);
  // The question still has its three choices, so the random answer must have filtered a copy.
  EXPECT_EQ(question->targetMap.size(), 3);

  // The battle is left out as well, so only a pass remains.
  Player(Wendrik).SetAttribute(KavonAttributes::CoalitionWith, OstrelBryx);
  // The battle's only target is the Wendrik, who is now a partner.
  const auto spared = SparePartners(Player(OstrelBryx), question);
  EXPECT_TRUE(careless.AnswerAtRandom(dynamic_cast<SelectionWithTargetsRequired&>(*spared)));
  EXPECT_EQ(answers.back().AsObject<SelectionWithTargets>()->selection, nullptr);

  // A forced question needs an answer. So the filter must keep the dominance card if nothing else
  // is offered.
  const auto unavoidable = OneOf("any", {&card});
  unavoidable->forced = true;
  careless.FilterRandomSelection(*unavoidable);
  EXPECT_EQ(unavoidable->targetMap.size(), 1);
}

TEST_F(Answering, ALessonDictatesAnswers) {
  using Steer = KavonPlayerSelectionFiltering::Steer;
  const KavonPlayerSelectionFiltering lesson(*match);
  // The last string of a filter names the question it applies to, such as "build". The filters
  // without such a string are met by the questions about amounts and services at the end.
  match->playerSelectionFilter->aiFilters = {
      lesson.SelectAbilityWithZoneChoice(0, abilities::BuildAbility, 4, "build"),
      lesson.ForceSelectStepTwoLocation(0, 4, "where"),
      lesson.FinishTurn(0, "done"),
      lesson.MarchAmount(0, 5, Steer::Force),
      lesson.RequireSkipEbblingServices(0),
      lesson.RequiredSetPrices(0, 3, std::nullopt, 1, Steer::Filter),
  };
  Entity& build = Ability(1, abilities::BuildAbility);
  Entity& better = Ability(9);
  // The lesson's ability wins although the other has rank 9 against 1, and its zone 4 is chosen as
  // the target.
  EXPECT_EQ(Source(OneOf("build", {&better, &build}, {&Node(1), &Node(4)})), &build);
  EXPECT_THAT(Targets(OneOf("build", {&better, &build}, {&Node(1), &Node(4)})), ElementsAre(&Node(4)));
  // If the zone or the ability that the lesson wants isn't offered, the AI falls back on what it
  // can choose from instead of failing.
  EXPECT_THAT(Targets(OneOf("build", {&better, &build}, {&Node(1), &Node(2)})), ElementsAre(&Node(1)));
  EXPECT_EQ(Source(OneOf("build", {&better})), &better);
  EXPECT_THAT(Targets(Among("where", {&Node(1), &Node(4), &Node(5)})), ElementsAre(&Node(4)));
  EXPECT_EQ(Source(OneOf("done", {&better})), nullptr);

  const auto amount = Asking<IntChoiceRequired>("kavon.varne.actions.MovePiece.NumberToMove");
  // The lesson asks for 5, but only 3 can move, so the answer is limited to 3.
  amount->amount = 3;
  EXPECT_EQ(Number(amount), 3);
  EXPECT_EQ(
      Number(Asking<ArchetypeCustomChoiceRequired>("kavon.varne.actions.EbblingCompanyActions.BuyEbblingServices")),
      -1);
  const Value prices =
      Decide(Asking<EbblingPricesRequired>("kavon.varne.actions.EbblingCompanyActions.SetEbblingServicePrices"));
  EXPECT_EQ(prices.AsObject<ChosenEbblingPrices>()->selection,
            (EbblingPrices{{EbblingService::HandCard, 3}, {EbblingService::Mercenaries, 1}}));
}

}  // namespace
}  // namespace ai
