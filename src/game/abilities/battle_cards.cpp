#include <algorithm>

#include "game/abilities/card_ability.h"
#include "game/abilities/costs.h"
#include "game/battle/battle_phases.h"
#include "game/battle/battle_sides.h"
#include "game/board/piece_counts.h"
#include "game/cards/draw.h"
#include "game/cards/exhaust.h"
#include "game/entities/ai_judgement.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"

// The cards that change the hits of a battle, after the dice and before the damage.
namespace game {
namespace {

using enum CardTrait;

// The ranks that computer players give to cards that are worth playing. Any other card gets 0, and isn't played.
constexpr int wardRank = 50;
constexpr int extraHitRank = 45;

// Cancels the hits that the enemy has rolled, and is discarded.
class HitguardAbility : public CardAbility {
 public:
  explicit HitguardAbility(KavonMatch& match)
      : CardAbility(match, abilities::HitguardAbility, "HitguardAbility",
                    {.traits = {AttackInterrupt, DefenderInterrupt}}) {}
  using CardAbility::CardAbility;

  CostPtr Cost(const Context&) override {
    const auto battle = match.GetCombatDetails();
    if (!battle) return BoolCost(true, match);
    return BoolCost(ownerAttacks() ? battle->defenderRoll > 0 : battle->attackerRoll > 0 && battle->defenselessHit == 0,
                    match);
  }

  Steps<ActionPtr> Action(Context) override {
    const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
    const bool attacks = ownerAttacks();
    const KavonPlayerEntity& owner = attacks ? attacker : defender;
    int& enemyRoll = attacks ? battle->defenderRoll : battle->attackerRoll;
    (attacks ? battle->attackerDamageMods : battle->defenderDamageMods).push_back({"Hitguard", -enemyRoll, true});
    enemyRoll = 0;

    co_yield AddGameLog(KavonGameLog("Log.Hitguard").WithFaction(owner).WithCard(Carrier().entityID), match);
    co_yield WriteBattle(match);
    co_yield PresentEntity(Carrier(), SequenceNames::PlayBattleInterrupt, &owner);
    co_yield Make<Discard>(Carrier());
  }

  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override {
    const auto battle = match.GetCombatDetails();
    const int hits = ownerAttacks() ? battle->DefendersHits() : battle->AttackersHits();
    const bool savesTwo = hits >= 2 && PlayerPieces(battle->GetBattleNode(match), context.player) >= 2;
    return Make<AIChoiceSelectionWithTargets>(this, context, savesTwo ? wardRank : 0);
  }

 private:
  bool ownerAttacks() const { return Carrier().Parent()->owningPlayer == match.GetCombatDetails()->GetAttacker(match); }
};

// Gives the attacker one more hit, once in each battle. The defender scores a point for it.
class HardstrikeAbility : public ExhaustingCardAbility {
 public:
  explicit HardstrikeAbility(KavonMatch& match)
      : ExhaustingCardAbility(match, abilities::HardstrikeAbility, "HardstrikeAbility", {.traits = {AttackInterrupt}}) {
  }
  using ExhaustingCardAbility::ExhaustingCardAbility;

  Steps<ActionPtr> Action(Context) override {
    const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
    ++battle->attackerExtraHits;
    battle->attackerDamageMods.push_back({"Hardstrike", 1});
    co_yield WriteBattle(match);
    co_yield PresentEntity(Carrier(), SequenceNames::PlayBattleInterrupt);
    co_yield Score(defender, 1);
    co_yield ExhaustCard();
    co_yield PlayBattleFXAt("HardstrikeDamage", defender, 1);
    const char* key = PointsToScore(defender, 1) > 0 ? "Log.Hardstrike" : "Log.Hardstrike.NoPoints";
    co_yield AddGameLog(KavonGameLog(key).WithFaction(attacker).WithCard(Carrier().entityID), match);
  }

  // The last save of a battle is made just before the event that refreshes the card. A match that is resumed from this
  // save never gets the event, so the card is refreshed at once.
  std::vector<ActionPtr> RestoreState() override {
    if (AwaitsRefresh() && CurrentBattlePhase(match) == ServerPhases::None) return {Make<Unexhaust>(Carrier())};
    return ExhaustingCardAbility::RestoreState();
  }

  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override {
    const bool isWorthAPoint = hitScores() || hitWinsRule(context.player);
    return Make<AIChoiceSelectionWithTargets>(this, context, isWorthAPoint ? extraHitRank : 0);
  }

 private:
  std::string RefreshEvent() const override { return "PostBattle"; }

  // Returns whether the card's hit removes a building or token, because the other hits already remove all warriors.
  bool hitScores() const {
    const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
    return battle->AttackersHits() >= EnemyWarriors(clearing, defender.faction) &&
           battle->AttackersHits() < EnemyPieces(clearing, defender.faction);
  }

  // Returns whether the player would rule the clearing with the card's hit, but not without it. The player must
  // outnumber everybody else there. For the decree faction, a tie is enough.
  bool hitWinsRule(const KavonPlayerEntity& player) const {
    const BattleSides sides = BattleSides::Of(match);
    const int margin = player.faction == Factions::SkerraDynasties ? 0 : 1;
    const int outnumbered = PlayerPieces(sides.clearing, player) - sides.battle->DefendersHits() - margin;
    const int defendersLeft = EnemyPieces(sides.clearing, sides.defender.faction) - sides.battle->AttackersHits();
    return outnumbered == defendersLeft - 1 && std::ranges::all_of(match.players, [&](const KavonPlayerEntity* other) {
             return other == &player || other == &sides.defender ||
                    outnumbered >= EnemyPieces(sides.clearing, other->faction);
           });
  }
};

// Lets the defender deal one more hit. The card is discarded for it.
class BackblowAbility : public CardAbility {
 public:
  explicit BackblowAbility(KavonMatch& match)
      : CardAbility(match, abilities::BackblowAbility, "BackblowAbility", {.traits = {DefenderInterrupt}}) {}
  using CardAbility::CardAbility;

  CostPtr Cost(const Context&) override { return DiscardCost(Carrier()); }

  Steps<ActionPtr> Action(Context) override {
    const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
    ++battle->defenderExtraHits;
    battle->defenderDamageMods.push_back({"Backblow", 1});
    co_yield WriteBattle(match);
    co_yield PresentEntity(Carrier(), SequenceNames::PlayBattleInterrupt, &defender);
    co_yield PlayBattleFXAt("BackblowDamage", attacker, 1);
    co_yield AddGameLog(KavonGameLog("Log.Backblow").WithFaction(defender), match);
  }

  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override {
    const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
    const int scoringPieces = EnemyTokens(clearing, attacker.faction);
    const int hitsPastWarriors = std::min(battle->DefendersHits(), PlayerWarriors(clearing, context.player)) -
                                 EnemyWarriors(clearing, attacker.faction);
    const bool scores = hitsPastWarriors >= 1 && scoringPieces >= hitsPastWarriors;
    const bool holds = PlayerPieces(clearing, context.player) - battle->AttackersHits() > scoringPieces;
    return Make<AIChoiceSelectionWithTargets>(this, context, scores || holds ? extraHitRank : 0);
  }
};

}  // namespace

void RegisterBattleCards() {
  RegisterAbility<HitguardAbility>(abilities::HitguardAbility);
  RegisterAbility<HardstrikeAbility>(abilities::HardstrikeAbility);
  RegisterAbility<BackblowAbility>(abilities::BackblowAbility);
}

}  // namespace game
