#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <vector>

#include "client/match/data/piece_data.h"
#include "client/ui/entities/entity_component.h"
#include "foundation/util/ordered_map.h"

namespace client::match {

// The keywords, called flavors, by which the template of an entity's view is chosen: some fixed words, and the values
// of some attributes as text. An attribute without a value adds nothing.
class TemplateLookupData : public Following<> {
 public:
  using FlavorSet = OrderedSet<std::string>;

  // Returns the keywords for choosing the template. They are collected again only when Version() has changed.
  const FlavorSet& Flavors() const;
  // Called when the entity's abilities have become known, which may add flavors.
  virtual void IntroduceAbilities(const AbilityData&) {}

 protected:
  TemplateLookupData(std::vector<const char*> words, std::initializer_list<const IAttribute*> attributes);

  virtual void addFlavors(FlavorSet&) const {}

 private:
  std::vector<const char*> words;
  std::vector<const IAttribute*> named;
  mutable FlavorSet flavors;
  mutable std::uint64_t cachedVersion = 0;
};

// The keywords by which the template of a player's view is chosen: "Introduced", "Player" and the player's faction.
struct PlayerTemplateLookupData : TemplateLookupData {
  explicit PlayerTemplateLookupData(const EntityComponent& player);
};

// The keywords by which the template of a building's view is chosen: "Introduced", "Building", and the building's suit,
// faction and type.
struct BuildingTemplateLookupData : TemplateLookupData {
  explicit BuildingTemplateLookupData(const EntityComponent& building);
};

// The keywords by which the template of a token's view is chosen: "Introduced", "Token", and the token's type, faction
// and suit.
struct TokenTemplateLookupData : TemplateLookupData {
  explicit TokenTemplateLookupData(const EntityComponent& token);
};

// The keywords by which the template of an item's view is chosen: "Introduced", "Item" and the type of the item.
struct ItemTemplateLookupData : TemplateLookupData {
  explicit ItemTemplateLookupData(const EntityComponent& item);
};

// The keywords by which the template of a relationship marker's view is chosen: "Introduced", "RelationshipMarker" and
// the marker's faction.
struct RelationshipMarkerTemplateLookupData : TemplateLookupData {
  explicit RelationshipMarkerTemplateLookupData(const EntityComponent& marker);
};

// The keywords by which the template for a service that the Ebbling Company sells is chosen: "Introduced", "Service"
// and the kind of service, such as "Riverboats".
struct ServiceTemplateLookupData : TemplateLookupData {
  explicit ServiceTemplateLookupData(const EntityComponent& service);
};

// Keywords by which a template is chosen, read from an attribute that contains a list of them.
class VFXTagsTemplateLookupData : public TemplateLookupData {
 public:
  using Tags = Attribute<std::shared_ptr<std::vector<std::string>>>;

  // `owner` keeps the attribute alive. Attributes of entities in the match don't need an owner.
  explicit VFXTagsTemplateLookupData(const Tags& tags, std::shared_ptr<const void> owner = nullptr)
      : TemplateLookupData({}, {}), tags(std::move(owner), &follow(tags)) {}

 private:
  void addFlavors(FlavorSet& set) const override;

  std::shared_ptr<const Tags> tags;
};

// The keyword "Personality". It chooses the template of a card that shows the difficulty or a trait of an automated
// opponent.
struct PersonalityTemplateLookupData : TemplateLookupData {
  PersonalityTemplateLookupData() : TemplateLookupData({"Personality"}, {}) {}
};

// The only keyword is the wanderer's character, such as "Mender". PromptFactionImage chooses a picture by it.
struct WendrikCharacterData : TemplateLookupData {
  explicit WendrikCharacterData(const EntityComponent& player);
};

// Returns whether this device shows the faction's warriors in their alternative look. A match keeps the look with which
// it began.
bool HasCosmeticLook(Factions faction);

// The keywords by which the template of a warrior's or a pawn's view is chosen: "Introduced", "Warrior" or "Pawn", the
// faction, and the piece's tags. A warrior in its alternative look also has the keyword "Cosmetic".
class WarriorAndPawnTemplateLookupData : public TemplateLookupData {
 public:
  explicit WarriorAndPawnTemplateLookupData(const EntityComponent& piece);

 private:
  void addFlavors(FlavorSet& set) const override;

  const EntityComponent& piece;
  const VFXTagsTemplateLookupData::Tags& tags;
};

// The keywords by which the template of an ability's view is chosen: "Ability", and the ability's identifier, phase and
// type. The ability of a wanderer's character also has the keyword "WendrikSpecial".
class AbilityTemplateLookupData : public TemplateLookupData {
 public:
  explicit AbilityTemplateLookupData(const EntityComponent& ability);

 private:
  void addFlavors(FlavorSet& set) const override;

  const Attribute<ArchetypeID>* ownersArchetype = nullptr;
};

// The keywords by which the template of a card's view is chosen: "Introduced", "Card", the suit, the faction, the
// crafting type, and the key of the card's name. A card that stays in play to be used also has the keyword "Activated".
// Special cards also have one of the keywords "Ambush", "Dominance", "Leader", "Vizier", "Identity" and "Quest".
class CardTemplateLookupData : public TemplateLookupData {
 public:
  explicit CardTemplateLookupData(const EntityComponent& card);

  void IntroduceAbilities(const AbilityData& known) override { abilities = &follow(known); }

 private:
  void addFlavors(FlavorSet& set) const override;
  bool isActivated() const;

  const EntityComponent& card;
  const AbilityData* abilities = nullptr;
};

}  // namespace client::match
