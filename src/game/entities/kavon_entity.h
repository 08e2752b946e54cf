#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/entities/entity.h"
#include "game/enums.h"

namespace game {

class KavonArchetype;
class KavonMatch;

// These functions read attributes of pieces, cards, items and clearings. They accept any entity. If an entity doesn't
// have the attribute itself, they return the default from its archetype. For example, all copies of a card have the
// same archetype.
//
//   if (PieceType(*piece) == PieceTypes::Warrior && Faction(*piece) == player.faction) ...

Factions Faction(const Entity& entity);                    // Invalid if not set
Suits Suit(const Entity& entity);                          // Invalid if not set
PieceTypes PieceType(const Entity& entity);                // Invalid if not set
TokenTypes TokenType(const Entity& entity);                // None if not set
BuildingTypes BuildingType(const Entity& entity);          // None if not set
ItemTypes ItemType(const Entity& entity);                  // Invalid if not set
ItemSources ItemSource(const Entity& entity);              // Invalid if not set
CraftingTypes CraftingType(const Entity& entity);          // Invalid if not set
WendrikCharacters WendrikCharacter(const Entity& entity);  // Unknown if not set
int VictoryPoints(const Entity& entity);                   // 0 if not set
ArchetypeID ArchID(const Entity& entity);                  // empty if not set

// The following lists are empty if not set.
std::vector<ItemTypes> ItemList(const Entity& entity);
std::vector<Suits> CraftCost(const Entity& entity);
std::vector<CardTrait> CardTraits(const Entity& entity);
std::vector<EbblingService> BoughtEbblingServices(const Entity& entity);

bool HasCardTrait(const Entity& entity, CardTrait trait);
bool IsExhausted(const Entity& entity);
bool IsDamaged(const Entity& entity);
// Neither exhausted nor damaged.
bool IsFresh(const Entity& entity);

// Returns the first child with this name, or nullptr if there is none or it isn't a T. The playmat and the players find
// their areas this way.
template <class T>
T* FindChild(const Entity& parent, std::string_view name) {
  return dynamic_cast<T*>(parent.GetChild(name));
}

// An entity of this game. In addition to the base class, it gives access to the KavonMatch, and to the KavonArchetype
// that it was created from.
class KavonEntity : public Entity {
 public:
  // Creates an entity that has no parent yet.
  KavonEntity(KavonMatch& match, std::string name, PlayerEntity* owningPlayer = nullptr,
              const KavonArchetype* archetype = nullptr);
  KavonEntity(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  KavonMatch& match;
  // The archetype that the entity was created from, or nullptr if it was created without one.
  const KavonArchetype* const archetype;
};

// A named place for cards or pieces, such as a hand, a deck or a supply. An area that belongs to a player is a child of
// that player.
class KavonPlayArea : public KavonEntity {
 public:
  KavonPlayArea(KavonMatch& match, std::string name, PlayerEntity* owningPlayer = nullptr);
  using KavonEntity::KavonEntity;
};

// A KavonPlayArea for items.
class KavonItemArea : public KavonPlayArea {
 public:
  using KavonPlayArea::KavonPlayArea;
};

class KavonItem : public KavonEntity {
 public:
  KavonItem(KavonMatch& match, ItemTypes type, PlayerEntity* owningPlayer = nullptr);
  KavonItem(KavonMatch& match, const SerializedEntity& stored, Entity* parent) : KavonEntity(match, stored, parent) {}

  std::string ToString() const override;
};

// A card, or another entity that was created from an archetype.
class KavonPlayable : public KavonEntity {
 public:
  using KavonEntity::KavonEntity;

  std::string ToString() const override;
};

// A difficulty or trait card of an automated opponent. This class is only used in a resumed match, where the name of a
// stored entity determines its class. In a new match, such a card is a KavonPlayable.
class KavonPersonality : public KavonEntity {
 public:
  using KavonEntity::KavonEntity;

  std::string ToString() const override;
};

}  // namespace game
