#include "ai/ostrel/march_search.h"

#include <algorithm>
#include <span>
#include <tuple>

#include "ai/ostrel/survey.h"
#include "foundation/util/sequences.h"
#include "game/board/kavon_board.h"

namespace ai::ostrel {
namespace {

// The score of a march falls by this much for each warrior that an origin then lacks for its protection. It rises by as
// much for each warrior that the origin still has to spare.
constexpr int penaltyPerWarrior = 5;

int penalty(Site& origin, int leaving) {
  return (origin.WarriorsNeededToProtect() - (origin.warriors - leaving)) * penaltyPerWarrior;
}

MarchOrders orders(const Site& origin, const Site& destination, int arrived) {
  return {&origin.node, &destination.node, destination.warriors + arrived};
}

// Tries marches to one target, and keeps the best. Each march brings exactly as many warriors as the target is
// missing. More would only lower the score: penalty() grows with each warrior that leaves, but the value of the march
// doesn't depend on how many arrive.
class Search {
 public:
  Search(Site& target, int requiredWarriors, const StayRule& stay)
      : target(target), missing(std::max(1, requiredWarriors - target.warriors)), stay(stay) {}

  std::optional<March> Run() {
    for (Site* origin : adjacent) tryOneMove(*origin);
    if (best) return best;

    for (Site* origin : secondRing()) tryRelay(*origin);
    for (std::size_t first = 0; first < adjacent.size(); ++first) {
      tryTwoOrigins(*adjacent[first], std::span(adjacent).subspan(first + 1));
    }
    return best;
  }

 private:
  int spare(Site& site) const { return site.warriors - stay(site); }

  std::vector<Site*> secondRing() const {
    std::vector<Site*> ring;
    for (Site* site : adjacent) std::ranges::copy(site->MovableNeighbors(), std::back_inserter(ring));
    std::erase(ring, &target);
    return DistinctBy(ring, std::identity());
  }

  void tryOneMove(Site& origin) {
    const int movable = spare(origin);
    if (movable < missing) return;
    consider({orders(origin, target, missing)}, missing,
             origin.ValueOfMove(target, movable) - penalty(origin, missing));
  }

  // Moves to a neighbor of the target, and then on to the target, together with warriors who already stood at the
  // neighbor.
  void tryRelay(Site& origin) {
    const auto via = std::ranges::find_first_of(origin.MovableNeighbors(), adjacent);
    if (via == origin.MovableNeighbors().end()) return;
    Site& stop = **via;
    for (int brought = 1; brought <= spare(origin); ++brought) {
      const int movable = spare(stop) + brought;
      if (movable < missing) continue;
      const int shortfall = penalty(origin, brought) + penalty(stop, missing - brought);
      consider({orders(origin, stop, brought), orders(stop, target, missing)}, brought + missing,
               stop.ValueOfMove(target, movable) - shortfall);
      if (shortfall < 0) return;
    }
  }

  void tryTwoOrigins(Site& origin, std::span<Site* const> others) {
    const int movable = spare(origin);
    for (int moved = 1; moved <= movable && moved < missing; ++moved) {
      const int rest = missing - moved;
      for (Site* other : others) {
        if (spare(*other) < rest) continue;
        const float value = origin.ValueOfMove(target, movable) + other->ValueOfMove(target, spare(*other));
        consider({orders(origin, target, moved), orders(*other, target, missing)}, missing,
                 value - (penalty(origin, moved) + penalty(*other, rest)));
      }
    }
  }

  // Keeps a march with a positive score if it moves fewer warriors than the best one, or as many with a higher score.
  void consider(const March& march, int warriorsMoved, float score) {
    const std::tuple cost(warriorsMoved, -score);
    if (score <= 0 || (best && cost >= bestCost)) return;
    best = march;
    bestCost = cost;
  }

  Site& target;
  const std::vector<Site*>& adjacent = target.MovableNeighbors();
  const int missing;
  const StayRule& stay;
  std::optional<March> best;
  std::tuple<int, float> bestCost;
};

// Returns whether both moves of a march may start in the same clearing.
bool isValidRepeatedMarchOrigin(Survey& survey, const MarchOrders& first, const MarchOrders& second) {
  const auto moved = [&](const MarchOrders& march) { return march.finalAmount - survey[*march.destination].warriors; };
  if (moved(first) + moved(second) > survey[*first.origin].WarriorsNeededToProtect()) return false;
  const Factions faction = Factions::OstrelBryx;
  return survey[*first.destination].IsRuled() ||
         first.origin->GetRulingFaction(true, {{faction, -moved(first)}}) == faction;
}

bool canFollow(Survey& survey, const MarchOrders& first, const MarchOrders& second) {
  return first.destination != second.destination &&
         (first.origin != second.origin || isValidRepeatedMarchOrigin(survey, first, second));
}

}  // namespace

std::optional<March> PlanBestCombatMarchTo(Site& target, int requiredWarriors, const StayRule& stay) {
  return requiredWarriors < 1 ? std::nullopt : Search(target, requiredWarriors, stay).Run();
}

std::optional<MarchAndAttackPlan> PlanMarchAndAttackForTargetClearings(Survey& survey,
                                                                       const std::vector<TargetClearing>& targets,
                                                                       const StayRule& stay) {
  const StayRule protection = &Site::WarriorsNeededToProtect;
  std::optional<MarchAndAttackPlan> plan;
  for (const TargetClearing& target : targets) {
    const int required = target.site->warriors + target.warriorsNeeded;
    const std::optional<March> march = PlanBestCombatMarchTo(*target.site, required, plan ? protection : stay);
    if (!march) continue;
    if (plan && !march->second.IsDefined() && canFollow(survey, plan->firstMarch, march->first)) {
      plan->secondMarch = march->first;
      if (!plan->attack) plan->attack = target.attack;
    } else {
      plan = {.firstMarch = march->first, .secondMarch = march->second, .attack = target.attack};
    }
    if (plan->secondMarch.IsDefined()) break;
  }
  return plan;
}

}  // namespace ai::ostrel
