#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "game/entities/kavon_player_entity.h"

namespace game {

// What a wanderer and its automated counterpart have in common: a pawn in place of warriors, a character, and items
// that take its hits. Their player classes derive from this in addition to KavonPlayerEntity, and call
// commonWendrikInitialize() in a new game.
class IWendrikPlayerProperties {
 public:
  virtual ~IWendrikPlayerProperties() = default;

  KavonPlayerEntity& self() const { return seat; }

  KavonItemArea* satchel;
  KavonPlayArea* activeCardArea;  // the card of the chosen character; the others are in the deck
  KavonPlayArea* questDiscard;    // completed quests

  // ---- The pawn and the character

  // Returns the pawn. It is a child of the player until it is set up, and then stands on the board. If there is no
  // pawn, logs an error and returns null.
  Entity* Wendrik() const;
  // Returns the clearing or forest where the pawn stands. If it isn't on the board, logs an error and returns null.
  KavonBoardNode* CurrentBoardNode() const;

  // Before a character is chosen, these return null and an empty ID.
  Entity* CharacterCard() const;
  ArchetypeID WendrikArchetype() const;

  // ---- Items

  virtual std::vector<Entity*> AllItems() const = 0;
  // Returns the area where the item belongs while it is neither exhausted nor damaged.
  virtual KavonItemArea& GetItemHome(const Entity& item) const = 0;
  // Shows in the player's display that an item has changed during the sequence with the name `sequenceContext`.
  virtual ActionPtr GetHUDItemVFXAction(const Entity& item, std::string_view sequenceContext) = 0;
  // Returns the items that can take a hit. Exhausted items can, damaged ones can't.
  std::vector<Entity*> DamageableItems() const;

 protected:
  explicit IWendrikPlayerProperties(KavonPlayerEntity& seat);

  // Creates the pawn, and a card in the player's deck for each of these characters. The areas of the player must exist
  // already.
  void commonWendrikInitialize(std::span<const ArchetypeID> characterDeck);

 private:
  KavonPlayerEntity& seat;
  mutable Entity* pawn = nullptr;  // in a resumed match, null until the first call of Wendrik()
};

}  // namespace game
