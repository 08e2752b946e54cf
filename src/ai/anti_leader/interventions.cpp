#include "ai/anti_leader/interventions.h"

#include <algorithm>

#include "ai/profile/ai_profile.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/filters/entity_filters.h"

namespace ai {
namespace {

using enum Factions;

EntityFilter is(BuildingTypes type) {
  return [type](const Entity& piece) { return BuildingType(piece) == type; };
}

bool isWoodOrSawmill(const Entity& piece) {
  return TokenType(piece) == TokenTypes::Wood || BuildingType(piece) == BuildingTypes::Sawmill;
}

int count(const Entity& clearing, const EntityFilter& counts) {
  return static_cast<int>(
      std::ranges::count_if(clearing.Children(), [&](const Entity* piece) { return counts(*piece); }));
}

Reach::Clearings holding(EntityFilter piece) {
  return [piece = std::move(piece)](const Entity& clearing) { return count(clearing, piece) > 0; };
}

bool canStrike(const Reach& reach, const KavonPlayerEntity& target, const Reach::Clearings& among) {
  return reach.CanAttackTarget(target, among) || reach.CanMoveToTarget(target, among);
}

int roundedHits(int attackers, const Entity& clearing, Factions defender) {
  return RoundToInt(ExpectedHits(attackers, WarriorsOfFaction(clearing, defender), defender).attacker);
}

// A battle by the warriors that stand in the clearing or, when there are none, by the largest troop next to it.
struct Assault {
  const Entity& clearing;
  int hits;
  bool needsMove;

  double HalvedWhenMoving(double score) const { return needsMove ? score / 2 : score; }
};

// Returns the best assault on a clearing that holds one of `pieces`; of equally good ones, the first. A clearing that
// no warrior can reach scores 0.
Intervention bestAssault(const Reach& reach, KavonPlayerEntity& target, const std::vector<Entity*>& pieces,
                         const std::function<double(const Assault&)>& score) {
  Intervention best;
  for (const Entity* piece : pieces) {
    const Entity& clearing = *piece->Parent();
    const int present = PlayerWarriors(clearing, reach.source);
    const int attackers = present > 0 ? present : reach.LargestNeighbor(clearing).warriors;
    const double value =
        attackers > 0 ? score({clearing, roundedHits(attackers, clearing, target.faction), present == 0}) : 0;
    if (value > best.value) best = {&target, value, &clearing, reach.CanAttackIn(clearing)};
  }
  return best;
}

Intervention attackOstrelWoodAndProduction(const Reach& reach, KavonPlayerEntity& target) {
  if (!canStrike(reach, target, holding(isWoodOrSawmill))) return {};
  return bestAssault(reach, target, reach.battleTargets, [&](const Assault& assault) {
    const auto exposed = std::ranges::count_if(reach.battleTargets, [&](const Entity* piece) {
      return piece->Parent() == &assault.clearing && isWoodOrSawmill(*piece);
    });
    const int shields = count(assault.clearing, And(SelectFaction(OstrelBryx), std::not_fn(isWoodOrSawmill)));
    return std::clamp<int>(assault.hits - shields, 0, exposed) * (assault.needsMove ? 1.5 : 0.75);
  });
}

Intervention attackFenlowAllianceBases(const Reach& reach, KavonPlayerEntity& target) {
  if (!canStrike(reach, target, holding(is(BuildingTypes::Base)))) return {};
  return bestAssault(reach, target, target.GetActiveBuildings(BuildingTypes::Base), [](const Assault& assault) {
    const int shields =
        count(assault.clearing, And(SelectFaction(FenlowAlliance), std::not_fn(is(BuildingTypes::Base))));
    const int outrage = SympatheticClearing(assault.clearing) ? 2 : 0;
    return assault.HalvedWhenMoving(0.5 * assault.hits + (assault.hits > shields ? 5 : 0)) - outrage;
  });
}

Intervention attackCultGardens(const Reach& reach, KavonPlayerEntity& target) {
  if (!canStrike(reach, target, holding(is(BuildingTypes::Garden)))) return {};
  return bestAssault(reach, target, target.GetActiveBuildings(BuildingTypes::Garden), [](const Assault& assault) {
    const int gardens = count(assault.clearing, is(BuildingTypes::Garden));
    return assault.HalvedWhenMoving(0.5 * assault.hits + 5 * std::min(gardens, assault.hits));
  });
}

// Losing a trade post halves the trader's funds, and with them its dividends.
Intervention attackEbblingTradePosts(const Reach& reach, EbblingCompanyPlayer& target) {
  if (!canStrike(reach, target, TradePostClearing)) return {};
  const int dividends = static_cast<int>(target.funds->Children().size()) / 2;
  const int lostDividends = dividends / 2;
  return bestAssault(reach, target, target.GetActiveTokens(TokenTypes::TradePost), [&](const Assault& assault) {
    return assault.HalvedWhenMoving(0.5 * assault.hits + 5 * lostDividends);
  });
}

// Returns the clearings of the roosts whose loss would soonest make recruiting fail. Each card in the recruit column
// needs a roost of its suit. So this finds the suit with the fewest roosts to spare, and returns the clearings of all
// its roosts. Suits without a card in the column are ignored. If several suits are equal, returns the clearings of all
// of them, grouped by suit.
std::vector<const Entity*> vulnerableRecruitRoosts(SkerraDynastiesPlayer& player) {
  OrderedMap<Suits, std::vector<const Entity*>> bySuit;
  for (const Entity* roost : player.GetActiveBuildings(BuildingTypes::Roost)) {
    bySuit[Suit(*roost->Parent())].push_back(roost->Parent());
  }
  std::vector<const Entity*> vulnerable;
  int fewestToSpare = 0;
  for (const auto& [suit, clearings] : bySuit) {
    const int needed = count(*player.recruitDecree, [&](const Entity& card) { return Suit(card) == suit; });
    const int toSpare = static_cast<int>(clearings.size()) - needed;
    if (needed == 0 || (!vulnerable.empty() && toSpare > fewestToSpare)) continue;
    if (toSpare < fewestToSpare) vulnerable.clear();
    fewestToSpare = toSpare;
    vulnerable.insert(vulnerable.end(), clearings.begin(), clearings.end());
  }
  return vulnerable;
}

// Returns an attack that could cause turmoil, which costs all of the decree but the viziers, and a point for each bird
// card in it.
Intervention attackSkerraRecruitRoostsToCauseTurmoil(const Reach& reach, SkerraDynastiesPlayer& target) {
  const std::vector<const Entity*> roosts = vulnerableRecruitRoosts(target);
  const auto isVulnerable = [&](const Entity& clearing) { return std::ranges::count(roosts, &clearing) > 0; };
  const bool fights = reach.CanAttackTarget(target, isVulnerable);
  if (!fights && !reach.CanMoveToTarget(target, isVulnerable)) return {};

  Decimal bestChance;
  for (const Entity* clearing : roosts) {
    const int guards = WarriorsOfFaction(*clearing, SkerraDynasties);
    const Decimal hits = ExpectedHits(PlayerWarriors(*clearing, reach.source), guards, SkerraDynasties).attacker;
    bestChance = std::clamp<Decimal>(hits - guards, bestChance, 1);
  }
  const std::vector<Entity*> decree = target.DecreeCards();
  const auto birds = std::ranges::count_if(decree, [](const Entity* card) { return Suit(*card) == Suits::Bird; });
  return {&target, static_cast<double>(bestChance) * (std::ssize(decree) - 2.0 / 3 + 2 + birds), roosts.front(),
          fights};
}

// The value of the attack depends on the items that it would damage. Items of a type only add to the value if the
// wanderer would lose all of its items of this type. The wanderer gives up the types first that it needs least.
Intervention attackToDamageWendrikItems(const Reach& reach, WendrikPlayer& target) {
  const bool fights = reach.CanAttackTarget(target, True);
  if (!fights && !reach.CanMoveToTarget(target, True)) return {};
  const Entity& clearing = *target.Wendrik()->Parent();
  const int attackers = fights ? PlayerWarriors(clearing, reach.source) : reach.LargestNeighbor(clearing).warriors;

  OrderedMap<ItemTypes, int> undamaged;
  for (const Entity* item : target.AllItems()) {
    if (!IsDamaged(*item)) ++undamaged[ItemType(*item)];
  }
  std::vector<std::pair<ItemTypes, int>> types(undamaged.begin(), undamaged.end());
  std::ranges::stable_sort(types, {},
                           [&](const auto& type) { return AIProfile::Of(target).ScoreToDisableItem(type.first); });

  int hits = roundedHits(attackers, clearing, target.faction);
  double value = 0;
  for (const auto& [type, items] : types) {
    hits -= items;
    if (hits >= 0) value += 1.5 * items;
  }
  return {&target, fights ? value : value / 2, &clearing, fights};
}

Intervention against(const Reach& reach, KavonPlayerEntity& target) {
  switch (target.faction) {
    case OstrelBryx:
      return attackOstrelWoodAndProduction(reach, target);
    case SkerraDynasties:
      return attackSkerraRecruitRoostsToCauseTurmoil(reach, dynamic_cast<SkerraDynastiesPlayer&>(target));
    case FenlowAlliance:
      return attackFenlowAllianceBases(reach, target);
    case Wendrik:
    case SecondWendrik:
      return attackToDamageWendrikItems(reach, dynamic_cast<WendrikPlayer&>(target));
    case VessaCult:
      return attackCultGardens(reach, target);
    case EbblingCompany:
      return attackEbblingTradePosts(reach, dynamic_cast<EbblingCompanyPlayer&>(target));
    default:
      return {};
  }
}

}  // namespace

std::optional<Intervention> FindIntervention(const Reach& reach, KavonPlayerEntity& target) {
  const Intervention best = against(reach, target);
  return best.value > 0 ? std::optional(best) : std::nullopt;
}

}  // namespace ai
