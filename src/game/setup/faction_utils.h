#pragma once

#include <array>
#include <optional>
#include <vector>

#include "foundation/ids/typed_id.h"
#include "game/enums.h"

// Facts about factions, for whoever sets up a game.
namespace game::FactionUtils {

// The faction of a seat that is left to chance.
inline constexpr Factions RandomFaction = Factions::Invalid;

// The factions that can be played, in the order in which they are offered.
inline constexpr std::array ReleasedFactions = {
    Factions::OstrelBryx,     Factions::SkerraDynasties,   Factions::FenlowAlliance, Factions::Wendrik,
    Factions::SecondWendrik,  Factions::VessaCult,         Factions::EbblingCompany, Factions::MechanicalOstrel,
    Factions::ElectricSkerra, Factions::AutomatedAlliance, Factions::Wendbot};

// Whether the faction is an automated opponent.
bool IsTickwellFaction(Factions faction);

// The faction whose pieces and rules a faction has: an automated opponent is of the kind that it stands for, and the
// second wanderer of the kind of the first. Any other is a kind of its own.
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

// Whether the faction is a wanderer with relationships of its own: not the automated one.
constexpr bool IsWanderer(Factions faction) {
  return faction == Factions::Wendrik || faction == Factions::SecondWendrik;
}

// The content of a released faction; none for any other.
ArchetypeID ArchIDForFaction(Factions faction);
// Throws std::invalid_argument for an identifier that belongs to no faction.
Factions FactionForArchID(const ArchetypeID& archetypeID);

// The factions that can't share a game with this one.
const std::vector<Factions>& MutuallyExclusiveFactions(Factions faction);

// How much of the map a faction contests. A game is balanced when the reach of its factions adds up to a minimum.
std::optional<int> ReachForFaction(Factions faction);
// 0 for a number of players that no game has.
int MinimumReachForPlayerCount(int playerCount);

}  // namespace game::FactionUtils
