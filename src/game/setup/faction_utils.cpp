/*
 * Looks up facts about factions in one table. Searches by faction go through factsOf(), so an
 * unknown faction gives empty facts and no error, while FactionForArchID() searches by archetype
 * and throws if it finds nothing. IsTickwellFaction() and MinimumReachForPlayerCount() don't use
 * the table.
 */
#include "game/setup/faction_utils.h"

#include <algorithm>
#include <stdexcept>

#include "game/content/archetype_ids.h"
#include "game/content/kavon_archetypes.h"

namespace game::FactionUtils {
namespace {

using enum Factions;

struct Facts {
  Factions faction;
  // Empty for a faction that has no archetype here, such as DunmereDuchy.
  ArchetypeID archetype;
  std::optional<int> reach;
  // Must be entered on both sides: Wendbot lists Wendrik and SecondWendrik, and each of them lists
  // Wendbot. Otherwise the answer would depend on which faction is asked about.
  std::vector<Factions> excluded;
};

const std::vector<Facts>& table() {
  static const std::vector<Facts> table = {
      {OstrelBryx, archetypes::OstrelBryxArchetype, 10, {MechanicalOstrel}},
      {SkerraDynasties, archetypes::SkerraDynastiesArchetype, 7, {ElectricSkerra}},
      {FenlowAlliance, archetypes::FenlowAllianceArchetype, 3, {AutomatedAlliance}},
      {Wendrik, archetypes::WendrikArchetype, 5, {Wendbot}},
      {SecondWendrik, archetypes::SecondWendrikArchetype, 2, {Wendbot}},
      {VessaCult, archetypes::VessaCultArchetype, 2, {}},
      {EbblingCompany, archetypes::EbblingCompanyArchetype, 5, {}},
      {DunmereDuchy, {}, 8, {}},
      {ThraneConspiracy, {}, 3, {}},
      {MechanicalOstrel, archetypes::MechanicalOstrelArchetype, {}, {OstrelBryx}},
      {ElectricSkerra, archetypes::ElectricSkerraArchetype, {}, {SkerraDynasties}},
      {AutomatedAlliance, archetypes::AutomatedAllianceArchetype, {}, {FenlowAlliance}},
      {Wendbot, archetypes::WendbotArchetype, {}, {Wendrik, SecondWendrik}},
  };
  return table;
}

// Returns an empty entry for a faction that isn't in the table.
const Facts& factsOf(Factions faction) {
  // Static, because callers get a reference that must stay valid.
  static const Facts unknown{Invalid, {}, {}, {}};
  const auto found = std::ranges::find(table(), faction, &Facts::faction);
  return found == table().end() ? unknown : *found;
}

}  // namespace

bool IsTickwellFaction(Factions faction) { return std::ranges::count(KavonArchetypes::TickwellFactions, faction) > 0; }

ArchetypeID ArchIDForFaction(Factions faction) { return factsOf(faction).archetype; }

Factions FactionForArchID(const ArchetypeID& archetypeID) {
  const auto found = std::ranges::find(table(), archetypeID, &Facts::archetype);
  // An empty ID needs its own check: the search would match it to the first entry without an
  // archetype, DunmereDuchy.
  if (!archetypeID || found == table().end()) {
    throw std::invalid_argument("This content is no faction: " + archetypeID.ToString());
  }
  return found->faction;
}

const std::vector<Factions>& MutuallyExclusiveFactions(Factions faction) { return factsOf(faction).excluded; }

std::optional<int> ReachForFaction(Factions faction) { return factsOf(faction).reach; }

// Other counts, such as 1 or 7, give 0. The 17 for two players is just what OstrelBryx and
// SkerraDynasties reach together, 10 + 7.
int MinimumReachForPlayerCount(int playerCount) {
  switch (playerCount) {
    case 2:
      return 17;
    case 3:
      return 18;
    case 4:
      return 21;
    case 5:
      return 25;
    case 6:
      return 28;
    default:
      return 0;
  }
}

}  // namespace game::FactionUtils
