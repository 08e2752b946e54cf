#pragma once

#include <array>
#include <optional>
#include <vector>

#include "foundation/ids/typed_id.h"
#include "game/enums.h"

// Facts about factions, for whoever sets up a game.
namespace game::FactionUtils {

// The faction of a seat until chance has dealt it one.
inline constexpr Factions RandomFaction = Factions::Invalid;

// The factions that can be played, in the order in which they are offered.
inline constexpr std::array ReleasedFactions = {
    Factions::OstrelBryx,     Factions::SkerraDynasties,   Factions::FenlowAlliance, Factions::Wendrik,
    Factions::SecondWendrik,  Factions::VessaCult,         Factions::EbblingCompany, Factions::MechanicalOstrel,
    Factions::ElectricSkerra, Factions::AutomatedAlliance, Factions::Wendbot};

// Whether the faction is an automated opponent.
bool IsTickwellFaction(Factions faction);

// Returns what kind of faction this is: for an automated opponent the faction that it stands for, for the second
// wanderer the first one, and for any other the faction itself.
constexpr Factions KindOf(Factions faction) {
  switch (faction) {
    case Factions::MechanicalOstrel:
      return Factions::OstrelBryx;
    case Factions::ElectricSkerra:
      return Factions::SkerraDynasties;
    case Factions::AutomatedAlliance:
      return Factions::FenlowAlliance;
    case Factions::SecondWendrik:
    case Factions::Wendbot:
      return Factions::Wendrik;
    default:
      return faction;
  }
}

// Returns whether the faction is a wanderer with relationships of its own. The automated wanderer isn't.
constexpr bool IsWanderer(Factions faction) {
  return faction == Factions::Wendrik || faction == Factions::SecondWendrik;
}

// Returns the ID of a released faction in KavonArchetypes; an empty ID for any other.
ArchetypeID ArchIDForFaction(Factions faction);
// Throws std::invalid_argument for an identifier that belongs to no faction.
Factions FactionForArchID(const ArchetypeID& archetypeID);

// The factions that can't share a game with this one.
const std::vector<Factions>& MutuallyExclusiveFactions(Factions faction);

// Returns the reach of a faction. This number says how much of the map the faction contests. In a balanced game, the
// reach of all factions together is at least MinimumReachForPlayerCount(). Returns nullopt if the faction has no reach,
// like the automated opponents.
std::optional<int> ReachForFaction(Factions faction);
// Returns the least reach for a balanced game of 2 to 6 players, or 0 for any other number of players.
int MinimumReachForPlayerCount(int playerCount);

}  // namespace game::FactionUtils
