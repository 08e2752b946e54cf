/*
 * Prepares challenge presets for the menu: sorts them into groups by category, and works out which
 * factions the player may take in one of them. Neither function changes the presets, and the
 * groups only point to them, so the presets must outlive the groups.
 */
#include "client/menus/challenges/challenge_groups.h"

#include <algorithm>

#include "client/menus/setup/seat_rules.h"
#include "game/setup/faction_utils.h"
#include "runtime/log.h"

namespace client::menus {

std::vector<ChallengeGroup> GroupChallenges(const std::vector<const KavonMatchInitData*>& presets) {
  std::vector<ChallengeGroup> groups;
  for (const KavonMatchInitData* preset : presets) {
    const auto difficulty = EnumUtil::FromString<KavonConstants::ChallengeDifficulties>(preset->difficulty);
    if (!difficulty) {
      LogError("The challenge {} has no difficulty that is known: \"{}\"", preset->scenarioName, preset->difficulty);
      continue;
    }
    // Groups keep the order in which their categories first appear: presets of categories A, B, A
    // give the groups A, B. If two presets share category and difficulty, try_emplace keeps the
    // first.
    const auto group = std::ranges::find_if(
        groups, [&](const ChallengeGroup& each) { return each.begin()->second->category == preset->category; });
    (group == groups.end() ? groups.emplace_back() : *group).try_emplace(*difficulty, preset);
  }
  return groups;
}

std::vector<Factions> FactionsToChooseFrom(const KavonMatchInitData& challenge) {
  if (const Factions fixed = challenge.kavonPlayers.at(0)->faction; fixed != Factions::Invalid) return {fixed};
  if (!challenge.clientMatchOptions) return {Factions::Invalid};

  PlayerSlots seats;
  for (const auto& player : challenge.kavonPlayers) {
    // The test for a human comes first, so a human seat counts as Human whatever its faction.
    const PlayerType type = player->isHuman                                    ? PlayerType::Human
                            : FactionUtils::IsTickwellFaction(player->faction) ? PlayerType::Tickwell
                                                                               : PlayerType::CPU;
    seats.push_back({.type = type, .faction = player->faction, .factionLocked = true});
  }
  const std::vector<Factions> open = ConfigureGameUtils::AvailableFactionsForPlayerType(
      PlayerType::Human, seats, 0, challenge.clientMatchOptions->allowedFactions);
  // The result always has at least one entry, with Invalid standing in when no faction is open.
  return open.empty() ? std::vector{Factions::Invalid} : open;
}

}  // namespace client::menus
