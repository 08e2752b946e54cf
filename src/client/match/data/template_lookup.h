#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <vector>

#include "client/match/data/piece_data.h"
#include "client/ui/entities/entity_component.h"
#include "foundation/util/ordered_map.h"

namespace client::match {

// The flavours by which the template of an entity's view is chosen: some fixed words, and the values of some
// attributes, by their names. An attribute without a value adds nothing.
class TemplateLookupData : public Following<> {
 public:
  using FlavorSet = OrderedSet<std::string>;

  // Made anew only when the version has moved.
  const FlavorSet& Flavors() const;
  // The entity's abilities have become known.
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

// "Introduced", "Player", the faction.
struct PlayerTemplateLookupData : TemplateLookupData {
  explicit PlayerTemplateLookupData(const EntityComponent& player);
};

// "Introduced", "Building", suit, faction, type.
struct BuildingTemplateLookupData : TemplateLookupData {
  explicit BuildingTemplateLookupData(const EntityComponent& building);
};

// "Introduced", "Token", type, faction, suit.
struct TokenTemplateLookupData : TemplateLookupData {
  explicit TokenTemplateLookupData(const EntityComponent& token);
};

// "Introduced", "Item", the type.
struct ItemTemplateLookupData : TemplateLookupData {
  explicit ItemTemplateLookupData(const EntityComponent& item);
};

// "Introduced", "RelationshipMarker", the faction.
struct RelationshipMarkerTemplateLookupData : TemplateLookupData {
  explicit RelationshipMarkerTemplateLookupData(const EntityComponent& marker);
};

// "Introduced", "Service", the service.
struct ServiceTemplateLookupData : TemplateLookupData {
  explicit ServiceTemplateLookupData(const EntityComponent& service);
};

// Exactly the texts of a list.
class VFXTagsTemplateLookupData : public TemplateLookupData {
 public:
  using Tags = Attribute<std::shared_ptr<std::vector<std::string>>>;

  // `owner` keeps the attribute alive. One of an entity of the match needs none.
  explicit VFXTagsTemplateLookupData(const Tags& tags, std::shared_ptr<const void> owner = nullptr)
      : TemplateLookupData({}, {}), tags(std::move(owner), &follow(tags)) {}

 private:
  void addFlavors(FlavorSet& set) const override;

  std::shared_ptr<const Tags> tags;
};

// "Personality", for the difficulty and the traits of an automated opponent.
struct PersonalityTemplateLookupData : TemplateLookupData {
  PersonalityTemplateLookupData() : TemplateLookupData({"Personality"}, {}) {}
};

// Exactly a wanderer's character: "Mender".
struct WendrikCharacterData : TemplateLookupData {
  explicit WendrikCharacterData(const EntityComponent& player);
};

// Whether this device shows the faction's warriors in their other look. A match keeps the one that it began with.
bool HasCosmeticLook(Factions faction);

// "Introduced", "Warrior" or "Pawn", the faction, the piece's tags; "Cosmetic" for a warrior in its other look.
class WarriorAndPawnTemplateLookupData : public TemplateLookupData {
 public:
  explicit WarriorAndPawnTemplateLookupData(const EntityComponent& piece);

 private:
  void addFlavors(FlavorSet& set) const override;

  const EntityComponent& piece;
  const VFXTagsTemplateLookupData::Tags& tags;
};

// "Ability", its identifier, phase and type; "WendrikSpecial" for that of a character.
class AbilityTemplateLookupData : public TemplateLookupData {
 public:
  explicit AbilityTemplateLookupData(const EntityComponent& ability);

 private:
  void addFlavors(FlavorSet& set) const override;

  const Attribute<ArchetypeID>* ownersArchetype = nullptr;
};

// "Introduced", "Card", suit, faction, crafting type, the key of its name; "Activated" for one that stays in play to
// be used; and at most one of "Ambush", "Dominance", "Leader", "Vizier", "Identity" and "Quest".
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
