#include "game/setup/random_faction_solver.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "foundation/util/shuffle.h"
#include "game/setup/faction_utils.h"

namespace game::RandomFactionSolver {
namespace {

struct OpenSeat {
  std::size_t index;  // in Request::allowedRandomFactions
  std::vector<Factions> allowed;
};

// The result of a search for factions. `seats` has the seats in reverse order, each with its faction. If the search
// failed, these are all Factions::Invalid, and the seats after the one where it ended are missing.
struct Attempt {
  bool succeeded;
  int missingReach;
  std::vector<std::pair<std::size_t, Factions>> seats;
};

class Search {
 public:
  Search(SeededRandom& random, bool reachCounts) : random(random), reachCounts(reachCounts) {}

  // Returns the first deal of factions with enough reach (see ReachForFaction()); if there is none, the attempt that
  // came closest.
  Attempt Run(std::vector<OpenSeat> seats, int reachToAchieve, bool wendrikInGame) {
    if (seats.empty()) return {!reachCounts || reachToAchieve <= 0, reachToAchieve, {}};

    OpenSeat seat = std::move(seats.front());
    seats.erase(seats.begin());
    if (!wendrikInGame) std::erase(seat.allowed, Factions::SecondWendrik);
    Shuffle(seat.allowed, 0, random.Next());

    Attempt best{false, reachToAchieve, {}};
    for (Factions faction : seat.allowed) {
      std::vector<OpenSeat> others = seats;
      for (OpenSeat& other : others) std::erase(other.allowed, faction);
      const int reach = FactionUtils::ReachForFaction(faction).value_or(0);
      Attempt attempt = Run(std::move(others), reachToAchieve - reach, wendrikInGame || faction == Factions::Wendrik);
      if (attempt.succeeded) {
        attempt.seats.emplace_back(seat.index, faction);
        return attempt;
      }
      if (attempt.missingReach < best.missingReach) best = std::move(attempt);
    }
    best.seats.emplace_back(seat.index, Factions::Invalid);
    return best;
  }

 private:
  SeededRandom& random;
  bool reachCounts;
};

// Gives a faction to each seat that still has none. There weren't enough factions that the seats allow, so banned
// factions are tried first. If none of them is free, the seat gets the first free faction of those that it allows, or
// else of all released ones.
void fillUp(std::vector<Factions>& factions, const Request& request) {
  const auto has = [](const std::vector<Factions>& list, Factions faction) {
    return std::ranges::find(list, faction) != list.end();
  };
  const auto isFree = [&](Factions faction) {
    if (has(factions, faction) || has(request.reservedFactions, faction)) return false;
    if (faction == Factions::SecondWendrik) return request.wendrikInGameYet || has(factions, Factions::Wendrik);
    return !FactionUtils::IsTickwellFaction(faction);
  };
  for (std::size_t seat = 0; seat < factions.size(); ++seat) {
    if (factions[seat] != Factions::Invalid) continue;
    std::vector<Factions> candidates = *request.otherwiseAvailableBannedFactions;
    std::ranges::copy(request.allowedRandomFactions[seat], std::back_inserter(candidates));
    std::ranges::copy(FactionUtils::ReleasedFactions, std::back_inserter(candidates));
    const auto found = std::ranges::find_if(candidates, isFree);
    if (found != candidates.end()) factions[seat] = *found;
  }
}

}  // namespace

Result AssignFactionsToRandomPlayers(SeededRandom& random, const Request& request) {
  // The seats with the fewest choices come first.
  std::vector<OpenSeat> seats;
  for (const auto& allowed : request.allowedRandomFactions) seats.push_back({seats.size(), allowed});
  std::ranges::stable_sort(seats, {}, [](const OpenSeat& seat) { return seat.allowed.size(); });

  const int reach = request.remainingReachToAchieve.value_or(0);
  const auto& banned = request.otherwiseAvailableBannedFactions;
  SuccessLevel level = SuccessLevel::Solution;
  Attempt attempt = Search(random, true).Run(seats, reach, request.wendrikInGameYet);
  if (!attempt.succeeded && request.remainingReachToAchieve) {
    level = SuccessLevel::NotEnoughReachSolution;
    attempt = Search(random, true).Run(seats, reach - attempt.missingReach, request.wendrikInGameYet);
  }
  if (!attempt.succeeded && banned) {
    level = SuccessLevel::FallbackSolution;
    seats.clear();
    for (const auto& [index, none] : attempt.seats) seats.push_back({index, *banned});
    attempt = Search(random, false).Run(seats, 0, request.wendrikInGameYet);
  }
  if (!attempt.succeeded) level = SuccessLevel::NoSolution;

  Result result{level, {}};
  if (!attempt.succeeded && !banned) return result;
  result.factions.assign(request.allowedRandomFactions.size(), Factions::Invalid);
  for (const auto& [index, faction] : attempt.seats) result.factions[index] = faction;
  if (banned) fillUp(result.factions, request);
  return result;
}

}  // namespace game::RandomFactionSolver
