#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "game/entities/kavon_player_entity.h"

namespace game {

// What a wanderer has in common with its automated kin: a pawn in place of warriors, a character, and items that take
// its hits. A seat derives from this as well, and calls commonWendrikInitialize() in a new game.
class IWendrikPlayerProperties {
 public:
  virtual ~IWendrikPlayerProperties() = default;

  KavonPlayerEntity& self() const { return seat; }

  KavonItemArea* satchel;
  KavonPlayArea* activeCardArea;  // the character, once it is chosen; the others lie in the deck
  KavonPlayArea* questDiscard;    // completed quests

  // ---- The pawn and the character

  // The pawn. It stands beneath the seat until it is set up, and on the board from then on. Where it is lost, that is
  // logged and the answer is none.
  Entity* Wendrik() const;
  // Where the pawn stands. Where that isn't on the board, it is logged and the answer is none.
  KavonBoardNode* CurrentBoardNode() const;

  // These two answer none before a character is chosen.
  Entity* CharacterCard() const;
  ArchetypeID WendrikArchetype() const;

  // ---- Items

  virtual std::vector<Entity*> AllItems() const = 0;
  // Where the item belongs while it is fresh.
  virtual KavonItemArea& GetItemHome(const Entity& item) const = 0;
  // What shows that an item of the player has changed in a sequence of that name.
  virtual ActionPtr GetHUDItemVFXAction(const Entity& item, std::string_view sequenceContext) = 0;
  // Those that can take a hit: exhausted ones as well.
  std::vector<Entity*> DamageableItems() const;

 protected:
  explicit IWendrikPlayerProperties(KavonPlayerEntity& seat);

  // Makes the pawn, and these characters in the deck. The seat has made its areas before.
  void commonWendrikInitialize(std::span<const ArchetypeID> characterDeck);

 private:
  KavonPlayerEntity& seat;
  mutable Entity* pawn = nullptr;  // a resumed match looks for it when it is first asked
};

}  // namespace game
