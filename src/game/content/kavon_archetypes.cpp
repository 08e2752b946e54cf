/*
 * Fills the registry of content and turns its archetypes into entities of a match. The constructor
 * runs once, on the first call of Instance(), and adds the content in a fixed order. Build() later
 * creates an entity, places it and passes it to CreateAbilities(), which makes the abilities with
 * the registry's factory.
 */
#include "game/content/kavon_archetypes.h"

#include <algorithm>

#include "engine/undo/undo_ability.h"
#include "game/content/catalogue.h"
#include "game/entities/entity_names.h"
#include "game/match/kavon_match.h"

namespace game {

Entity& KavonArchetype::Build(Match& match, PlayerEntity* owner, Entity& parent) const {
  // The cast throws std::bad_cast if the match is of another class.
  return Build(dynamic_cast<KavonMatch&>(match), owner, parent, EntityNames::Playable);
}

KavonEntity& KavonArchetype::Build(KavonMatch& match, PlayerEntity* owner, Entity& parent, std::string name) const {
  KavonEntity& entity = Create<KavonPlayable>(match, std::move(name), owner, this);
  entity.MoveTo(parent);
  entity.SetAttribute(KavonAttributes::ArchID, archetypeID);
  CreateAbilities(entity);
  return entity;
}

void CreateAbilities(KavonEntity& carrier) {
  Entity& holder = Create<Entity>(carrier.match, EntityNames::Abilities);
  holder.MoveTo(carrier, 0);
  const auto& factory = KavonArchetypes::Instance().abilityFactory;
  // An entity without the attribute still gets its holder, which then stays empty.
  for (const AbilityID& id : carrier.GetAttributeValue(KavonAttributes::AbilityIDs, {})) {
    if (factory.HasEntry(id)) factory.CreateEntity(id, carrier.match, carrier.owningPlayer, holder);
  }
}

KavonArchetypes& KavonArchetypes::Instance() {
  static KavonArchetypes instance;
  return instance;
}

// The functions called here get the registry as a parameter. They must not call Instance(),
// because entering it again while its static variable is being initialized is undefined behaviour.
KavonArchetypes::KavonArchetypes() {
  abilityFactory.AddEntry<UndoAbility>(UndoAbility::AbilityID);

  using enum Factions;
  for (Factions faction :
       {SkerraDynasties, OstrelBryx, Wendrik, FenlowAlliance, SecondWendrik, VessaCult, EbblingCompany}) {
    AddFaction(*this, faction);
  }
  AddLeaders(*this);
  AddCharacters(*this, Wendrik);
  AddCards(*this);
  AddQuests(*this);

  AddPersonalities(*this, Invalid);
  // The order of these calls gives the order within each group of TickwellArchetypes().
  for (Factions opponent : TickwellFactions) {
    AddFaction(*this, opponent);
    AddPersonalities(*this, opponent);
    AddCharacters(*this, opponent);
  }
}

OrderedMap<Factions, std::vector<const KavonArchetype*>> KavonArchetypes::TickwellArchetypes() const {
  OrderedMap<Factions, std::vector<const KavonArchetype*>> groups;
  for (const auto& [id, archetype] : All()) {
    const Factions faction = archetype->GetAttributeValue(KavonAttributes::Faction, Factions::Invalid);
    // An archetype without a faction counts as Invalid, like the placeholders for a random
    // opponent. Both are left out, since TickwellFactions doesn't contain Invalid.
    if (std::ranges::count(TickwellFactions, faction)) groups[faction].push_back(&Get(id));
  }
  return groups;
}

}  // namespace game
