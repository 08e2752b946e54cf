/*
 * Provides the battle fixture and tests a battle from the first announcement to the last event.
 * The fixture puts scripted seats and pieces on one clearing, fixes the dice, starts the battle
 * and answers its questions. Meanwhile a wrapper around the message dispatcher notes phases,
 * achievements and the battle record, because the record is emptied when the battle ends. Begin
 * has to come first in a test, and the dice are fixed before the attack that rolls them. After
 * Reload, references to entities are stale, and attacking again continues the saved battle.
 */
#include "game/battle/battle_test.h"

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "game/battle/battle_ability.h"
#include "game/battle/hits.h"
#include "game/battle/participants.h"
#include "game/entities/seats.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/run_abilities.h"
#include "game/setup/faction_utils.h"
#include "game/turn/reconnect.h"

namespace game {

// Registers the scripted seat for the released factions, so that tests can set costs, extra hits,
// traits and allies on whichever faction they seat.
BattleTest::BattleTest() {
  for (Factions faction : FactionUtils::ReleasedFactions) Seats::Add<BattleSeat>("BattleSeat", {faction});
}

// The order matters: the base class builds the match first, and the dispatcher is wrapped last
// because it belongs to that match. The clearing is given the fox suit, which decides the ambush
// cards that fit there.
void BattleTest::Begin(const std::vector<Factions>& factions) {
  RulesTest::Begin(factions);
  match->activeAccountID = Attacker().accountID;
  Field().SetAttribute(KavonAttributes::Suit, Suits::Fox);
  question = nullptr;
  watchRecord();
}

void BattleTest::Reload() {
  // The dispatcher hangs on the host of the old match, so it is carried over to the new one, or
  // the phases after a reload would go unrecorded. The restoring actions run afterwards and are
  // thus observed as well.
  const auto dispatcher = match->host.messageDispatcher;
  KavonMatchTest::Reload().host.messageDispatcher = dispatcher;
  question = nullptr;
  Run(AsAction(match->PopRestoreActions(), *match));
}

void BattleTest::watchRecord() {
  // The wrapper keeps the previous dispatcher in next and calls it first, so messages still reach
  // their receiver. Phases are sampled when a message passes and noted on a change only: several
  // messages within phase 130 leave one entry.
  serverPhases = displayPhases = {};
  match->host.messageDispatcher = [this, next = match->host.messageDispatcher](const AccountID& account,
                                                                               const MessagePtr& message) {
    next(account, message);
    noteAchievements(*message);
    const auto battle = match->GetCombatDetails();
    if (!battle) return;
    if (serverPhases.empty() || serverPhases.back() != battle->serverPhase) serverPhases.push_back(battle->serverPhase);
    if (displayPhases.empty() || displayPhases.back() != battle->phase) displayPhases.push_back(battle->phase);
    // The record is not copied once its phase is None. lastRecord thus keeps the final rolls and
    // hits after the battle has been cleared away.
    if (battle->serverPhase != ServerPhases::None) lastRecord = *battle;
  };
}

void BattleTest::noteAchievements(const NetworkMessageEvent& message) {
  const auto* wrapper = dynamic_cast<const SequenceMessage*>(&message);
  const auto* start = wrapper ? dynamic_cast<const StartSequence*>(wrapper->msg.get()) : nullptr;
  // Achievements travel as general events at the start of a sequence. Other messages end here, and
  // what is found is credited to the player whose turn the message names.
  if (!start || start->name != "GeneralEvent") return;
  const auto* owner = match->GetPlayerEntity(start->attributes->GetAttributeValue(TCAttributes::CurrentTurnPlayer));
  for (const std::string& event : start->attributes->GetAttributeValue(TCAttributes::GeneralEvents, {})) {
    achievements.emplace_back(event, owner->faction);
  }
}

void BattleTest::Deploy(int attackers, int defenders) {
  for (int i = 0; i < attackers; ++i) Place(Attacker().faction, PieceTypes::Warrior, Field());
  for (int i = 0; i < defenders; ++i) Place(Defender().faction, PieceTypes::Warrior, Field());
}

// Counts whatever belongs to the faction on the field, tokens and buildings included, and not just
// warriors.
int BattleTest::PiecesOf(const KavonPlayerEntity& player) {
  return static_cast<int>(
      std::ranges::count(Field().Children(), player.faction, [](Entity* piece) { return Faction(*piece); }));
}

Entity& BattleTest::InHand(KavonPlayerEntity& player, const ArchetypeID& card) {
  return player.CreateEntityFor(card, *player.hand);
}
Entity& BattleTest::Crafted(KavonPlayerEntity& player, const ArchetypeID& card) {
  return player.CreateEntityFor(card, *player.persistentArea);
}
// Returns the first ability, which is enough for cards with a single one. A card without abilities
// must not be passed.
AbilityDefinition& BattleTest::AbilityOf(const Entity& card) {
  return dynamic_cast<AbilityDefinition&>(*card.GetChild(EntityNames::Abilities)->Children().front());
}

// Tries seeds from 0 upwards until the first two draws are the wanted ones. The draws are made on
// a copy, so the match keeps the generator at its start. Both numbers must lie between 0 and 3, or
// the search never ends. Any other random draw before the roll would shift the dice.
void BattleTest::FixDice(int first, int second) {
  for (int seed = 0;; ++seed) {
    VarneRandom trial = match->random = VarneRandom(seed);
    if (trial.Next(4) == first && trial.Next(4) == second) return;
  }
}

// Aims at the first piece of the defender on the field. There has to be one, because the search
// result is dereferenced unchecked. Without an argument the battle pays its cost and reports to
// the log.
std::vector<std::string> BattleTest::Attack(std::shared_ptr<Battle> battle) {
  Entity& piece =
      **std::ranges::find(Field().Children(), Defender().faction, [](Entity* one) { return Faction(*one); });
  return Run(Targeting(battle ? battle : Make<Battle>(*match, true, true), piece));
}

std::vector<std::string> BattleTest::Use(const Entity& card, const Entity* target) {
  TargetResponses steps;
  if (target) {
    auto list = Make<EntityListTargetResponse>();
    list->entityList = {target->entityID};
    steps.push_back(list);
  }
  // The ability's identifier is the answer to the open question. Without a target the list of
  // steps stays empty.
  return Answer(AbilityOf(card).entityID, steps);
}

std::vector<const Entity*> BattleTest::OfferedCards() {
  std::vector<const Entity*> cards;
  if (!IsAsking()) return cards;
  for (const auto& [id, steps] : dynamic_cast<SelectionWithTargetsRequired&>(*question).targetMap) {
    // The question may also offer entries that are no card abilities, such as undo. They fail this
    // cast and are skipped.
    if (auto* ability = dynamic_cast<KavonAbilityDefinition*>(FindEntity(*match, id))) {
      cards.push_back(&ability->Carrier());
    }
  }
  return cards;
}

namespace {

using enum Factions;
using namespace archetypes;
using testing::Contains;
using testing::IsSupersetOf;
using testing::Not;
using testing::Pair;

std::vector<std::string> flavors(const std::vector<DamageModification>& mods) {
  std::vector<std::string> shown;
  for (const DamageModification& mod : mods) shown.push_back(mod.flavor + " " + std::to_string(mod.amount));
  return shown;
}

// ---- The course of a battle

TEST_F(BattleTest, RunsThroughItsPhases) {
  Begin();
  Deploy(3, 1);
  PlaceBuilding(SkerraDynasties, BuildingTypes::Roost, Field());
  std::vector<std::string> events;
  // The names are listed against their order in a battle, so the order recorded below comes from
  // the battle and not from the registration. PreDefenderInterrupt is listened for too, but does
  // not occur in this battle.
  for (const char* event : {"PostBattle", "PostBallOfViolenceScene", "MidBallOfViolenceScene", "PostTricks",
                            "PreDefenderInterrupt", "PreBattleDiceRoll", "PreBattleOnBattleScene"}) {
    Run(When(Make<AnonymousAction>([&events, event](Context) { events.push_back(event); }, *match), Event(event)));
  }
  FixDice(3, 1);
  std::vector<std::string> told = Attack();

  EXPECT_THAT(serverPhases, ElementsAre(100, 110, 120, 124, 130, 140, 141, 150, 151, 0));
  EXPECT_THAT(displayPhases, ElementsAre(0, 1, 2, 3, 4, 5, 0));
  EXPECT_THAT(events, ElementsAre("PreBattleOnBattleScene", "PreBattleDiceRoll", "PostTricks", "MidBallOfViolenceScene",
                                  "PostBallOfViolenceScene", "PostBattle"));
  std::erase_if(told, [](const std::string& line) { return !line.starts_with("Battle") && !line.starts_with("Dice"); });
  EXPECT_THAT(told, ElementsAre("BattleStarted {", "BattleClearing at BoardNode_0", "BattleFight {",
                                "DiceDamage at SkerraDynasties in BoardNode_0 3",
                                "DiceDamage at OstrelBryx in BoardNode_0 1", "BattleExtraHits {", "BattleDamage {",
                                "BattleDamage {", "BattleAftermath {", "BattleResolved {"));
  // Three hits meet one warrior and one building, so nothing of the defender is left. Its roll of
  // 1 costs the attacker one of three warriors. Two pieces fell, yet a single point is scored.
  EXPECT_EQ(PiecesOf(Attacker()), 2);
  EXPECT_EQ(PiecesOf(Defender()), 0);
  EXPECT_EQ(VictoryPoints(Attacker()), 1);
  EXPECT_EQ(Field().GetAttributeValue(KavonAttributes::RulingFaction), OstrelBryx);
}

TEST_F(BattleTest, DiceAreSharedOutAndCapped) {
  struct Case {
    Factions defender;
    int attackers, defenders, die1, die2, attackerDeals, defenderDeals;
  };
  // Against most defenders the higher die goes to the attacker whichever die shows it, so 1 and 3
  // give 3 to 1. FenlowAlliance turns this round when defending. Warriors cap the hits: two
  // attackers with a 3 deal 2. A lone attacker against no warriors deals its capped 1 and one
  // more, which makes 2.
  for (const Case& c : std::vector<Case>{
           {SkerraDynasties, 5, 5, 1, 3, 3, 1},
           {SkerraDynasties, 5, 5, 2, 2, 2, 2},
           {SkerraDynasties, 2, 5, 3, 3, 2, 3},  // the attacker's hits count although it falls first
           {SkerraDynasties, 1, 0, 3, 2, 2, 0},  // defenseless
           {FenlowAlliance, 5, 5, 3, 1, 1, 3},
           {FenlowAlliance, 3, 1, 3, 1, 1, 1},
           {AutomatedAlliance, 5, 5, 3, 1, 3, 1},
       }) {
    SCOPED_TRACE(testing::Message() << c.attackers << " against " << c.defenders << ", " << c.die1 << c.die2);
    Begin({OstrelBryx, c.defender});
    Deploy(c.attackers, c.defenders);
    // The tokens take hits that go beyond the warriors. Without them the dealt hits could not be
    // read from the pieces lost.
    for (int i = 0; i < 3; ++i) PlaceToken(c.defender, TokenTypes::Wood, Field());
    FixDice(c.die1, c.die2);
    Attack();
    EXPECT_EQ(c.defenders + 3 - PiecesOf(Defender()), c.attackerDeals);
    EXPECT_EQ(lastRecord.DefendersHits(), c.defenderDeals);
    EXPECT_EQ(PiecesOf(Attacker()), std::max(0, c.attackers - c.defenderDeals));
  }
}

TEST_F(BattleTest, TheLogShowsTheDiceBeforeTheCaps) {
  Begin();
  Deploy(1, 1);
  FixDice(2, 3);
  Attack();
  const std::string state = State();
  const std::string roll = state.substr(state.find("Log.Roll"), 400);
  // One warrior on either side caps both rolls at 1, but the log has to name the 3 and the 2 that
  // were thrown.
  EXPECT_THAT(roll, testing::ContainsRegex(R"("\[X\]":"?3.*"\[X2\]":"?2)"));
}

TEST_F(BattleTest, ALessonFixesOneRoll) {
  Begin();
  Deploy(3, 3);
  Attacker().SetAttribute(KavonAttributes::OverrideRollAmount, 2);
  FixDice(0, 0);
  // A copy of the generator before the battle. Two draws on it must bring it level with the match,
  // so the fixed roll still consumes its die and later random results stay the same.
  VarneRandom expected = match->random;
  Attack();
  EXPECT_EQ(lastRecord.attackerRoll, 2);
  EXPECT_EQ(lastRecord.roll1, 2);
  EXPECT_EQ(lastRecord.defenderRoll, 0);
  // The override is back at -1 after one battle, so the next roll is a real one.
  EXPECT_EQ(Attacker().GetAttributeValue(KavonAttributes::OverrideRollAmount), -1);
  expected.Next(4), expected.Next(4);
  EXPECT_EQ(match->random.Next(), expected.Next());
}

TEST_F(BattleTest, ExtraHitsComeOnTopOfTheCap) {
  Begin({SkerraDynasties, AutomatedAlliance});
  Deploy(3, 3);
  Attacker().extraHits = {1, "VanguardDamage"};
  Defender().extraHits = {1, "AutoAmbushDamage"};
  Defender().trait = AutomatedAllianceHighGround;
  FixDice(1, 0);
  EXPECT_THAT(Attack(), IsSupersetOf({"VanguardDamage at AutomatedAlliance in BoardNode_0 1", "Log.Vanguard.Hit",
                                      "AutoAmbushDamage at SkerraDynasties in BoardNode_0 1", "log.automated.ambush"}));
  // The defender's trait gives it the higher die, so the rolls are 0 for the attacker and 1 for
  // the defender. One extra hit on each side makes 1 and 2, which leaves one attacker and two
  // defenders of three each.
  EXPECT_THAT(flavors(lastRecord.attackerDamageMods), ElementsAre("CappedDamageRoll 0", "Vanguard 1"));
  EXPECT_THAT(flavors(lastRecord.defenderDamageMods), ElementsAre("CappedDamageRoll 1", "AutoAmbush 1"));
  EXPECT_EQ(PiecesOf(Attacker()), 1);
  EXPECT_EQ(PiecesOf(Defender()), 2);
}

TEST_F(BattleTest, WhoLeavesAtAHintAfterTheDiceFindsTheSameHits) {
  Begin();
  Deploy(4, 4);
  const auto fight = [&](int first, int second) {
    // Set anew for each fight, because the reload in between rebuilds the seats and a scripted
    // value is not part of the saved match.
    Attacker().extraHits = {1, "VanguardDamage"};
    FixDice(first, second);
    Attack();
  };
  // The hint asks a question and so halts the battle right after the dice, at the point where the
  // player is to leave.
  tellFirstTimeHint = [&](FirstTimeHints, PlayerEntity&, const Aim&) {
    const auto hint = Make<SelectedFrom>(std::vector<Entity*>{&Field()}, *match);
    hint->Ask(Attacker(), "");
    return hint;
  };
  fight(0, 1);
  tellFirstTimeHint = nullptr;
  ASSERT_TRUE(IsAsking());

  Reload();
  // The dice now promise 3 and 3, but the battle must go on with the saved 0 and 1. The attacker
  // gets the 1 and adds its extra hit, so two of four defenders fall and no attacker does.
  fight(3, 3);
  EXPECT_EQ(PiecesOf(Attacker()), 4);
  EXPECT_EQ(PiecesOf(Defender()), 2);
  EXPECT_THAT(flavors(lastRecord.attackerDamageMods), ElementsAre("CappedDamageRoll 1", "Vanguard 1"));
}

TEST_F(BattleTest, BeginnersAreToldWhatHappenedToTheDice) {
  std::vector<std::pair<FirstTimeHints, Factions>> hints;
  tellFirstTimeHint = [&](FirstTimeHints hint, PlayerEntity& player, const Aim&) {
    hints.emplace_back(hint, Faction(player));
    return Make<NoopAction>(*match);
  };
  Begin();
  Deploy(1, 0);
  PlaceToken(SkerraDynasties, TokenTypes::Wood, Field());
  FixDice(1, 3);
  Attack();
  // The hook writes into a local vector, so it has to be removed before the test ends.
  tellFirstTimeHint = nullptr;
  using enum FirstTimeHints;
  // Hints after the fourth are cut off. The dice 1 and 3 are swapped, the attacker's 3 is capped
  // at its one warrior, and the defender's 1 at none.
  hints.resize(4);
  EXPECT_THAT(hints, ElementsAre(std::pair(FirstDieSwap, OstrelBryx), std::pair(FirstRollCappedByWarriors, OstrelBryx),
                                 std::pair(FirstRollCappedByWarriors, SkerraDynasties),
                                 std::pair(FirstDefenselessEnemy, OstrelBryx)));
}

TEST_F(BattleTest, ACostThatIsNotPaidCallsItOff) {
  Begin();
  Deploy(3, 1);
  Attacker().battleCost = Make<NoopAction>(*match);
  Attacker().battleCost->succeeded = false;
  EXPECT_THAT(Attack(), ElementsAre("Log.initiate.battle"));
  // The battle goes from 110 straight to its end, before any ambush is asked for or dice are
  // rolled.
  EXPECT_THAT(serverPhases, ElementsAre(100, 110, 0));

  FixDice(3, 0);
  // The failing cost is still in place. The battle takes place because it is told not to pay, and
  // it leaves out the opening log line as well.
  EXPECT_THAT(Attack(Make<Battle>(*match, /*payBattleCost=*/false, /*reportLog=*/false)),
              Not(Contains("Log.initiate.battle")));
  EXPECT_EQ(PiecesOf(Defender()), 0);
}

TEST_F(BattleTest, APieceOffTheBoardCannotBeAttacked) {
  Begin();
  // The warrior lies in its owner's supply, so the battle finds no clearing for it. It must end
  // with an error and leave no battle record running.
  Entity& piece = Place(SkerraDynasties, PieceTypes::Warrior, *Defender().warriorArea);
  EXPECT_THAT(Run(Targeting(Make<Battle>(*match, true, true), piece)), IsEmpty());
  log.Expect(LogKind::Error, "was not a board node");
  EXPECT_EQ(CurrentBattlePhase(*match), ServerPhases::None);
}

// ---- Ambush

TEST_F(BattleTest, AnAmbushHitsTwiceAndLowersTheCap) {
  Begin();
  Deploy(3, 3);
  InHand(Defender(), AmbushMouse);
  InHand(Defender(), HitWardBird);
  Entity& fox = InHand(Defender(), AmbushFox);
  Entity& bird = InHand(Defender(), AmbushBird);
  FixDice(3, 0);
  Attack();
  const auto& step = dynamic_cast<SelectionWithTargetsRequired&>(*question).targetMap.begin()->second.front();
  // The clearing is a fox clearing, so the fox and the bird ambush fit. The mouse ambush does not,
  // and the ward is no ambush at all.
  EXPECT_THAT(dynamic_cast<EntityListTargetInformation&>(*step).validTargets, ElementsAre(fox.entityID, bird.entityID));

  EXPECT_THAT(Choose(fox), IsSupersetOf({"Log.Ambush", "PlayAmbush {", "AmbushDamage at OstrelBryx in BoardNode_0 2"}));
  EXPECT_THAT(serverPhases, ElementsAre(100, 110, 120, 121, 122, 123, 124, 130, 140, 141, 150, 151, 0));
  EXPECT_TRUE(IsDiscarded(fox));
  EXPECT_THAT(achievements, Not(Contains(Pair("sneak_attack", SkerraDynasties))));
  // The ambush takes two of three attackers before the dice. The 3 is then capped at the one who
  // is left, so the defender loses one of three.
  EXPECT_EQ(PiecesOf(Attacker()), 1);
  EXPECT_EQ(PiecesOf(Defender()), 2);
}

TEST_F(BattleTest, NoDiceAreRolledWhenTheAmbushLeavesNobody) {
  Begin();
  Deploy(2, 1);
  Entity& card = InHand(Defender(), AmbushFox);
  Attack();
  EXPECT_THAT(Choose(card), testing::AllOf(Not(Contains("Log.Roll")), Contains("BattleResolved {")));
  // The achievement comes with an ambush that leaves no attacker standing. In the test before, one
  // attacker survived and it was not awarded.
  EXPECT_THAT(achievements, Contains(Pair("sneak_attack", SkerraDynasties)));
  EXPECT_EQ(PiecesOf(Defender()), 1);
  EXPECT_EQ(Field().GetAttributeValue(KavonAttributes::RulingFaction), SkerraDynasties);
}

TEST_F(BattleTest, AnAmbushIsFoiledAlsoAfterAReload) {
  Begin();
  Deploy(2, 1);
  const EntityID ambush = InHand(Defender(), AmbushFox).entityID, foil = InHand(Attacker(), AmbushBird).entityID;
  Attack();
  Choose(*FindEntity(*match, ambush));
  // Gives the attacker something to undo, so that the check at the end can show that foiling the
  // ambush cleared it.
  Run(match->CreateNewUndoEntry(Attacker()).add);

  Reload();
  match->SetReconnectingPlayer(true);
  // Attacking again resumes the saved battle. The returning player is shown its beginning from the
  // reconnect queue, but the start must not be logged a second time.
  Attack();
  for (const MessagePtr& message : match->ReconnectMessageQueue()) onlooker.See(*match, {}, message);
  match->SetReconnectingPlayer(false);
  EXPECT_THAT(onlooker.TakeTold(), testing::AllOf(Contains("BattleStarted {"), Not(Contains("Log.initiate.battle"))));
  EXPECT_THAT(Prompt(), testing::EndsWith("CancelDefenderAmbush"));
  FixDice(0, 0);
  EXPECT_THAT(Choose(*FindEntity(*match, foil)), Contains("Log.Ambush.Cancel"));
  EXPECT_THAT(match->playmat->discard->Children(), ElementsAre(FindEntity(*match, ambush), FindEntity(*match, foil)));
  EXPECT_EQ(PiecesOf(Attacker()), 2);
  EXPECT_EQ(GetLatestUndoNode(*match), nullptr);
}

TEST_F(BattleTest, ADefenderWhoPassesKeepsTheCard) {
  Begin();
  Deploy(2, 1);
  InHand(Defender(), AmbushFox);
  // The attacker's own ambush is of no use here: it can foil one but not open one. Once the
  // defender passes, phases 122 and 123 are skipped.
  InHand(Attacker(), AmbushFox);
  Attack();
  EXPECT_THAT(Decline(), Not(Contains("PlayAmbush {")));
  EXPECT_THAT(serverPhases, ElementsAre(100, 110, 120, 121, 124, 130, 140, 141, 150, 151, 0));
}

TEST_F(BattleTest, SomeAttackersCannotBeAmbushed) {
  const std::string prevented = "AmbushPrevented at SkerraDynasties in BoardNode_0 ";
  for (Factions attacker : {OstrelBryx, MechanicalOstrel}) {
    Begin({attacker, SkerraDynasties});
    Deploy(2, 1);
    InHand(Defender(), AmbushFox);
    if (attacker == OstrelBryx) Crafted(Attacker(), AmbushGuardMouse);
    // The card that guards against ambushes announces once that it did so. The mechanical attacker
    // is spared without any message. In neither case is the defender asked.
    EXPECT_EQ(std::ranges::count(Attack(), prevented), attacker == OstrelBryx ? 1 : 0);
    EXPECT_EQ(question, nullptr);
  }
}

// ---- Who takes part

TEST_F(BattleTest, AWandererMayFightWithAnAllyButNotWithTheDefender) {
  Begin({Wendrik, SkerraDynasties, OstrelBryx});
  Attacker().allies = {SkerraDynasties, OstrelBryx};
  Deploy(0, 3);
  FixDice(0, 0);
  Attack();
  // The defender is on the list of allies too, but cannot be chosen against itself. The other ally
  // has no piece in the clearing yet, so there is nothing to ask.
  EXPECT_EQ(question, nullptr);

  Entity& ally = Place(OstrelBryx, PieceTypes::Warrior, Field());
  Attack();
  Decline();
  EXPECT_THAT(achievements, IsEmpty());

  Attack();
  Choose(ally);
  EXPECT_THAT(achievements, Contains(Pair("wendrik_commander", Wendrik)));
  EXPECT_EQ(lastRecord.alliedAttacker, Seat(2).accountID);
  EXPECT_EQ(CurrentBattlePhase(*match), ServerPhases::None);
}

TEST_F(BattleTest, MercenariesStandAtTheAttackersSide) {
  Begin({OstrelBryx, SkerraDynasties, EbblingCompany});
  Attacker().SetAttribute(KavonAttributes::BoughtEbblingServices, {EbblingService::Mercenaries});
  Deploy(1, 3);
  Place(EbblingCompany, PieceTypes::Warrior, Field());
  Attack();
  EXPECT_EQ(lastRecord.alliedAttacker, Seat(2).accountID);
  // One warrior of the attacker and one mercenary together raise the cap to 2.
  EXPECT_EQ(lastRecord.maxAttackerHits, 2);
}

TEST_F(BattleTest, ABystanderMayProtectOrInstigate) {
  struct Harmless : PerformBattle {
    using PerformBattle::PerformBattle;
    // Does nothing in place of the defender's losses. The 3 rolled against the defender is thus
    // without effect, while the attacker still loses two of three.
    Steps<ActionPtr> RunDefenderDamage(int) override { co_return; }
  };
  Begin({OstrelBryx, SkerraDynasties, Wendrik});
  Deploy(3, 3);
  Place(Wendrik, PieceTypes::Pawn, Field());
  int askedAt = 0;
  Seat(2).protection = Make<AnonymousAction>([&](Context) { askedAt = CurrentBattlePhase(*match); }, *match);
  Seat(2).resolution = Make<Harmless>(*match);
  match->activeAccountID = Seat(2).accountID;
  const auto battle = Make<Battle>(*match, false, true);
  // The bystander is the active player, so without this override the battle would not be fought by
  // the first seat.
  battle->attackerOverride = &Attacker();
  battle->combatInstigator = &Seat(2);
  FixDice(3, 2);
  Attack(battle);
  EXPECT_EQ(askedAt, ServerPhases::EnlistWarden);
  EXPECT_EQ(PiecesOf(Attacker()), 1);
  EXPECT_EQ(PiecesOf(Defender()), 3);
}

TEST_F(BattleTest, TheAttackerChoosesAmongSeveralFactionsOnly) {
  Begin({OstrelBryx, SkerraDynasties, Wendrik});
  Deploy(1, 2);
  const auto battle = Make<CombatInfo>();
  battle->attacker = Attacker().accountID;
  battle->nodeToBattleIn = Field().entityID;
  Run(match->SetCombatDetails(battle, false));
  Run(Make<BattleGetDefender>(*match));
  // With a single enemy faction in the clearing the defender is set without a question. The pawn
  // placed below adds a second faction, and from then on the attacker has to choose.
  EXPECT_EQ(question, nullptr);
  EXPECT_EQ(battle->defender, Defender().accountID);

  Place(Wendrik, PieceTypes::Pawn, Field());
  Run(Make<BattleGetDefender>(*match));
  Choose(Seat(2));
  EXPECT_EQ(battle->defender, Seat(2).accountID);
}

TEST_F(BattleTest, UndoInPlaceOfADefenderIsRun) {
  Begin();
  Run(match->CreateNewUndoEntry(Attacker()).add);
  const auto pick = Make<PickDefender>(*match);
  // The undo entity is passed where a piece is expected. The picker runs the undo and leaves the
  // defender unset.
  Run(WithContext(Targeting(pick, *match->playmat->undo), Attacker()));
  EXPECT_EQ(pick->defender, nullptr);
  EXPECT_EQ(GetLatestUndoNode(*match), nullptr);
}

// ---- Traits of automated opponents

TEST_F(BattleTest, ASharpshotHitsFirstAndLowersTheDefendersCap) {
  Begin({Wendbot, SkerraDynasties});
  Attacker().trait = WendbotSharpshot;
  Deploy(0, 2);
  FixDice(3, 3);
  EXPECT_THAT(Attack(), IsSupersetOf({"WendbotMarksmanHit {", "log.trait.marksmen"}));
  // The sharpshot removes one of two defenders before the roll counts. The defender's 3 is then
  // capped at the one who is left.
  EXPECT_EQ(PiecesOf(Defender()), 1);
  EXPECT_EQ(lastRecord.defenderRoll, 1);
}

TEST_F(BattleTest, TheWarTaxIsSummedUpOnce) {
  // The toll is one point for each building, but no more than the defender owns: two buildings
  // cost 2 of 5 points, and 1 if there is just 1. Two buildings still make one log line, hence the
  // division by 2 below.
  for (const auto& [buildings, points, paid] : {std::tuple(0, 5, 0), {2, 5, 2}, {2, 2, 2}, {2, 1, 1}}) {
    Begin({ElectricSkerra, OstrelBryx});
    Attacker().trait = ElectricSkerraPointToll;
    Defender().SetAttribute(KavonAttributes::VictoryPoints, points);
    Deploy(3, 1);
    for (int i = 0; i < buildings; ++i) PlaceBuilding(OstrelBryx, BuildingTypes::Sawmill, Field());
    FixDice(3, 0);
    EXPECT_EQ(std::ranges::count(Attack(), "log.trait.wartax"), buildings / 2);
    EXPECT_EQ(VictoryPoints(Defender()), points - paid);
    if (paid > 0) EXPECT_THAT(LastLogLine(), testing::EndsWith(fmt::format("pays {}.", paid)));
  }
}

// ---- As an action of a turn

TEST_F(BattleTest, TheAbilitySpendsAnActionAndIsResumed) {
  Begin();
  const EntityID id =
      KavonArchetypes::Instance()
          .abilityFactory.CreateEntity(abilities::BattleAbility, *match, &Attacker(), *Attacker().abilities)
          .entityID;
  const auto ability = [&]() -> game::BattleAbility& {
    return dynamic_cast<game::BattleAbility&>(*FindEntity(*match, id));
  };
  const Context context(Attacker());
  EXPECT_FALSE(ability().Cost(context)->CanBePaid(context));
  Deploy(3, 1);
  EXPECT_TRUE(ability().Cost(context)->CanBePaid(context));

  Attacker().SetAttribute(KavonAttributes::RemainingActions, 3);
  Run(PayAndRun(ability(), context, TargetResponseQueue({})));
  // Nothing was chosen, so no battle began and the three actions are untouched.
  EXPECT_EQ(Attacker().GetAttributeValue(KavonAttributes::RemainingActions), 3);

  // The ambush card makes the battle stop for the defender's answer. ChosenAbility then remembers
  // which ability has to be taken up after the reload.
  InHand(Defender(), AmbushFox);
  auto chosen = Make<EntityListTargetResponse>();
  chosen->entityList = {Field().Children().back()->entityID};
  Run(PayAndRun(ability(), context, TargetResponseQueue({chosen})));
  EXPECT_EQ(Attacker().GetAttributeValue(KavonAttributes::ChosenAbility), id);

  Reload();
  Run(AsAction([&] { return ReconnectablePhaseUtils::ReconnectCombat(&Attacker()); }, *match));
  FixDice(3, 0);
  Decline();
  EXPECT_EQ(PiecesOf(Defender()), 0);
  // One action is spent for the whole battle, although it was interrupted and resumed.
  EXPECT_EQ(Attacker().GetAttributeValue(KavonAttributes::RemainingActions), 2);
}

}  // namespace
}  // namespace game
