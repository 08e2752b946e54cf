#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/entities/ability.h"
#include "engine/entities/archetype.h"
#include "engine/entities/entity_factory.h"
#include "foundation/util/ordered_map.h"
#include "game/enums.h"

namespace game {

class KavonEntity;
class KavonMatch;

// A piece of the game's content: a card, a faction, a leader, a character, a quest, or a level or trait of an automated
// opponent.
class KavonArchetype : public Archetype {
 public:
  using Archetype::Archetype;

  // A KavonPlayable with its abilities. The match must be a KavonMatch.
  Entity& Build(Match& match, PlayerEntity* owner, Entity& parent) const override;
  KavonEntity& Build(KavonMatch& match, PlayerEntity* owner, Entity& parent, std::string name) const;
};

// Gives an entity the abilities that it names, in that order: its first child holds them. They are its owner's. One
// that has no class is left out.
void CreateAbilities(KavonEntity& carrier);

// All content of the game. It is made on first use and the same for every match and every screen.
class KavonArchetypes : public Archetypes {
 public:
  static KavonArchetypes& Instance();

  const KavonArchetype& Get(const ArchetypeID& id) const {
    return static_cast<const KavonArchetype&>(Archetypes::Get(id));
  }

  // Makes the abilities that content names. Their classes are entered at start-up.
  EntityFactory<AbilityID, AbilityDefinition, KavonMatch> abilityFactory;

  // The automated opponents.
  static constexpr std::array TickwellFactions = {Factions::MechanicalOstrel, Factions::ElectricSkerra,
                                                  Factions::AutomatedAlliance, Factions::Wendbot};
  // For each of them its content: the faction first, then its levels, traits and characters.
  OrderedMap<Factions, std::vector<const KavonArchetype*>> TickwellArchetypes() const;

 private:
  KavonArchetypes();
};

}  // namespace game
