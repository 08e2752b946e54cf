/*
 * Tests cards that lie in a player's persistent area, from the moment they are offered to the
 * moment they can be used again. Cards are used in two ways here: as an answer to a question asked
 * by a window or a battle, or directly by paying and running the card's ability. Either way, what
 * changes is the shared match, which the tests then read as piece counts, points, hands and told
 * log lines. Several tests rebuild the match in the middle of a use, so they keep a card's
 * identifier and look the card up afresh.
 */
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/match/save_data.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/messages/selection_request.h"
#include "game/abilities/kavon_ability.h"
#include "game/battle/battle_test.h"
#include "game/battle/interrupt_cards.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/indifferent_profile.h"
#include "game/rules/run_abilities.h"

namespace game {
namespace {

using enum Factions;
using namespace archetypes;
using testing::Contains;
using testing::IsSupersetOf;

// Adds direct use of cards to the battle fixture. The helpers that build a context build it for
// the first player, whoever owns the card they are given.
class PersistentCards : public BattleTest {
 protected:
  // Opens a window: the first player is asked for crafted cards with this trait.
  std::shared_ptr<ChooseInterruptCards> Open(CardTrait trait) {
    const auto window = Make<ChooseInterruptCards>(Attacker(), trait, ChooseInterruptCards::Options{});
    Run(window);
    return window;
  }

  // The first player uses a card outside of any window.
  std::vector<std::string> Activate(const Entity& card, const Entity* target = nullptr) {
    // One response is queued even without a target, and its list is then empty. The ability
    // therefore sees a step in which nothing was chosen, which is not the same as a queue without
    // steps.
    auto chosen = Make<EntityListTargetResponse>();
    if (target) chosen->entityList = {target->entityID};
    return Run(PayAndRun(AbilityOf(card), Context(Attacker()), TargetResponseQueue({chosen})));
  }
  void Undo() { Run(RunUndoAbility(*match->playmat->undo, Context(Attacker()))); }

  bool CanPay(const Entity& card) {
    const Context context(Attacker());
    return AbilityOf(card).Cost(context)->CanBePaid(context);
  }
  std::vector<Entity*> TargetsOf(const Entity& card) {
    Context context(Attacker());
    // Reads the first step only. A card without target steps makes at() throw, and a first step
    // that is no entity list makes the cast throw, so a misuse fails the test loudly.
    const auto steps = AbilityOf(card).Targets(context);
    return AsEntities(dynamic_cast<EntityListTargetInformation&>(*steps.at(0)).validTargets, *match);
  }
  std::shared_ptr<AIChoice> Evaluate(const Entity& card, KavonPlayerEntity& player) {
    // The ability is asked for its rank against an empty selection. Nothing is paid or run, so the
    // match stays as the test set it up.
    const KavonAIChoiceContext context(player, Make<SelectionWithTargetsRequired>());
    return dynamic_cast<KavonAbilityDefinition&>(AbilityOf(card)).Evaluate(context);
  }
};

// ---- The windows

TEST_F(PersistentCards, AWindowOffersCraftedCardsOfItsTraitThatCanBePaid) {
  Begin();
  InHand(Attacker(), SharedDrawRabbit);
  Crafted(Attacker(), CardSnatchFox);
  Crafted(Attacker(), DawnBattleRabbit);
  // An undo entry exists before the windows open, which shows that a possible undo alone does not
  // make a window ask. The rabbit in hand is not crafted, the fox finds no hand to take from, and
  // there is no enemy piece to fight.
  Run(match->CreateNewUndoEntry(Attacker()).add);
  EXPECT_FALSE(Open(CardTrait::BirdsongStart)->passed);
  EXPECT_FALSE(Open(CardTrait::DaylightStart)->passed);
  EXPECT_EQ(question, nullptr);

  Entity& card = Crafted(Attacker(), SharedDrawRabbit);
  const auto window = Open(CardTrait::BirdsongStart);
  EXPECT_THAT(OfferedCards(), ElementsAre(&card));
  // Undo is offered beside the card within the same question. OfferedCards leaves it out, so it is
  // looked up in the target map directly.
  EXPECT_TRUE(
      dynamic_cast<SelectionWithTargetsRequired&>(*question).targetMap.contains(match->playmat->undo->entityID));
  EXPECT_THAT(Attacker().reactions, ElementsAre("opens the hospital"));
  Decline();
  EXPECT_TRUE(window->passed);
  EXPECT_FALSE(IsAsking());
}

// ---- In battle

TEST_F(PersistentCards, BothSidesPlayTheirCardsOneAfterTheOther) {
  Begin();
  Deploy(3, 4);
  Entity& ward = Crafted(Attacker(), HitWardBird);
  Entity& strike = Crafted(Attacker(), PricedHitBird);
  Entity& blow = Crafted(Defender(), CounterHitBird);
  FixDice(2, 2);
  Attack();
  // The attacker is asked again after using a card, with that card gone from the offer. The
  // defender's turn to play comes once the attacker has nothing left.
  EXPECT_THAT(OfferedCards(), ElementsAre(&ward, &strike));
  EXPECT_THAT(Use(strike), IsSupersetOf({"HardstrikeDamage at SkerraDynasties in BoardNode_0 1", "Log.Hardstrike"}));
  EXPECT_THAT(OfferedCards(), ElementsAre(&ward));
  EXPECT_THAT(Use(ward), Contains("Log.Hitguard"));
  EXPECT_THAT(OfferedCards(), ElementsAre(&blow));
  EXPECT_THAT(Use(blow), IsSupersetOf({"BackblowDamage at OstrelBryx in BoardNode_0 1", "Log.Backblow"}));

  // The attacker rolls 2 and adds 1 by the strike, so 4 defenders shrink to 1. The defender rolls
  // 2, the ward takes off 2 and the counterblow adds 1, so 3 attackers shrink to 2.
  EXPECT_EQ(PiecesOf(Attacker()), 2);
  EXPECT_EQ(PiecesOf(Defender()), 1);
  // The ward is booked as -2 in the list of the side that played it, although the hits it removes
  // are those of the other side.
  EXPECT_EQ(lastRecord.attackerDamageMods.back().amount, -2);
  // This point is the price of the strike, and it goes to the enemy of the player who used it.
  EXPECT_EQ(Defender().pointSources["cardEffect"], 1);
  EXPECT_TRUE(IsDiscarded(ward) && IsDiscarded(blow));
  // Unlike the ward and the counterblow, the strike is not discarded. With the battle over it can
  // be paid for again.
  EXPECT_TRUE(CanPay(strike));
}

TEST_F(PersistentCards, TheDefenderWardsOffRolledHitsUnlessDefenseless) {
  struct Case {
    int defenders, roll;
    bool isOffered;
  };
  for (const auto [defenders, roll, isOffered] : {Case{1, 2, true}, Case{1, 0, false}, Case{0, 2, false}}) {
    Begin();
    Deploy(3, defenders);
    // The token gives the attack something to aim at when no defending warrior stands there. It
    // also keeps the clearing defended by a piece that does not count as a defender.
    PlaceToken(SkerraDynasties, TokenTypes::Wood, Field());
    Entity& ward = Crafted(Defender(), HitWardBird);
    FixDice(roll, 0);
    Attack();
    // With dice 2 and 0 against one warrior there are hits to ward off. Two zeros leave nothing to
    // ward off, and without a warrior the card is withheld although a 2 was rolled.
    ASSERT_EQ(IsAsking(), isOffered);
    if (!isOffered) continue;
    Use(ward);
    EXPECT_EQ(PiecesOf(Defender()), 2);
  }
}

TEST_F(PersistentCards, AUsedCardIsSavedAlsoInTheComputersTurn) {
  Begin();
  Deploy(3, 3);
  Attacker().SetAttribute(TCAttributes::IsAIPlayer, true);
  Entity& ward = Crafted(Defender(), HitWardBird);
  // A second usable card keeps the battle waiting after the ward is played, so the save is
  // examined in the middle of the battle and not after its end.
  Crafted(Defender(), CounterHitBird);
  match->SaveInitialState(Attacker().accountID, match->WholeState()->GetState(), {});
  FixDice(2, 2);
  Attack();
  Use(ward);
  ASSERT_TRUE(IsAsking());
  // The parent is read after the card was used, so the text sought is the card's new place. The
  // search relies on the two keys standing side by side in the saved JSON.
  const std::string place =
      fmt::format(R"("entityID":"{}","parentID":"{}")", ward.entityID.ToString(), ward.Parent()->entityID.ToString());
  EXPECT_TRUE(IsDiscarded(ward));
  EXPECT_NE(JSON::ToJSON(*match->saveData).find(place), std::string::npos);
}

TEST_F(PersistentCards, TheComputerRanksBattleCardsByWhatTheyChange) {
  struct Case {
    ArchetypeID card;
    bool attacks;
    int attackers, defenders, attackersTokens, defendersTokens, attackerRoll, defenderRoll, rank;
  };
  int row = 0;
  // Two hits on two attackers make the ward worth 50, while one hit, which leaves a survivor,
  // makes it worth 0. Three hits on a single defender also give 0, because one hit would get past
  // the ward. For the strike, 4 defenders less 2 rolled and 1 extra leave 1, against 3 attackers
  // less 1, which is 2. With 5 defenders it would be two against two, and the rank is 0.
  for (const Case& c : std::vector<Case>{
           {HitWardBird, true, 2, 2, 0, 0, 2, 2, 50},
           {HitWardBird, true, 2, 2, 0, 0, 2, 1, 0},
           {HitWardBird, false, 3, 1, 0, 0, 3, 0, 0},
           {PricedHitBird, true, 3, 2, 0, 1, 2, 0, 45},  // a token would fall
           {PricedHitBird, true, 3, 2, 0, 0, 2, 0, 0},
           {PricedHitBird, true, 3, 4, 0, 0, 2, 1, 45},  // two would stand against one
           {PricedHitBird, true, 3, 5, 0, 0, 2, 1, 0},
           {CounterHitBird, false, 1, 2, 1, 0, 1, 2, 45},
           {CounterHitBird, false, 3, 3, 0, 0, 2, 0, 45},
           {CounterHitBird, false, 3, 2, 0, 0, 2, 0, 0},
       }) {
    SCOPED_TRACE(row++);
    Begin();
    Deploy(c.attackers, c.defenders);
    if (c.attackersTokens) PlaceToken(OstrelBryx, TokenTypes::Wood, Field());
    if (c.defendersTokens) PlaceToken(SkerraDynasties, TokenTypes::Wood, Field());
    // The record is filled in by hand and no battle runs, so the rolls are set directly and the
    // dice need not be fixed.
    const auto battle = Make<CombatInfo>();
    battle->attacker = Attacker().accountID;
    battle->defender = Defender().accountID;
    battle->nodeToBattleIn = Field().entityID;
    battle->attackerRoll = c.attackerRoll;
    battle->defenderRoll = c.defenderRoll;
    Run(match->SetCombatDetails(battle, false));
    KavonPlayerEntity& owner = c.attacks ? Attacker() : Defender();
    EXPECT_EQ(Evaluate(Crafted(owner, c.card), owner)->rank, c.rank);
  }
}

// ---- Once a turn

TEST_F(PersistentCards, AUsedCardIsRefreshedAfterTheEveningWithOrWithoutAReload) {
  for (const bool reloads : {false, true}) {
    for (const ArchetypeID& content :
         {SharedDrawRabbit, DawnBattleRabbit, DuskMoveRabbit, CardSnatchFox, HandPeekMouse, WarriorTitheFox}) {
      Begin();
      // The setup serves all six cards at once: a warrior to move or give up, an enemy token to
      // attack, and below it a card in the defender's hand to take or look at.
      Deploy(1, 0);
      PlaceToken(SkerraDynasties, TokenTypes::Wood, Field());
      InHand(Defender(), HitWardBird);
      // A reload replaces the match and its entities, so a reference kept across it would dangle.
      // The identifier survives, and the lambda finds the current card each time.
      const EntityID id = Crafted(Attacker(), content).entityID;
      const auto card = [&]() -> Entity& { return *FindEntity(*match, id); };
      SCOPED_TRACE(AbilityOf(card()).name + (reloads ? " with a reload" : ""));

      Activate(card());
      // Running the ability with an empty choice must not use the card up, or a player who backs
      // out would lose it for the turn.
      EXPECT_TRUE(CanPay(card())) << "nothing was chosen";
      Activate(card(), TargetsOf(card()).front());
      if (content == DuskMoveRabbit) Choose(Node(1));
      // A used card's ability carries one child until the evening event has passed, and the end of
      // the loop checks that it is gone. The moving card is the exception and has none at this
      // point.
      EXPECT_EQ(AbilityOf(card()).Children().size(), content == DuskMoveRabbit ? 0u : 1u);
      if (reloads) Reload();
      EXPECT_TRUE(IsExhausted(card()));
      EXPECT_FALSE(CanPay(card()));

      Run(FireEvent("PostEveningEvent", *match));
      EXPECT_FALSE(IsExhausted(card()));
      EXPECT_THAT(AbilityOf(card()).Children(), IsEmpty());
    }
  }
}

TEST_F(PersistentCards, HardstrikeIsRefreshedAfterAReload) {
  Begin();
  Deploy(3, 4);
  const EntityID id = Crafted(Attacker(), PricedHitBird).entityID;
  const auto card = [&]() -> Entity& { return *FindEntity(*match, id); };
  // The defender's card leaves a question open after the strike, so the reload falls into a
  // running battle.
  Crafted(Defender(), CounterHitBird);
  Attack();
  Use(card());
  Reload();
  // This takes up the saved battle again. The strike stays exhausted until the defender declines
  // and the battle ends.
  Attack();
  EXPECT_TRUE(IsExhausted(card()));
  Decline();
  EXPECT_FALSE(IsExhausted(card()));

  // The match was saved after the battle, but before its end was announced.
  card().SetAttribute(KavonAttributes::StatusList, {Statuses::Exhausted});
  // No battle is running now, so the reload itself has to refresh the card. No event follows that
  // could do it.
  Reload();
  EXPECT_FALSE(IsExhausted(card()));
}

TEST_F(PersistentCards, ACardExhaustedElsewhereIsLeftAloneByAReload) {
  Begin();
  // The card is created in the deck and not in the persistent area. Neither the reload nor the
  // battle event may touch its status there.
  Entity& card = Attacker().CreateEntityFor(PricedHitBird, *Attacker().deck);
  card.SetAttribute(KavonAttributes::StatusList, {Statuses::Exhausted});
  Reload();
  Run(FireEvent("PostBattle", *match));
  EXPECT_TRUE(IsExhausted(*Attacker().deck->Children().back()));
}

// ---- What each card does

TEST_F(PersistentCards, TwindrawDrawsForItsOwnerFirst) {
  Begin({OstrelBryx, SkerraDynasties, FenlowAlliance});
  Entity& card = Crafted(Attacker(), SharedDrawRabbit);
  // A copy taken before the draw, since the cards leave the deck. The owner gets the first card
  // and the chosen player the second.
  const std::vector<Entity*> deck = match->playmat->deck->Children();
  EXPECT_THAT(TargetsOf(card), ElementsAre(&Seat(1), &Seat(2)));
  Activate(card, &Seat(2));
  EXPECT_THAT(Attacker().hand->Children(), ElementsAre(deck[0]));
  EXPECT_THAT(Seat(2).hand->Children(), ElementsAre(deck[1]));
}

// If the card were offered without a target, the computer would choose it forever.
TEST_F(PersistentCards, TwindrawNeedsAnotherPlayer) {
  Begin({OstrelBryx});
  EXPECT_FALSE(CanPay(Crafted(Attacker(), SharedDrawRabbit)));
}

TEST_F(PersistentCards, DawnfightCostsNothing) {
  Begin();
  Deploy(3, 1);
  // A cost that always fails would call off an ordinary battle before the dice. That the defender
  // falls here proves that the card does not ask for it.
  Attacker().battleCost = Make<NoopAction>(*match);
  Attacker().battleCost->succeeded = false;
  Entity& card = Crafted(Attacker(), DawnBattleRabbit);
  FixDice(3, 0);
  EXPECT_THAT(Activate(card, TargetsOf(card).front()),
              testing::AllOf(Contains("Log.Dawnfight"), testing::Not(Contains("Log.initiate.battle"))));
  EXPECT_EQ(PiecesOf(Defender()), 0);
}

TEST_F(PersistentCards, DusktrekCanBeCancelledAndTakenBack) {
  Begin();
  Entity& card = Crafted(Attacker(), DuskMoveRabbit);
  EXPECT_FALSE(CanPay(card));
  Deploy(3, 0);
  // The check above looked at the field while it was empty. Faction counts cached then would hide
  // the new warriors.
  Field().InvalidateCachedFactionCounts();
  Activate(card, TargetsOf(card).front());
  // Declining the destination tells nothing and leaves the card unused, so the same move can be
  // started again below.
  EXPECT_THAT(Decline(), IsEmpty());
  EXPECT_TRUE(CanPay(card));

  Activate(card, TargetsOf(card).front());
  Choose(Node(1));
  // Two of three warriors move, so one stays behind. Undo has to bring back the warriors, the
  // empty rule of the other clearing and the use of the card.
  EXPECT_THAT(ChooseNumber(2), IsSupersetOf({"Dusktrek {", "Log.Nonwendrik.Move", "Log.Dusktrek"}));
  EXPECT_EQ(PiecesOf(Attacker()), 1);
  Undo();
  EXPECT_EQ(PiecesOf(Attacker()), 3);
  EXPECT_EQ(Node(1).GetAttributeValue(KavonAttributes::RulingFaction), Invalid);
  EXPECT_TRUE(CanPay(card));
}

TEST_F(PersistentCards, DusktrekIntoSympathyIsFinal) {
  Begin({OstrelBryx, FenlowAlliance});
  Deploy(1, 0);
  PlaceToken(FenlowAlliance, TokenTypes::Sympathy, Node(1));
  Entity& card = Crafted(Attacker(), DuskMoveRabbit);
  // An entry that could be undone exists before the move. Entering the sympathetic clearing must
  // remove it, or the check at the end would find it.
  Run(match->CreateNewUndoEntry(Attacker()).add);
  Activate(card, TargetsOf(card).front());
  Choose(Node(1));
  EXPECT_EQ(GetLatestUndoNode(*match), nullptr);
}

TEST_F(PersistentCards, DusktrekGivesBackOnlyABootThatItTook) {
  RegisterWendrik();
  for (const bool wasFresh : {true, false}) {
    // The base Begin is called because this test needs the real Wendrik seat. It skips what
    // BattleTest::Begin adds, so the active account is set by hand.
    RulesTest::Begin({Wendrik, OstrelBryx});
    auto& wanderer = dynamic_cast<WendrikPlayer&>(Player(Wendrik));
    match->activeAccountID = wanderer.accountID;
    wanderer.Wendrik()->MoveTo(Field());
    // Hostile pieces at the destination make the move use up a boot when a fresh one is at hand.
    // With an exhausted boot the move still succeeds, but it is logged as an ordinary one.
    wanderer.GetRelationshipToken(OstrelBryx)
        ->SetAttribute(KavonAttributes::RelationshipStatus, WendrikPlayer::HostileZone);
    PlaceToken(OstrelBryx, TokenTypes::Wood, Node(1));
    Entity& boot = Create<KavonItem>(*match, ItemTypes::Boot, &wanderer);
    boot.MoveTo(*wanderer.satchel);
    if (!wasFresh) boot.SetAttribute(KavonAttributes::StatusList, {Statuses::Exhausted});

    const Context context(wanderer);
    Run(PayAndRun(AbilityOf(Crafted(wanderer, DuskMoveRabbit)), context, TargetResponseQueue({})));
    EXPECT_THAT(Choose(Node(1)), Contains(wasFresh ? "Log.Dusktrek.Hostile" : "Log.Dusktrek"));
    EXPECT_TRUE(IsExhausted(boot));

    Run(RunUndoAbility(*match->playmat->undo, context));
    EXPECT_EQ(wanderer.CurrentBoardNode(), &Field());
    // The boot is exhausted after the move in both rounds. Undo must therefore restore its earlier
    // state and not simply refresh it.
    EXPECT_EQ(IsFresh(boot), wasFresh);
  }
}

TEST_F(PersistentCards, TheComputerKeepsLandtitheForThreeClearingsOrVictory) {
  struct ExpectsOnePoint : IndifferentProfile {
    int ExpectedEndOfTurnPointChange() override { return 1; }
  };
  struct Case {
    int clearings, points, rank;
  };
  // With the expected extra point, 26 points and two clearings come to 29 and the card is kept,
  // while 27 and two come to 30 and it is played. From three clearings on, the points already held
  // no longer matter.
  for (const auto [clearings, points, rank] : {Case{2, 26, 0}, {2, 27, 10}, {1, 28, 2}, {3, 0, 22}, {5, 0, 62}}) {
    Begin();
    Attacker().aiProfile = std::make_unique<ExpectsOnePoint>();
    Attacker().SetAttribute(KavonAttributes::VictoryPoints, points);
    for (int index = 0; index < clearings; ++index) Place(OstrelBryx, PieceTypes::Warrior, Node(index));
    EXPECT_EQ(Evaluate(Crafted(Attacker(), RuleTallyBird), Attacker())->rank, rank);
  }
}

TEST_F(PersistentCards, LandtitheScoresForRuleAndIsTakenBack) {
  Begin();
  for (int index : {0, 1, 2, 3}) Place(OstrelBryx, PieceTypes::Warrior, Node(index));
  Entity& card = Crafted(Attacker(), RuleTallyBird);
  Activate(card);
  EXPECT_EQ(VictoryPoints(Attacker()), 4);
  EXPECT_TRUE(IsDiscarded(card));
  Undo();
  EXPECT_EQ(VictoryPoints(Attacker()), 0);
  // Undo takes the card out of the discard pile as well as taking back the four points.
  EXPECT_EQ(card.Parent(), Attacker().persistentArea);
}

TEST_F(PersistentCards, PursesnatchTakesACardOrDrawsOne) {
  Begin({OstrelBryx, SkerraDynasties, AutomatedAlliance, VessaCult});
  Entity& loot = InHand(Seat(1), AmbushFox);
  Entity* top = match->playmat->deck->Children().front();
  Entity& card = Crafted(Attacker(), CardSnatchFox);
  // The automated seat is a valid target with an empty hand, and using the card on it draws from
  // the deck instead. The fourth seat has an empty hand too and is not offered.
  EXPECT_THAT(TargetsOf(card), ElementsAre(&Seat(1), &Seat(2)));
  Activate(card, &Seat(1));
  Activate(card, &Seat(2));
  EXPECT_THAT(Attacker().hand->Children(), ElementsAre(&loot, top));
  EXPECT_EQ(VictoryPoints(Seat(1)), 1);
  EXPECT_EQ(VictoryPoints(Seat(2)), 1);
}

TEST_F(PersistentCards, NoPointsAreToldOfWhoeverHasGoneForDominance) {
  Begin();
  Deploy(3, 4);
  for (RulesSeat* seat : {&Attacker(), &Defender()}) {
    seat->SetAttribute(KavonAttributes::ActivatedDominance, Suits::Fox);
  }
  InHand(Defender(), AmbushFox);
  EXPECT_THAT(Activate(Crafted(Attacker(), CardSnatchFox), &Defender()), Contains("Log.Pursesnatch.NoPoints"));
  // The defender outnumbers the attacker on the field, so this warrior gives the attacker a
  // clearing to count. The log must still tell 0 points.
  Place(OstrelBryx, PieceTypes::Warrior, Node(1));
  Activate(Crafted(Attacker(), RuleTallyBird));
  EXPECT_THAT(LastLogLine(), testing::EndsWith("Points for them: 0."));
  Entity& strike = Crafted(Attacker(), PricedHitBird);
  FixDice(2, 2);
  Attack();
  EXPECT_THAT(Use(strike), Contains("Log.Hardstrike.NoPoints"));
}

TEST_F(PersistentCards, NobodyReachesIntoEmptyHands) {
  Begin();
  Entity& card = Crafted(Attacker(), CardSnatchFox);
  EXPECT_FALSE(CanPay(card));
  InHand(Defender(), AmbushFox);
  EXPECT_TRUE(CanPay(card));
}

TEST_F(PersistentCards, HandpeekShowsAHiddenHandToItsOwnerAlone) {
  Begin({OstrelBryx, EbblingCompany, AutomatedAlliance});
  // Neither of the other two factions can be chosen. Empty hands are not the reason, because the
  // defender below has no cards either and can still be looked at.
  EXPECT_FALSE(CanPay(Crafted(Attacker(), HandPeekMouse)));
  Begin();
  EXPECT_THAT(Activate(Crafted(Attacker(), HandPeekMouse), &Defender()),
              Contains("OstrelBryx sees the hand of SkerraDynasties"));
}

TEST_F(PersistentCards, LevymanTradesAWarriorOnTheBoardForACard) {
  Begin();
  Deploy(1, 1);
  Entity& card = Crafted(Attacker(), WarriorTitheFox);
  // A warrior that is not on the board is refused with an error, and the card remains usable for
  // the valid choice that follows.
  Activate(card, &Place(OstrelBryx, PieceTypes::Warrior, *Attacker().warriorArea));
  log.Expect(LogKind::Error, "tried to use Levyman");

  Activate(card, TargetsOf(card).front());
  EXPECT_EQ(PiecesOf(Attacker()), 0);
  EXPECT_EQ(Attacker().hand->Children().size(), 1u);
  EXPECT_EQ(Field().GetAttributeValue(KavonAttributes::RulingFaction), SkerraDynasties);
}

}  // namespace
}  // namespace game
