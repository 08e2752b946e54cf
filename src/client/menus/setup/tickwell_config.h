#pragma once

#include <array>
#include <memory>
#include <vector>

#include "client/menus/menus.h"
#include "game/enums.h"
#include "game/setup/player_init_data.h"

namespace client::menus {

// Returns the trait cards that an automated opponent can have, in the order in which they are offered. The list is
// empty for other factions.
std::vector<ArchetypeID> TraitsForFaction(Factions faction);
ArchetypeID TranslateTickwellLeveltoArchID(Factions faction, VornbotDifficulty level);
// Returns an empty id for a character that the automated wanderer can't be.
ArchetypeID WendbotCharacterCard(WendrikCharacters character);

// The settings of an automated opponent of any faction.
struct TickwellConfigData {
  VornbotDifficulty difficulty = VornbotDifficulty::Normal;
  // A chosen trait has the same index here as in TraitsForFaction(). For each random trait, one element is
  // archetypes::VornboticRandomTrait. Unused elements are empty.
  std::array<ArchetypeID, 4> traits;
  // Unknown means a random character.
  WendrikCharacters character = WendrikCharacters::Unknown;

  int TraitCount() const;
  int RandomTraitCount() const;
  // Sets how many traits are random, and removes all chosen traits.
  void SetRandomTraitCount(int count);

  // Keeps only the difficulty and the number of random traits, which mean the same for another faction.
  void Reset();
  std::shared_ptr<TickwellConfig> FromData(Factions faction) const;
  // Reverses FromData(). Whatever doesn't belong to the faction is ignored.
  static TickwellConfigData Of(const TickwellConfig& config, Factions faction);

  friend bool operator==(const TickwellConfigData&, const TickwellConfigData&) = default;
};

}  // namespace client::menus
