#include "game/content/kavon_archetypes.h"

#include <algorithm>

#include "engine/match.h"
#include "game/content/catalogue.h"

namespace game {

Entity& KavonArchetype::Build(Match& match, PlayerEntity* owner, Entity& parent) const {
  return Build(match, owner, parent, "Playable");
}

Entity& KavonArchetype::Build(Match& match, PlayerEntity* owner, Entity& parent, std::string name) const {
  Entity& entity = Create<Entity>(match, owner, this, std::move(name));
  entity.MoveTo(parent);
  entity.SetAttribute(KavonAttributes::ArchID, archetypeID);

  Entity& abilities = Create<Entity>(match, "Abilities");
  abilities.MoveTo(entity);
  for (const AbilityID& id : GetAttributeValue(KavonAttributes::AbilityIDs, {})) {
    KavonArchetypes::Instance().abilityFactory.CreateEntity(id, match, owner, abilities);
  }
  return entity;
}

KavonArchetypes& KavonArchetypes::Instance() {
  static KavonArchetypes instance;
  return instance;
}

KavonArchetypes::KavonArchetypes() {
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
    if (std::ranges::count(TickwellFactions, faction)) groups[faction].push_back(&Get(id));
  }
  return groups;
}

}  // namespace game
