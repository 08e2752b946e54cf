/*
 * Builds the localization key of a card's text from its GameText attribute and adds suffixes for
 * special cases. These depend on the card's traits, its owner, the viewer and the current leader
 * of the Skerra Dynasties. The constructor follows the card and the two attributes, while
 * Version() adds the leader pile, so a view that compares versions notices when it must read the
 * text again.
 */
#include "client/match/data/card_description.h"

#include <algorithm>

#include "client/match/data/piece_data.h"
#include "client/match/model/kavon_entities.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/content/archetype_ids.h"
#include "game/entities/entity_names.h"
#include "game/setup/faction_utils.h"

namespace client::match {

CardDescriptionFromAttribute::CardDescriptionFromAttribute(const EntityComponent& card, const KavonEntities& entities)
    : card(follow(card)), entities(entities) {
  follow(card.GetAttribute(KavonAttributes::GameText));
  follow(card.GetAttribute(KavonAttributes::CardTraits));
}

std::string CardDescriptionFromAttribute::GetKeyForFaction(Factions viewer) const {
  const auto text = card.GetAttributeValue(KavonAttributes::GameText);
  if (!text) return {};
  std::string key = text->id;
  if (has(CardTrait::DominanceCard)) {
    // The owner of the pile counts before the viewer, so a card in a wanderer's pile has the
    // wanderer's text for everyone.
    const Factions holder = ownerOr(viewer);
    if (FactionUtils::IsWanderer(holder)) key += ".override.wendrik";
  }
  // Here only the viewer counts, not the owner. An id of "card" without the suffix above becomes
  // "card.override.skerra".
  if (has(CardTrait::GrantVP) && scoresOnlyOnePoint(viewer)) key += ".override.skerra";
  return key;
}

std::string CardDescriptionFromAttribute::GetDescriptionForFaction(Factions viewer) const {
  return L::LT(GetKeyForFaction(viewer));
}

std::uint64_t CardDescriptionFromAttribute::Version() const {
  const EntityComponent* leaders = leaderPile();
  // The pile is looked up on each call because it may be missing; it then adds 0.
  return Following::Version() + (leaders ? leaders->Version() : 0);
}

bool CardDescriptionFromAttribute::has(CardTrait trait) const {
  return std::ranges::count(OrEmpty(card.GetAttribute(KavonAttributes::CardTraits).Value()), trait) > 0;
}

// If the card lies in a pile of a faction, returns that faction, otherwise `viewer`.
Factions CardDescriptionFromAttribute::ownerOr(Factions viewer) const {
  // Goes up two levels, from the card to its pile and from there to the entity that may have
  // FactionData. If a level, the component or the faction is missing, the result is `viewer`.
  const EntityComponent* owner = card.Parent() ? card.Parent()->Parent() : nullptr;
  const FactionData* data = owner ? owner->TryGetOne<FactionData>() : nullptr;
  const Factions faction = data ? data->Faction().value_or(Factions::Invalid) : Factions::Invalid;
  return faction == Factions::Invalid ? viewer : faction;
}

// Automated opponents score only one point for crafting an item, and so do the Skerra Dynasties under any leader but
// the artificer.
bool CardDescriptionFromAttribute::scoresOnlyOnePoint(Factions viewer) const {
  if (viewer != Factions::SkerraDynasties) return FactionUtils::IsTickwellFaction(viewer);
  const EntityComponent* leaders = leaderPile();
  // Without a pile or a leader in it, this is false, so the text has no suffix until a leader is
  // there.
  return leaders && !leaders->Children().empty() &&
         leaders->Children()[0]->GetAttributeValue(KavonAttributes::ArchID) != archetypes::ArtificerLeader;
}

const EntityComponent* CardDescriptionFromAttribute::leaderPile() const {
  return entities.GetPlayerPile(Factions::SkerraDynasties, EntityNames::ActiveLeader);
}

}  // namespace client::match
