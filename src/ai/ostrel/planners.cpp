/*
 * Decides where warriors march, and whether they attack there, for three purposes: to guard
 * threatened clearings, to win clearings where the player can build, and to destroy enemy assets.
 * Each planner walks the survey's sites, turns the suitable ones into targets and sorts them. That
 * order matters, because the march search tries targets from the front. The search yields at most
 * one plan, which then gets the label, turn and score that it lacks. In the end the plans compete
 * by score, and the best two are combined.
 */
#include "ai/ostrel/planners.h"

#include <algorithm>
#include <cmath>

#include "ai/ostrel/march_search.h"
#include "ai/ostrel/survey.h"
#include "ai/profile/ai_profile.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/partners.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"

namespace ai::ostrel {
namespace {

using Targets = std::vector<TargetClearing>;

// The highest number on a battle die. A player can't deal more hits than it has warriors, so with this many warriors it
// can use every roll in full.
constexpr int fullStrength = 3;

// Returns how many warriors stay when the need elsewhere is great.
int skeletonGuard(Site& site) { return std::max(site.WarriorsNeededToProtect() - 2, 0); }

void sortByScore(Targets& targets) { std::ranges::stable_sort(targets, std::greater(), &TargetClearing::score); }

std::optional<MarchAndAttackPlan> planFor(Survey& survey, const Targets& targets, const StayRule& stay,
                                          std::string_view label, Decimal score) {
  std::optional<MarchAndAttackPlan> plan = PlanMarchAndAttackForTargetClearings(survey, targets, stay);
  if (!plan) return plan;
  plan->label = label;
  // The profile's CurrentMarchPlan() reports a plan only while this still equals the playmat's
  // turn.
  plan->turn = survey.profile.kavonPlaymat.OnTurn();
  plan->score = score;
  return plan;
}

// ---- Expansion

// Returns how many battles at full strength it takes until the defender has at most `assetsLeft` assets.
int predictNumberOfBattles(int ownAssets, Factions defender, double warriors, double assets, int assetsLeft) {
  // The running totals keep their fractions between battles. Only the input of the next prediction
  // is rounded up, so half a warrior still defends as one, and a total below zero counts as none.
  const auto whole = [](double pieces) { return std::max(0, static_cast<int>(std::ceil(pieces))); };
  int battles = 0;
  for (; assets > assetsLeft; ++battles) {
    const auto battle =
        BattlePredictions::PredictBattle(fullStrength, ownAssets, 0, defender, whole(warriors), whole(assets));
    warriors -= static_cast<double>(battle.expectedHits);
    assets -= static_cast<double>(battle.expectedRemovedEnemyTokens);
  }
  return battles;
}

void addExpansionTargets(Survey& survey, Site& site, Targets& targets) {
  KavonBoardNode& node = site.node;
  Factions ruler = node.GetRulingFaction();
  if (ruler == Factions::Invalid) ruler = HighestEnemyWarrior(node, survey.player).faction;
  int rulersBuildings = 0;
  bool hasGarden = false;
  for (const Entity* piece : node.Children()) {
    const BuildingTypes building = BuildingType(*piece);
    rulersBuildings += building != BuildingTypes::None && Faction(*piece) == ruler;
    hasGarden |= building == BuildingTypes::Garden && ruler == Factions::VessaCult;
  }
  const int warriors = EnemyWarriors(node, ruler);
  const int assets = EnemyTokens(node, ruler);
  const int ownAssets = PlayerTokens(node, survey.player);
  const int strength = warriors + assets - ownAssets;
  const int freeSlots = site.FreeSlots();
  // For example, one free slot, strength 2 and one building of the ruler give 20 - 2 + 5 = 23. If
  // the player has no build spots left, that building counts 25 instead, which gives 43.
  const Decimal score =
      20 * std::max(0, freeSlots) - strength + rulersBuildings * (survey.AvailableBuildSpots() == 0 ? 25 : 5);
  if (freeSlots != 0 && !hasGarden) {
    // Ruling takes one more than the opponent's strength. For example, 2 warriors and 1 asset
    // against 1 own asset make strength 2, so 3 warriors must be there. If 1 already is, 2 more
    // have to come.
    targets.push_back({&site, strength + 1 - site.warriors, std::nullopt, score});
    return;
  }
  // Taking a free slot needs no battle, so sparing a faction only rules out the targets below,
  // which all attack.
  if (Spares(survey.player, ruler)) return;

  // Before the player can build here, one building has to be destroyed, or all gardens if there are any, because the
  // cult rules wherever it has one. Marches with too few warriors for that are added as well, but with a lower score.
  const int assetsLeft = hasGarden ? 0 : node.BuildableSpots() - 1;
  const int enough = predictNumberOfBattles(ownAssets, ruler, warriors, assets, assetsLeft) + 2;
  // If 4 attackers are enough, the targets with 4, 3, 2 and 1 attackers lose about 0, 1, 4.3 and
  // 10 points.
  for (int attackers = 1; attackers <= enough; ++attackers) {
    targets.push_back(
        {&site, attackers, AttackOrders{&node, ruler}, score - Decimal(std::pow(enough - attackers, 2.1))});
  }
}

// ---- Removal

Decimal removalValue(const Entity& asset) {
  const TokenTypes token = TokenType(asset);
  const BuildingTypes building = BuildingType(asset);
  if (token == TokenTypes::TradePost) return Decimal(0.5);
  if (token == TokenTypes::Sympathy) return 1;
  return building == BuildingTypes::Garden || building == BuildingTypes::Base ? 4 : 2;
}

TargetClearing removalTarget(Survey& survey, Site& site, Factions enemy, int assets) {
  constexpr int costOfTheActions = 10;
  Decimal value;
  for (const Entity* piece : site.node.Children()) {
    if (Faction(*piece) == enemy && PieceType(*piece) != PieceTypes::Warrior) value += removalValue(*piece);
  }
  const int defenders = EnemyWarriors(site.node, enemy);
  // Warriors already there reduce the number, but at least one must come, or there would be no
  // march. Against defenders, 1 own warrior leaves 3 - 1 = 2 to bring, and 3 own warriors still
  // leave 1.
  const int attackers = std::max((defenders > 0 ? fullStrength : 2) - site.warriors, 1);
  const auto battle =
      BattlePredictions::PredictBattle(attackers, PlayerTokens(site.node, survey.player), 0, enemy, defenders, assets);
  // Uses the average value per asset: a garden and a trade post are worth 4.5 together, so 2.25
  // each. The division needs `assets` to be above 0, which the caller ensures.
  const Decimal score =
      value / assets * survey.profile.Constants().EnemyTokenScalar * battle.expectedRemovedEnemyTokens +
      battle.expectedHits - battle.expectedDamages - costOfTheActions;
  return {&site, attackers, AttackOrders{&site.node, enemy}, score};
}

}  // namespace

std::optional<MarchAndAttackPlan> PlanMarchAndAttackForProtection(Survey& survey) {
  Targets targets;
  for (Site& site : survey.sites) {
    if (const std::optional<Decimal> threat = site.Vulnerability()) {
      targets.push_back({&site, site.WarriorsNeededToProtect() - site.warriors, std::nullopt, *threat});
    }
  }
  sortByScore(targets);
  const auto stay = [](Site& site) {
    constexpr Decimal hopeless = 20;
    // A site without a threat compares as less than any number, so it keeps its full guard. At a
    // threat of 25, a site that needs 4 warriors keeps only 2, which frees the others to march.
    return site.Vulnerability() > hopeless ? skeletonGuard(site) : site.WarriorsNeededToProtect();
  };
  // The threats of the single targets only set their order. The plan itself competes with this
  // score.
  return planFor(survey, targets, stay, "Protection", survey.VulnerableClearingScore());
}

std::optional<MarchAndAttackPlan> PlanMarchAndAttackForExpansion(Survey& survey, Decimal expansionPressure) {
  Targets targets;
  for (Site& site : survey.sites) {
    if (site.node.BuildableSpots() < 1 || site.IsRuled() || !site.node.CanMoveInto()) continue;
    const auto supplies = [&](Site& from) { return from.IsSupply() && from.RuledPathExists(site); };
    if (std::ranges::any_of(survey.sites, supplies)) addExpansionTargets(survey, site, targets);
  }
  // The cheapest targets come first, and the score only breaks ties: 1 warrior at score 5 goes
  // before 2 warriors at score 40. The score is negated because pairs sort in ascending order.
  std::ranges::stable_sort(
      targets, {}, [](const TargetClearing& target) { return std::pair(target.warriorsNeeded, -target.score); });
  // The explicit StayRule gives both branches a common type, which a member pointer and a function
  // pointer lack.
  const StayRule stay = survey.AvailableBuildSpots() > 0 ? StayRule(&Site::WarriorsNeededToProtect) : skeletonGuard;
  return planFor(survey, targets, stay, "Expansion", expansionPressure);
}

std::optional<MarchAndAttackPlan> PlanMarchAndAttackForRemoval(Survey& survey) {
  Targets targets;
  for (Site& site : survey.sites) {
    for (const Factions enemy : site.FactionsPresent()) {
      const bool isSpared = enemy == survey.player.faction || Spares(survey.player, enemy);
      const int assets = isSpared ? 0 : EnemyTokens(site.node, enemy);
      // Own and spared pieces were counted as 0 assets above, so this check drops them, too.
      if (assets == 0 || !site.node.IsClearing() || !site.node.CanMoveInto()) continue;
      if (std::ranges::none_of(site.Neighbors(), &Site::IsRuled)) continue;
      targets.push_back(removalTarget(survey, site, enemy, assets));
    }
  }
  sortByScore(targets);
  auto plan = planFor(survey, targets, &Site::WarriorsNeededToProtect, "Removal", 0);
  // Replaces the provisional 0 with the score of the target that the plan attacks. This relies on
  // the plan carrying the attack of one of these targets unchanged, since the result of the search
  // is dereferenced without a check.
  if (plan) plan->score = std::ranges::find(targets, plan->attack, &TargetClearing::attack)->score;
  return plan;
}

std::optional<MarchAndAttackPlan> PlanMarchAndAttack(Survey& survey, Decimal expansionPressure) {
  std::vector<MarchAndAttackPlan> plans;
  for (const auto& plan :
       {PlanMarchAndAttackForProtection(survey), PlanMarchAndAttackForExpansion(survey, expansionPressure),
        PlanMarchAndAttackForRemoval(survey)}) {
    if (plan) plans.push_back(*plan);
  }
  if (plans.empty()) return std::nullopt;
  // With equal scores, protection goes before expansion, and expansion before removal. A third
  // plan is dropped.
  std::ranges::stable_sort(plans, std::greater(), &MarchAndAttackPlan::score);
  return plans.size() == 1 ? plans[0] : plans[0].CombinePlans(plans[1]);
}

}  // namespace ai::ostrel
