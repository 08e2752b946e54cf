/*
 * Decides which type and faction a seat can have, and changes seats without breaking the rules
 * among them. A change lists what is offered, steps to another entry, and hands the faction over
 * through takeFaction(), which also gives a displaced computer a new one.
 * AvailableFactionsForPlayerType() decides what is offered in all of these changes.
 * ResolveBannedFactions() and Repair() work on the whole table instead, after the bans have
 * changed or seats have been read. Apart from two constant lists, all state is in the seats that
 * the caller passes in.
 */
#include "client/menus/setup/seat_rules.h"

#include <algorithm>
#include <iterator>
#include <tuple>
#include <utility>

#include "foundation/util/seeded_random.h"
#include "game/setup/faction_utils.h"
#include "game/setup/random_faction_solver.h"

namespace client::menus {

const std::vector<Factions>& AllAvailableFactions() {
  using enum Factions;
  // The order matters beyond the display: where several factions suit a seat equally well, the
  // earliest is taken. With Invalid at the end, a free faction wins over a random one.
  static const std::vector all{OstrelBryx,    SkerraDynasties,  FenlowAlliance, Wendrik,
                               SecondWendrik, MechanicalOstrel, ElectricSkerra, AutomatedAlliance,
                               Wendbot,       VessaCult,        EbblingCompany, Invalid};
  return all;
}

const std::vector<Factions>& PlayerFactions() {
  // Built once from the full list and kept in its order. The faction toggles of the online set-up
  // are matched to this list by position, so a new order must be applied there too.
  static const std::vector ordinary = [] {
    std::vector<Factions> factions = AllAvailableFactions();
    std::erase_if(factions,
                  [](Factions each) { return each == Factions::Invalid || FactionUtils::IsTickwellFaction(each); });
    return factions;
  }();
  return ordinary;
}

std::vector<Factions> FactionsWithout(const std::vector<Factions>& banned) {
  const auto wanderers = std::ranges::count_if(banned, FactionUtils::IsWanderer);
  std::vector<Factions> factions = AllAvailableFactions();
  std::erase_if(factions, [&](Factions faction) {
    const Factions kind = FactionUtils::KindOf(faction);
    // SecondWendrik goes with the first ban of a wanderer, the rest of this kind with the second.
    // With one ban, 1 >= 1 removes SecondWendrik, but 1 >= 2 is false and keeps Wendrik.
    if (kind == Factions::Wendrik) return wanderers >= (faction == Factions::SecondWendrik ? 1 : 2);
    return kind != Factions::Invalid && std::ranges::count(banned, kind) > 0;
  });
  return factions;
}

namespace ConfigureGameUtils {
namespace {

using enum PlayerType;
using Factions::Wendrik, Factions::SecondWendrik, FactionUtils::IsTickwellFaction, FactionUtils::RandomFaction;

template <class T>
bool isAmong(const std::vector<T>& list, T value) {
  return std::ranges::find(list, value) != list.end();
}

// A value that isn't in the list counts as standing before the first one.
template <class T>
T stepFrom(T value, const std::vector<T>& list, int step) {
  const auto index = isAmong(list, value) ? std::ranges::find(list, value) - list.begin() : -1;
  // Adding the size keeps a step of -1 from going below zero: from index 0 of 5 entries, (0 - 1 +
  // 5) % 5 = 4 is the last one. The list must not be empty, because its size is the divisor.
  return list[(index + step + std::ssize(list)) % std::ssize(list)];
}

int countOf(const PlayerSlots& seats, PlayerType type) {
  return static_cast<int>(std::ranges::count(seats, type, &PlayerSlot::type));
}

int playersAt(const PlayerSlots& seats) { return static_cast<int>(seats.size()) - countOf(seats, Off); }

bool isSeated(const PlayerSlots& seats, Factions faction) {
  return std::ranges::count(seats, faction, &PlayerSlot::faction) > 0;
}

std::optional<Factions> otherVersionOf(Factions faction) {
  return IsTickwellFaction(faction) ? FromTickwellFaction(faction) : ToTickwellFaction(faction);
}

// Returns the first other seat that has this faction, or its automated or ordinary counterpart.
std::optional<std::size_t> rivalFor(Factions faction, const PlayerSlots& seats, std::size_t seat) {
  // Any number of seats may be random at once, so a random faction has no rival.
  if (faction == RandomFaction) return std::nullopt;
  // For a faction without a counterpart, otherVersionOf() returns nullopt, which equals no seat's
  // faction.
  for (std::size_t other = 0; other < seats.size(); ++other)
    if (other != seat && (seats[other].faction == faction || seats[other].faction == otherVersionOf(faction)))
      return other;
  return std::nullopt;
}

// Traits belong to a particular faction, so the settings of the automated opponent are reset with
// each assignment made here.
void setFaction(PlayerSlot& seat, Factions faction) {
  seat.faction = faction;
  seat.tickwell.Reset();
}

// Wendbot counts as a first Wendrik here, so a second one may stay beside it.
void promoteLoneSecondWendrik(PlayerSlots& seats) {
  if (isSeated(seats, Wendrik) || isSeated(seats, Factions::Wendbot)) return;
  for (PlayerSlot& seat : seats)
    if (seat.faction == SecondWendrik) seat.faction = Wendrik;
}

// Returns a new faction for the computer at the seat `victim`, after another seat has taken its faction. `vacated` is
// the faction that the other seat had before.
Factions replacementFor(const PlayerSlots& seats, std::size_t victim, Factions vacated,
                        const std::vector<Factions>& available) {
  // Must run after the other seat has taken the faction. A computer is offered no faction that
  // another seat holds, so the lost one is then missing from this list.
  const std::vector<Factions> free = AvailableFactionsForPlayerType(seats[victim].type, seats, victim, available);
  // A computer that loses Wendrik to another Wendrik becomes the second one. If it loses him to
  // Wendbot, SecondWendrik isn't in the list.
  if (seats[victim].faction == Wendrik && isAmong(free, SecondWendrik)) return SecondWendrik;
  // The seats swap if they can: a person with OstrelBryx who takes VessaCult from a computer
  // leaves it OstrelBryx.
  if (vacated != RandomFaction && isAmong(free, vacated)) return vacated;
  return free.empty() ? RandomFaction : free.front();
}

// Relies on the offer to contain only factions that are free or may be taken from a computer. The
// old faction is read before it is overwritten. The check for a lone second Wendrik comes last,
// because this seat may just have given up the first.
void takeFaction(PlayerSlots& seats, std::size_t seat, Factions faction, const std::vector<Factions>& available) {
  const Factions vacated = seats[seat].faction;
  setFaction(seats[seat], faction);
  if (const auto victim = rivalFor(faction, seats, seat))
    setFaction(seats[*victim], replacementFor(seats, *victim, vacated, available));
  promoteLoneSecondWendrik(seats);
}

// Returns the faction that suits a seat best after its PlayerType has changed. The first choice is the previous
// faction, the second its automated or ordinary counterpart, and the third a faction that no other seat has.
Factions preferredFaction(const PlayerSlots& seats, std::size_t seat, const std::vector<Factions>& available) {
  const Factions previous = seats[seat].faction;
  // Tuples compare from left to right with true above false, and max() returns the earliest of
  // equal entries. A closed seat that opens as Human stays random, because Invalid equals its
  // previous faction. Opened as Tickwell, it finds no such match and gets the first automated
  // faction without a rival, if there is one.
  const auto rank = [&](Factions faction) {
    return std::tuple(faction == previous, faction == otherVersionOf(previous), !rivalFor(faction, seats, seat));
  };
  const std::vector<Factions> offered = AvailableFactionsForPlayerType(seats[seat].type, seats, seat, available);
  return offered.empty() ? RandomFaction : std::ranges::max(offered, {}, rank);
}

}  // namespace

std::optional<Factions> ToTickwellFaction(Factions faction) {
  // Searches by the opposite conversion, so that the pairs are defined in KindOf() alone. Ordinary
  // entries convert to nullopt, which matches nothing.
  for (const Factions automated : AllAvailableFactions())
    if (FromTickwellFaction(automated) == faction) return automated;
  return std::nullopt;
}

std::optional<Factions> FromTickwellFaction(Factions faction) {
  return IsTickwellFaction(faction) ? std::optional(FactionUtils::KindOf(faction)) : std::nullopt;
}

std::vector<Factions> AvailableFactionsForPlayerType(PlayerType type, const PlayerSlots& seats, std::size_t seat,
                                                     const std::vector<Factions>& available) {
  // This ignores `available`, so bans can't prevent a seat from being closed.
  if (type == Off) return {RandomFaction};
  const auto canTake = [&](Factions faction) {
    if (IsTickwellFaction(faction) != (type == Tickwell) || !isAmong(available, faction)) return false;
    if (faction == SecondWendrik) {
      // rivalFor() may also find Wendbot, hence the second test: SecondWendrik is offered only
      // while another seat has Wendrik himself.
      const auto first = rivalFor(Wendrik, seats, seat);
      if (!first || seats[*first].faction != Wendrik) return false;
    }
    const auto rival = rivalFor(faction, seats, seat);
    // Only a computer can lose its faction, and never to another computer. This is why
    // takeFaction() has to find a replacement for computers only.
    return !rival || (type != CPU && seats[*rival].type == CPU && !seats[*rival].factionLocked);
  };
  std::vector<Factions> factions;
  std::ranges::copy_if(AllAvailableFactions(), std::back_inserter(factions), canTake);
  return factions;
}

void ChangeFaction(PlayerSlots& seats, std::size_t seat, int step, const std::vector<Factions>& available) {
  const std::vector<Factions> offered = AvailableFactionsForPlayerType(seats[seat].type, seats, seat, available);
  if (seats[seat].factionLocked || offered.size() < 2) return;
  Factions next = stepFrom(seats[seat].faction, offered, step);
  // A player who could be the first Wendrik isn't offered the second.
  if (next == SecondWendrik && isAmong(offered, Wendrik)) next = stepFrom(next, offered, step);
  takeFaction(seats, seat, next, available);
}

void ChangeOfflinePlayerType(PlayerSlots& seats, std::size_t seat, int step, const ClientMatchConfigData& limits) {
  PlayerSlot& changing = seats[seat];
  std::vector<PlayerType> offered;
  for (const PlayerType type : EnumUtil::Values<PlayerType>()) {
    // Closing a seat must leave enough players: with minPlayers 2, two players give 2 <= 2 and Off
    // is skipped, while three players allow it.
    const bool breaksLimit = (type == Off && playersAt(seats) <= limits.minPlayers) ||
                             (type == Human && countOf(seats, Human) >= limits.maxHumanPlayers);
    // The seat's own type is listed even at a limit, so that the step starts from its place in the
    // order.
    if (type == changing.type || (!breaksLimit && !AvailableFactionsForPlayerType(type, seats, seat).empty()))
      offered.push_back(type);
  }
  if (changing.playerTypeLocked || offered.size() < 2) return;
  // The type has to change first, because preferredFaction() reads it from the seat.
  changing.type = stepFrom(changing.type, offered, step);
  changing.factionLocked = changing.type == Off;
  takeFaction(seats, seat, preferredFaction(seats, seat, AllAvailableFactions()), AllAvailableFactions());
}

void ChangeOnlinePlayerType(PlayerSlots& seats, std::size_t seat, int step, const std::vector<Factions>& available) {
  PlayerSlot& changing = seats[seat];
  std::vector<PlayerType> offered;
  for (const PlayerType type : EnumUtil::Values<PlayerType>())
    if (!AvailableFactionsForPlayerType(type, seats, seat, available).empty()) offered.push_back(type);
  if (offered.size() < 2) return;
  changing.type = stepFrom(changing.type, offered, step);
  // A seat of any type but Tickwell is locked on a random faction, so ChangeFaction() does nothing
  // there.
  changing.factionLocked = changing.type != Tickwell;
  takeFaction(seats, seat, changing.factionLocked ? RandomFaction : preferredFaction(seats, seat, available),
              available);
}

void ResolveBannedFactions(PlayerSlots& seats, const std::vector<Factions>& available) {
  constexpr std::size_t fixedSeats = 2;
  const auto isAllowed = [&](Factions faction) { return isAmong(available, faction); };
  // A seat that was closed by choice still counts as open. Only one that is both closed and locked
  // doesn't.
  const auto isOpen = [](const PlayerSlot& seat) { return seat.type != Off || !seat.playerTypeLocked; };
  const std::size_t allowed = std::ranges::count_if(PlayerFactions(), isAllowed);
  // Computed before the loop, which changes the seats that are examined here. With four seats and
  // three allowed factions, the first call counts 4 open seats, resets the third and closes the
  // fourth. The next call counts 3 open seats for 3 factions and leaves the third as it is.
  const bool resolved = std::ranges::all_of(seats, isAllowed, &PlayerSlot::faction) &&
                        (allowed > seats.size() || std::cmp_equal(std::ranges::count_if(seats, isOpen), allowed));

  for (std::size_t at = 0; at < seats.size(); ++at) {
    PlayerSlot& seat = seats[at];
    if (at < fixedSeats) {
      if (!isAllowed(seat.faction)) seat.faction = RandomFaction;
    } else if (at >= allowed) {
      seat = {.type = Off, .factionLocked = true, .playerTypeLocked = true};
    } else if (!resolved) {
      seat = {.type = Human, .factionLocked = true};
    } else {
      // A seat that was closed for lack of factions isn't reopened here, but its type can be
      // changed again. This happens when four seats go from three allowed factions to five.
      seat.playerTypeLocked = false;
    }
  }
}

void Repair(PlayerSlots& seats, const ClientMatchConfigData& limits) {
  for (int at = 0; PlayerSlot & seat : seats) {
    // The later tests win: a seat beyond maxPlayers is closed, whatever the two lines before have
    // made of it.
    if (at < limits.minHumanPlayers) seat.type = Human;
    if (at >= limits.maxHumanPlayers && seat.type == Human) seat.type = CPU;
    if (at >= limits.maxPlayers) seat.type = Off;
    ++at;
  }
  // Reopens closed seats from the front. The players are counted anew for each seat, so this stops
  // as soon as there are enough.
  for (PlayerSlot& seat : seats)
    if (seat.type == Off && playersAt(seats) < limits.minPlayers) seat.type = CPU;

  for (PlayerSlot& seat : seats) {
    seat.factionLocked = seat.type == Off;
    if (seat.type == Off || !isAmong(AllAvailableFactions(), seat.faction)) seat.faction = RandomFaction;
    // A Tickwell seat whose faction has no automated version becomes random here, and the next
    // loop gives it a definite one.
    if (IsTickwellFaction(seat.faction) != (seat.type == Tickwell))
      seat.faction = otherVersionOf(seat.faction).value_or(RandomFaction);
  }
  for (std::size_t at = 0; at < seats.size(); ++at) {
    PlayerSlot& seat = seats[at];
    const bool needsOne = seat.type == Tickwell && seat.faction == RandomFaction;
    // If seats 0 and 2 have the same faction, seat 0 finds rival 2 and keeps it, while seat 2
    // finds rival 0 and gets another. Without a rival, `at` stands in and the seat is skipped.
    if (!needsOne && rivalFor(seat.faction, seats, at).value_or(at) >= at) continue;
    // There are four automated factions and at most four seats, so one of these factions is always free.
    seat.faction = *std::ranges::find_if(AllAvailableFactions(), [&](Factions faction) {
      return IsTickwellFaction(faction) == (seat.type == Tickwell) && !rivalFor(faction, seats, at);
    });
  }
  // Has to wait until duplicates are gone, or two second Wendriks would both become the first.
  promoteLoneSecondWendrik(seats);
}

bool CouldPlayCoop(const PlayerSlots& seats) {
  const int automated = countOf(seats, Tickwell);
  // With four players, two automated opponents leave 4 - 2 = 2 partners, which is just enough;
  // three would leave one.
  return (automated == 1 || automated == 2) && playersAt(seats) - automated >= 2;
}

bool HasEnoughReach(const PlayerSlots& seats, const std::vector<Factions>& available) {
  if (countOf(seats, Tickwell) > 0) return true;
  std::vector<Factions> undrawn;
  std::ranges::copy_if(available, std::back_inserter(undrawn), [&](Factions faction) {
    return faction != RandomFaction && !IsTickwellFaction(faction) && !isSeated(seats, faction);
  });

  RandomFactionSolver::Request request{.wendrikInGameYet = isSeated(seats, Wendrik)};
  int missing = FactionUtils::MinimumReachForPlayerCount(playersAt(seats));
  for (const PlayerSlot& seat : seats) {
    if (seat.type == Off) continue;
    if (seat.faction == RandomFaction) request.allowedRandomFactions.push_back(undrawn);
    // A random seat adds nothing yet. If the minimum were 17 and the chosen factions brought 12,
    // the random seats would have to supply the other 5.
    missing -= FactionUtils::ReachForFaction(seat.faction).value_or(0);
  }
  if (request.allowedRandomFactions.empty()) return missing <= 0;
  request.remainingReachToAchieve = missing;
  // The seed decides which solution is found, not whether there is one.
  SeededRandom anyChance(1);
  return RandomFactionSolver::AssignFactionsToRandomPlayers(anyChance, request).level ==
         RandomFactionSolver::SuccessLevel::Solution;
}

}  // namespace ConfigureGameUtils
}  // namespace client::menus
