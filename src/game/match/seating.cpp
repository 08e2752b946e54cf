/*
 * Fills the seats of a new match in a fixed order. Factions are settled first, in the seat
 * settings themselves, because the player entities are created from these seats. The created
 * players are then put in order, added to the match and moved to the playmat. The dealing and the
 * wanderers' swap draw on the match's own random generator, one after the other.
 */
#include "game/match/seating.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/util/shuffle.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/seats.h"
#include "game/match/kavon_match.h"
#include "game/setup/faction_utils.h"
#include "game/setup/game_options.h"
#include "game/setup/match_init_data.h"
#include "game/setup/random_faction_solver.h"
#include "runtime/log.h"

namespace game {
namespace {

using Seat = std::shared_ptr<KavonPlayerMatchInitData>;

bool isIn(const auto& factions, Factions faction) { return std::ranges::find(factions, faction) != factions.end(); }

bool isBaseFaction(Factions faction) { return faction != Factions::VessaCult && faction != Factions::EbblingCompany; }

// Deals factions to the seats that leave theirs to chance.
void dealFactions(const KavonMatchInitData& settings, VarneRandom& random) {
  RandomFactionSolver::Request request;
  // Adds up the reach that the seats bring already, where a faction without a reach value counts
  // as 0. If the table needed 17 and the chosen factions had 10, the solver would have to find the
  // remaining 7.
  int reach = 0;
  for (const Seat& seat : settings.kavonPlayers) {
    reach += FactionUtils::ReachForFaction(seat->faction).value_or(0);
    request.reservedFactions.push_back(seat->faction);
    std::ranges::copy(FactionUtils::MutuallyExclusiveFactions(seat->faction),
                      std::back_inserter(request.reservedFactions));
    if (seat->faction == Factions::Wendrik) request.wendrikInGameYet = true;
  }
  request.remainingReachToAchieve =
      FactionUtils::MinimumReachForPlayerCount(static_cast<int>(settings.kavonPlayers.size())) - reach;

  // If the bans leave too few factions, banned ones may still be dealt, as long as nothing else excludes them.
  const std::vector<Factions> banned =
      ReadBannedFactions(settings.ValueForOption(KavonGameOptions::BannedFactions, ""));
  // Reads `reservedFactions`, so it may only be called once the loop above has collected the
  // chosen factions and those they exclude.
  const auto isFree = [&](Factions faction) {
    return isIn(FactionUtils::ReleasedFactions, faction) && !FactionUtils::IsTickwellFaction(faction) &&
           !isIn(request.reservedFactions, faction);
  };
  auto& fallback = request.otherwiseAvailableBannedFactions.emplace();
  std::ranges::copy_if(banned, std::back_inserter(fallback), isFree);
  // Base factions move to the front, and each group keeps its order: the bans VessaCult, Wendrik
  // become Wendrik, VessaCult.
  std::ranges::stable_partition(fallback, isBaseFaction);

  // `openSeats` and `allowedRandomFactions` grow together, so one index means the same seat in
  // both, and in the solver's `factions` as well.
  std::vector<Seat> openSeats;
  for (const Seat& seat : settings.kavonPlayers) {
    if (seat->faction != FactionUtils::RandomFaction) continue;
    openSeats.push_back(seat);
    auto& allowed = request.allowedRandomFactions.emplace_back(seat->AllowedRandomFactions());
    std::erase_if(allowed, [&](Factions faction) { return !isFree(faction) || isIn(banned, faction); });
  }

  const RandomFactionSolver::Result dealt = RandomFactionSolver::AssignFactionsToRandomPlayers(random, request);
  // A failed roll is logged but doesn't stop the seating. The loop at the end still reads a
  // faction for each open seat, so the solver's result needs as many entries as there are open
  // seats in this case, too.
  if (dealt.level == RandomFactionSolver::SuccessLevel::NoSolution) {
    std::vector<std::string> wishes;
    for (std::size_t at = 0; at < openSeats.size(); ++at) {
      const std::string& name = openSeats[at]->isHuman ? openSeats[at]->name : "AI";
      wishes.push_back(fmt::format("{}: [{}]", name, JoinString(request.allowedRandomFactions[at], ", ")));
    }
    LogError("KavonMatch.createPlayers: Couldn't roll good factions for {}", JoinString(wishes, ", "));
    LogError("Failed this roll with banned factions [{}], with required reach {}, and extant Wendrik {}",
             JoinString(banned, ", "), *request.remainingReachToAchieve, TrueOrFalse(request.wendrikInGameYet));
  }
  for (std::size_t at = 0; at < openSeats.size(); ++at) openSeats[at]->faction = dealt.factions[at];
}

// If there are two wanderers, chance decides which of them is the first.
void swapWanderers(const std::vector<Seat>& seats, VarneRandom& random) {
  std::vector<Seat> wanderers;
  for (const Seat& seat : seats) {
    if (seat->faction == Factions::Wendrik || seat->faction == Factions::SecondWendrik) wanderers.push_back(seat);
  }
  // The number is drawn only if there are exactly two wanderers; otherwise the generator doesn't
  // advance. A draw of 0 makes the two trade places.
  if (wanderers.size() != 2 || random.Next(2) != 0) return;
  for (const Seat& seat : wanderers) {
    seat->faction = seat->faction == Factions::Wendrik ? Factions::SecondWendrik : Factions::Wendrik;
  }
}

std::vector<KavonPlayerEntity*> createPlayers(KavonMatch& match) {
  std::vector<KavonPlayerEntity*> players;
  for (const Seat& seat : match.matchInitData->kavonPlayers) {
    KavonPlayerEntity* player = Seats::Create(match, seat);
    if (!player) {
      LogError("We weren't able to create a player instance for {}",
               FactionUtils::ArchIDForFaction(seat->faction).ToString());
      // A seat without a player entity is left out, and the match goes on with the others.
      continue;
    }
    player->Initialize();
    player->SetAttribute(KavonAttributes::StartingOrder, seat->playerStartingOrder);
    players.push_back(player);
  }
  // SeatPlayers takes the front of this list, so it must not be empty.
  if (players.empty()) throw std::runtime_error("A match needs players");
  return players;
}

// Sorts the players by their starting order if the settings give one to any of them; otherwise shuffles them.
void arrange(std::vector<KavonPlayerEntity*>& players) {
  const auto startingOrder = [](KavonPlayerEntity* player) { return player->tpMatchInitData->playerStartingOrder; };
  // One positive order is enough to switch from shuffling to sorting. Seats without an order then
  // count with their own value: 2, 0, 1 becomes 0, 1, 2, so the seat with 0 starts. Equal orders
  // keep the sequence of the seats.
  if (std::ranges::any_of(players, [](int order) { return order > 0; }, startingOrder)) {
    std::ranges::stable_sort(players, {}, startingOrder);
  } else {
    Shuffle(players);
  }
}

}  // namespace

void SeatPlayers(KavonMatch& match) {
  dealFactions(*match.matchInitData, match.random);
  swapWanderers(match.matchInitData->kavonPlayers, match.random);

  std::vector<KavonPlayerEntity*> players = createPlayers(match);
  arrange(players);
  for (KavonPlayerEntity* player : players) {
    match.AddPlayer(*player);
    player->MoveTo(match.playmat);
  }
  // This needs a loop of its own: by now each player has been added to the match and placed on the
  // playmat, so the call can rely on the others being there.
  for (KavonPlayerEntity* player : players) player->PostAllPlayersInitialized();
  match.activeAccountID = players.front()->accountID;
}

}  // namespace game
