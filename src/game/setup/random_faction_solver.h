#pragma once

#include <optional>
#include <vector>

#include "foundation/util/seeded_random.h"
#include "game/enums.h"

// Deals factions to the seats that leave theirs to chance.
namespace game::RandomFactionSolver {

// How well it went, best first.
VORN_ENUM(SuccessLevel, Solution = 0, NotEnoughReachSolution = 1, FallbackSolution = 2, NoSolution = 3);

struct Request {
  // For each open seat, the factions that it may get, each once. Factions that are taken, or excluded by one that is,
  // must be left out.
  std::vector<std::vector<Factions>> allowedRandomFactions;

  // The reach that the open seats have to add to that of the others.
  std::optional<int> remainingReachToAchieve;

  // A seat has Wendrik already. SecondWendrik is only dealt when there is a first one.
  bool wendrikInGameYet = false;

  // Factions that the players have banned, but that are better than none. Without a list nothing but a proper deal
  // counts, and the factions of the others stay empty.
  std::optional<std::vector<Factions>> otherwiseAvailableBannedFactions;

  // Factions that no open seat may get, whatever happens: those that are taken, and all that these exclude.
  std::vector<Factions> reservedFactions;
};

struct Result {
  SuccessLevel level;
  // For each open seat its faction, in the order of the request.
  std::vector<Factions> factions;
};

// Deals each seat one of its factions, none twice. Where the reach can't be had, the best that is possible will do, and
// where the seats' own factions don't go round, the banned ones are dealt.
//
// With a list of banned factions every seat gets one, also when the level is NoSolution: a game must not start with a
// player missing. Without, NoSolution has no factions at all.
//
// How many numbers are drawn depends on the search, but the same request and state of the generator give the same deal.
Result AssignFactionsToRandomPlayers(SeededRandom& random, const Request& request);

}  // namespace game::RandomFactionSolver
