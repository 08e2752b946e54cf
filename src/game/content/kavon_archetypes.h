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

  // Creates a KavonPlayable with its abilities, at the end of the parent's children. `match` must be a KavonMatch.
  Entity& Build(Match& match, PlayerEntity* owner, Entity& parent) const override;
  KavonEntity& Build(KavonMatch& match, PlayerEntity* owner, Entity& parent, std::string name) const;
};

// Creates the abilities that the entity's attribute AbilityIDs lists, in that order. The entity gets a new first child
// that holds them, and they belong to the entity's owner. An ability whose class isn't registered is left out.
void CreateAbilities(KavonEntity& carrier);

// All content of the game. It is made on first use and the same for every match and every screen.
class KavonArchetypes : public Archetypes {
 public:
  static KavonArchetypes& Instance();

  const KavonArchetype& Get(const ArchetypeID& id) const {
    return static_cast<const KavonArchetype&>(Archetypes::Get(id));
  }

  // Creates an ability by its ID. The classes of the abilities are registered at start-up.
  EntityFactory<AbilityID, AbilityDefinition, KavonMatch> abilityFactory;

  // The automated opponents.
  static constexpr std::array TickwellFactions = {Factions::MechanicalOstrel, Factions::ElectricSkerra,
                                                  Factions::AutomatedAlliance, Factions::Wendbot};
  // Returns the archetypes that belong to each automated opponent: first its faction, then its levels, traits and
  // characters.
  OrderedMap<Factions, std::vector<const KavonArchetype*>> TickwellArchetypes() const;

 private:
  KavonArchetypes();
};

}  // namespace game
