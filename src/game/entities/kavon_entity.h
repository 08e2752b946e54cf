#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/entities/entity.h"
#include "game/enums.h"

namespace game {

class KavonArchetype;
class KavonMatch;

// What a rule asks of a piece, a card, an item or a clearing. Any entity can be asked; each has what it doesn't say
// itself from the content it was made of.
//
//   if (PieceType(*piece) == PieceTypes::Warrior && Faction(*piece) == player.faction) ...

Factions Faction(const Entity& entity);                    // Invalid for what belongs to no faction
Suits Suit(const Entity& entity);                          // or Invalid
PieceTypes PieceType(const Entity& entity);                // or Invalid
TokenTypes TokenType(const Entity& entity);                // or None
BuildingTypes BuildingType(const Entity& entity);          // or None
ItemTypes ItemType(const Entity& entity);                  // or Invalid
ItemSources ItemSource(const Entity& entity);              // or Invalid
CraftingTypes CraftingType(const Entity& entity);          // or Invalid
WendrikCharacters WendrikCharacter(const Entity& entity);  // or Unknown
int VictoryPoints(const Entity& entity);                   // or 0
ArchetypeID ArchID(const Entity& entity);                  // or none

// These are empty where there are none.
std::vector<ItemTypes> ItemList(const Entity& entity);
std::vector<Suits> CraftCost(const Entity& entity);
std::vector<CardTrait> CardTraits(const Entity& entity);
std::vector<EbblingService> BoughtEbblingServices(const Entity& entity);

bool HasCardTrait(const Entity& entity, CardTrait trait);
bool IsExhausted(const Entity& entity);
bool IsDamaged(const Entity& entity);
// Neither exhausted nor damaged.
bool IsFresh(const Entity& entity);

// The first child of that name, when it is a T; else none. In a match that is resumed, whoever has areas finds them so.
template <class T>
T* FindChild(const Entity& parent, std::string_view name) {
  return dynamic_cast<T*>(parent.GetChild(name));
}

// An entity of this game: it knows the game's own match, and the content it was made of.
class KavonEntity : public Entity {
 public:
  // A new entity, which stands nowhere yet.
  KavonEntity(KavonMatch& match, std::string name, PlayerEntity* owningPlayer = nullptr,
              const KavonArchetype* archetype = nullptr);
  KavonEntity(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  KavonMatch& match;
  // None for a piece that was made without.
  const KavonArchetype* const archetype;
};

// A named place for cards or pieces: a hand, a deck, a supply. One that belongs to a player stands beneath that player.
class KavonPlayArea : public KavonEntity {
 public:
  KavonPlayArea(KavonMatch& match, std::string name, PlayerEntity* owningPlayer = nullptr);
  using KavonEntity::KavonEntity;
};

// The same for items.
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

// A card, or another piece that was made of content.
class KavonPlayable : public KavonEntity {
 public:
  using KavonEntity::KavonEntity;

  std::string ToString() const override;
};

// A difficulty or trait card of an automated opponent, in a match that is resumed.
class KavonPersonality : public KavonEntity {
 public:
  using KavonEntity::KavonEntity;

  std::string ToString() const override;
};

}  // namespace game
