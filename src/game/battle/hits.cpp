#include "game/battle/hits.h"

#include <algorithm>
#include <span>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "game/attributes.h"
#include "game/battle/battle_phases.h"
#include "game/battle/battle_sides.h"
#include "game/content/archetype_ids.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"

namespace game {
namespace {

constexpr int noOverride = -1;

// A reason why a side deals extra hits. GetExtraHits() identifies it by `fxName`, the name of its effect.
struct ExtraHitReason {
  const char* fxName;
  const char* flavor;
  const char* logKey;
  bool logNamesFaction;
};
constexpr ExtraHitReason attackersReasons[] = {
    {FXNames::VanguardDamage, "Vanguard", "Log.Vanguard.Hit", true},
    {FXNames::ElectricSkerraDamage, "ElectricSkerra", "log.battle.extrahit", false},
};
constexpr ExtraHitReason defendersReasons[] = {
    {FXNames::AutoAmbushDamage, "AutoAmbush", "log.automated.ambush", false},
};

Steps<ActionPtr> tellExtraHits(ExtraHits extra, std::span<const ExtraHitReason> reasons, KavonPlayerEntity* dealer,
                               KavonPlayerEntity* victim, std::vector<DamageModification>* mods) {
  if (extra.hits <= 0) co_return;
  co_yield PlayBattleFXAt(extra.fxName, *victim, extra.hits);
  const auto reason = std::ranges::find(reasons, extra.fxName, &ExtraHitReason::fxName);
  if (reason == reasons.end()) co_return;
  mods->push_back({reason->flavor, 1});
  KavonGameLog line(reason->logKey);
  if (reason->logNamesFaction) line.WithFaction(*dealer);
  co_yield AddGameLog(std::move(line), dealer->match);
}

// Replaces what a player has rolled, if a lesson has fixed the player's next roll.
Steps<ActionPtr> overrideRoll(KavonPlayerEntity* player, int* die, int* roll) {
  const int fixed = player->GetAttributeValue(KavonAttributes::OverrideRollAmount, noOverride);
  if (fixed == noOverride) co_return;
  *die = *roll = fixed;
  co_yield ChangeAttribute(*player, KavonAttributes::OverrideRollAmount, noOverride);
}

bool defendsWithHigherDie(KavonPlayerEntity& defender) {
  return defender.faction == Factions::FenlowAlliance ||
         (defender.faction == Factions::AutomatedAlliance &&
          defender.HasTickwellTrait(archetypes::AutomatedAllianceHighGround));
}

}  // namespace

ActionPtr SetPreRollInfo(KavonMatch& match) {
  const auto steps = [&match]() -> Steps<ActionPtr> {
    const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
    battle->minAttackerHits = battle->minDefenderHits = 0;
    battle->maxAttackerHits = std::min(MaxRoll, attacker.BattleWarriorCount(clearing, defender.faction));
    battle->maxDefenderHits = std::min(MaxRoll, defender.BattleWarriorCount(clearing, attacker.faction));
    battle->hasDieAdvantage = defendsWithHigherDie(defender) ? defender.accountID : attacker.accountID;
    co_yield WriteBattle(match);
  };
  return AsAction(steps, match);
}

// ---- The dice

Steps<ActionPtr> DiceRoll::execute() {
  co_yield Each(throwDice());

  const auto battle = match.GetCombatDetails();
  wasAttackerCappedRoll = battle->maxAttackerHits < battle->attackerRoll;
  wasDefenderCappedRoll = battle->maxDefenderHits < battle->defenderRoll;
  battle->attackerRoll = std::min(battle->attackerRoll, battle->maxAttackerHits);
  battle->defenderRoll = std::min(battle->defenderRoll, battle->maxDefenderHits);

  co_yield Each(countHits());
  // Without this, a match that is interrupted now would roll the dice and count the hits again when it is resumed.
  battle->serverPhase = ServerPhases::AttackerInterrupts;
  co_yield WriteBattle(match);
}

Steps<ActionPtr> DiceRoll::throwDice() {
  const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
  const int first = battle->roll1 = match.random.Next(MaxRoll + 1);
  const int second = battle->roll2 = match.random.Next(MaxRoll + 1);
  const auto [low, high] = std::minmax(first, second);
  const bool defenderTakesHigh = battle->hasDieAdvantage == defender.accountID;
  battle->attackerRoll = defenderTakesHigh ? low : high;
  battle->defenderRoll = defenderTakesHigh ? high : low;

  co_yield Each(overrideRoll(&attacker, &battle->roll1, &battle->attackerRoll));
  co_yield Each(overrideRoll(&defender, &battle->roll2, &battle->defenderRoll));
  swappingDiceFavoringAttacker = (defenderTakesHigh ? second < first : first < second) && battle->attackerRoll == high;

  KavonGameLog line("Log.Roll");
  line.WithFaction(attacker).WithFaction2(defender).WithAmt(battle->attackerRoll).WithAmt2(battle->defenderRoll);
  co_yield AddGameLog(std::move(line), match);
}

// Counts the hits of both sides. For each kind of hit, such as those of the dice, an effect is shown at the side that
// is hit. The hits are also added to the list of damage modifications of the side that deals them, except for the extra
// hit of the automated wanderer.
Steps<ActionPtr> DiceRoll::countHits() {
  const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
  const int defenders = defender.BattleWarriorCount(clearing, attacker.faction);
  const ExtraHits attackersExtra = attacker.GetExtraHits(true, attacker.BattleWarriorCount(clearing, defender.faction));
  const ExtraHits defendersExtra = defender.GetExtraHits(false, defenders);
  battle->defenselessHit = defenders == 0 ? 1 : 0;
  battle->attackerExtraHits += attackersExtra.hits;
  battle->defenderExtraHits += defendersExtra.hits;

  battle->attackerDamageMods.push_back({"CappedDamageRoll", battle->attackerRoll});
  battle->defenderDamageMods.push_back({"CappedDamageRoll", battle->defenderRoll});
  co_yield PlayBattleFXAt(FXNames::DiceDamage, defender, battle->attackerRoll);
  co_yield PlayBattleFXAt(FXNames::DiceDamage, attacker, battle->defenderRoll);

  if (battle->defenselessHit > 0) {
    co_yield PlayBattleFXAt(FXNames::DefenselessDamage, defender, 1);
    battle->attackerDamageMods.push_back({"Defenseless", 1});
    co_yield AddGameLog(KavonGameLog("Log.Defenseless.Hit").WithFaction(attacker), match);
  }
  co_yield Each(tellExtraHits(attackersExtra, attackersReasons, &attacker, &defender, &battle->attackerDamageMods));
  co_yield Each(tellExtraHits(defendersExtra, defendersReasons, &defender, &attacker, &battle->defenderDamageMods));
}

// ---- The damage

Steps<ActionPtr> PerformBattle::execute() {
  const auto battle = match.GetCombatDetails();
  // Both sides strike at the same time, so the losses of the attacker don't reduce the hits that it deals.
  const int attackersHits = battle->AttackersHits();
  const int defendersHits = battle->DefendersHits();

  if (battle->serverPhase == ServerPhases::AttackerDamage) {
    co_yield Each(RunAttackDamage(defendersHits));
    co_yield SetBattlePhase(match, {.server = ServerPhases::DefenderDamage});
  }
  if (battle->serverPhase == ServerPhases::DefenderDamage) {
    co_yield Each(RunDefenderDamage(attackersHits));
  }
}

Steps<ActionPtr> PerformBattle::RunAttackDamage(int hits) {
  const BattleSides sides = BattleSides::Of(match);
  return sides.attacker.GetDamageActions(hits, &sides.defender, &sides.clearing);
}

Steps<ActionPtr> PerformBattle::RunDefenderDamage(int hits) {
  const BattleSides sides = BattleSides::Of(match);
  return sides.defender.GetDamageActions(hits, &sides.attacker, &sides.clearing);
}

}  // namespace game
