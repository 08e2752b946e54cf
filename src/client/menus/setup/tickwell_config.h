#pragma once

#include <array>
#include <memory>
#include <vector>

#include "client/menus/menus.h"
#include "game/enums.h"
#include "game/setup/player_init_data.h"

namespace client::menus {

// The cards that an automated opponent can be given, in the order in which they are offered; none for other factions.
std::vector<ArchetypeID> TraitsForFaction(Factions faction);
ArchetypeID TranslateTickwellLeveltoArchID(Factions faction, VornbotDifficulty level);
// None for a character that the automated wanderer can't be.
ArchetypeID WendbotCharacterCard(WendrikCharacters character);

// How a seat's automated opponent is set up, whichever of them it is.
struct TickwellConfigData {
  VornbotDifficulty difficulty = VornbotDifficulty::Normal;
  // Each is the faction's trait of that place, the card that stands for a random one, or none.
  std::array<ArchetypeID, 4> traits;
  // Unknown leaves it to chance.
  WendrikCharacters character = WendrikCharacters::Unknown;

  int TraitCount() const;
  int RandomTraitCount() const;
  // In place of all that were chosen.
  void SetRandomTraitCount(int count);

  // For another faction: only the difficulty and the number of random traits mean the same there.
  void Reset();
  std::shared_ptr<TickwellConfig> FromData(Factions faction) const;
  // The way back. What doesn't belong to the faction is passed over.
  static TickwellConfigData Of(const TickwellConfig& config, Factions faction);

  friend bool operator==(const TickwellConfigData&, const TickwellConfigData&) = default;
};

}  // namespace client::menus
