/*
 * Builds the sets of flavors that describe players, pieces, cards and abilities for the lookup of
 * templates. Each constructor hands fixed words and attributes to TemplateLookupData, which
 * follows the attributes. Flavors() puts the words and the attributes' values into one set and
 * then lets addFlavors() add what needs more than a plain value. The set is cached and rebuilt
 * when Version() changes.
 */
#include "client/match/data/template_lookup.h"

#include <algorithm>
#include <utility>

#include "client/match/pump/match_hub.h"
#include "client/shell/settings/prefs.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/content/archetype_ids.h"
#include "game/setup/standard_decks.h"

namespace client::match {
namespace {

namespace Key = KavonAttributes;

bool isInDeck(StandardDecks::Deck deck, ArchetypeID card) { return std::ranges::count(deck, card) > 0; }

// Returns null for a plain card.
const char* sortOfCard(ArchetypeID card) {
  // The first deck that contains the card decides, so the order matters for a card in several
  // decks. The vizier has no deck here and is wrapped as a deck of one card.
  const std::pair<StandardDecks::Deck, const char*> sorts[] = {
      {StandardDecks::AmbushCards, "Ambush"},
      {StandardDecks::DominanceCards, "Dominance"},
      {StandardDecks::SkerraDynastiesLeaders, "Leader"},
      {{&archetypes::SwornVizier, 1}, "Vizier"},
      {StandardDecks::WendriksDeck, "Identity"},
      {StandardDecks::WendrikQuestDeck, "Quest"},
  };
  for (const auto& [deck, sort] : sorts) {
    if (isInDeck(deck, card)) return sort;
  }
  return nullptr;
}

}  // namespace

// Only the pointers to the words are stored, so the words must outlive this object, as string
// literals do.
TemplateLookupData::TemplateLookupData(std::vector<const char*> words,
                                       std::initializer_list<const IAttribute*> attributes)
    : words(std::move(words)), named(attributes) {
  for (const IAttribute* attribute : named) follow(*attribute);
}

// Returns a reference to the cached set, whose contents a later call may replace. The new version
// is stored before the rebuild. A change that doesn't alter Version() leaves the old set in place.
const TemplateLookupData::FlavorSet& TemplateLookupData::Flavors() const {
  const std::uint64_t version = Version();
  if (std::exchange(cachedVersion, version) == version) return flavors;
  flavors.clear();
  for (const char* word : words) flavors.insert(word);
  for (const IAttribute* attribute : named) {
    // An attribute without a value adds nothing. A building that has a suit and a type but no
    // faction gets four flavors: its two words and those two values.
    if (attribute->HasValue()) flavors.insert(attribute->ValueAsString());
  }
  addFlavors(flavors);
  return flavors;
}

PlayerTemplateLookupData::PlayerTemplateLookupData(const EntityComponent& player)
    : TemplateLookupData({"Introduced", "Player"}, {&player.GetAttribute(Key::Faction)}) {}

BuildingTemplateLookupData::BuildingTemplateLookupData(const EntityComponent& building)
    : TemplateLookupData({"Introduced", "Building"},
                         {&building.GetAttribute(Key::Suit), &building.GetAttribute(Key::Faction),
                          &building.GetAttribute(Key::BuildingType)}) {}

TokenTemplateLookupData::TokenTemplateLookupData(const EntityComponent& token)
    : TemplateLookupData({"Introduced", "Token"}, {&token.GetAttribute(Key::TokenType),
                                                   &token.GetAttribute(Key::Faction), &token.GetAttribute(Key::Suit)}) {
}

ItemTemplateLookupData::ItemTemplateLookupData(const EntityComponent& item)
    : TemplateLookupData({"Introduced", "Item"}, {&item.GetAttribute(Key::ItemType)}) {}

RelationshipMarkerTemplateLookupData::RelationshipMarkerTemplateLookupData(const EntityComponent& marker)
    : TemplateLookupData({"Introduced", "RelationshipMarker"}, {&marker.GetAttribute(Key::Faction)}) {}

ServiceTemplateLookupData::ServiceTemplateLookupData(const EntityComponent& service)
    : TemplateLookupData({"Introduced", "Service"}, {&service.GetAttribute(Key::EbblingService)}) {}

void VFXTagsTemplateLookupData::addFlavors(FlavorSet& set) const {
  for (const std::string& tag : OrEmpty(tags->Value())) set.insert(tag);
}

// There are no fixed words, so the set is empty until the player has a character.
WendrikCharacterData::WendrikCharacterData(const EntityComponent& player)
    : TemplateLookupData({}, {&player.GetAttribute(Key::WendrikCharacter)}) {}

bool HasCosmeticLook(Factions faction) {
  if (faction != Factions::SkerraDynasties) return false;
  // During a match the hub decides for everyone who asks here; the player's own setting counts
  // only if there is no hub.
  const auto* match = Finder::TryFind<KavonMatchHub>();
  return match ? match->ShowsSkerraCosmetic() : KavonPrefs().UseSkerraZozuzevarezCosmetic.Get();
}

WarriorAndPawnTemplateLookupData::WarriorAndPawnTemplateLookupData(const EntityComponent& piece)
    : TemplateLookupData({"Introduced"}, {&piece.GetAttribute(Key::PieceType), &piece.GetAttribute(Key::Faction)}),
      piece(piece),
      tags(follow(piece.GetAttribute(Key::VFXTags))) {}

void WarriorAndPawnTemplateLookupData::addFlavors(FlavorSet& set) const {
  for (const std::string& tag : OrEmpty(tags.Value())) set.insert(tag);
  // A piece without a faction counts as Factions::Invalid, which has no cosmetic look.
  if (HasCosmeticLook(piece.GetAttributeValue(Key::Faction, Factions::Invalid))) set.insert("Cosmetic");
}

AbilityTemplateLookupData::AbilityTemplateLookupData(const EntityComponent& ability)
    : TemplateLookupData({"Ability"}, {&ability.GetAttribute(CoreAttributes::AbilityIDAttribute),
                                       &ability.GetAttribute(Key::Phase), &ability.GetAttribute(Key::AbilityType)}) {
  // The owner is two levels up: the ability lies in a container, and the container belongs to the
  // owner. It is looked up only here, so an ability without such a parent at construction keeps a
  // null `ownersArchetype` and never gets "WendrikSpecial".
  if (const EntityComponent* container = ability.Parent(); container && container->Parent()) {
    ownersArchetype = &follow(container->Parent()->GetAttribute(Key::ArchID));
  }
}

void AbilityTemplateLookupData::addFlavors(FlavorSet& set) const {
  if (ownersArchetype && isInDeck(StandardDecks::WendriksDeck, ownersArchetype->Value())) set.insert("WendrikSpecial");
}

CardTemplateLookupData::CardTemplateLookupData(const EntityComponent& card)
    : TemplateLookupData({"Introduced", "Card"}, {&card.GetAttribute(Key::Suit), &card.GetAttribute(Key::Faction),
                                                  &card.GetAttribute(Key::CraftingType)}),
      card(card) {
  // These two are followed but not passed to the base class, which would add their values as
  // flavors. addFlavors() uses them in another form: the name's ID and the sort of card. Following
  // them makes the set change with them.
  follow(card.GetAttribute(CoreAttributes::Name));
  follow(card.GetAttribute(Key::ArchID));
}

void CardTemplateLookupData::addFlavors(FlavorSet& set) const {
  if (const auto name = card.GetAttributeValue(CoreAttributes::Name)) set.insert(name->id);
  if (isActivated()) set.insert("Activated");
  if (const char* sort = sortOfCard(card.GetAttributeValue(Key::ArchID))) set.insert(sort);
}

// A persistent card needs just one ability that is activated in birdsong or daylight. Without
// ability data, or with an empty list, the card doesn't count as activated.
bool CardTemplateLookupData::isActivated() const {
  if (!abilities || card.GetAttributeValue(Key::CraftingType) != CraftingTypes::Persistent) return false;
  return std::ranges::any_of(abilities->Abilities(), [](const EntityComponent* ability) {
    const auto type = ability->GetAttributeValue(Key::AbilityType);
    return type == AbilityTypes::BirdsongActivated || type == AbilityTypes::DaylightActivated;
  });
}

}  // namespace client::match
