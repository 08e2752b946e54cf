#pragma once

#include <optional>
#include <vector>

#include "foundation/util/seeded_random.h"
#include "game/enums.h"

// Deals factions to the seats that leave theirs to chance.
namespace game::RandomFactionSolver {

// How well a result meets the request, from best to worst.
VORN_ENUM(SuccessLevel, Solution = 0, NotEnoughReachSolution = 1, FallbackSolution = 2, NoSolution = 3);

struct Request {
  // For each open seat, the factions that it may get, each once. Leave out the factions that are taken already, and
  // those that can't share a game with a taken one.
  std::vector<std::vector<Factions>> allowedRandomFactions;

  // The least reach that the factions of the open seats must have together: see FactionUtils::ReachForFaction().
  // Without a value, any will do.
  std::optional<int> remainingReachToAchieve;

  // A seat has Wendrik already. SecondWendrik is only dealt when there is a first one.
  bool wendrikInGameYet = false;

  // Factions that the players have banned. They are only dealt if the allowed ones don't suffice. If this is nullopt,
  // seats only get factions that they allow. If that is impossible, `Result::factions` is empty.
  std::optional<std::vector<Factions>> otherwiseAvailableBannedFactions;

  // Factions that no open seat may get in any case: those that are taken already, and those that can't share a game
  // with a taken one.
  std::vector<Factions> reservedFactions;
};

struct Result {
  SuccessLevel level;
  // For each open seat its faction, in the order of the request.
  std::vector<Factions> factions;
};

// Gives each open seat a faction, and no faction to two seats. These are tried in order:
// - factions that the seats allow, which together have the requested reach (see FactionUtils::ReachForFaction())
// - factions that the seats allow, with the highest possible reach
// - banned factions, as a last resort, if the request lists any
//
// If none of these succeeds, `Result::level` is NoSolution, and `Result::factions` is empty. But if the request has a
// list of banned factions, every seat gets a free faction: a game must not start with a player missing.
//
// How many random numbers are drawn depends on the search. But the same request and state of the generator always give
// the same result.
Result AssignFactionsToRandomPlayers(SeededRandom& random, const Request& request);

}  // namespace game::RandomFactionSolver
