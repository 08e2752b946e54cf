#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/actions/action.h"
#include "engine/entities/entity.h"
#include "foundation/util/ordered_map.h"
#include "game/enums.h"

namespace foundation {
class TextVariables;
}

namespace engine {
class UndoAbility;
}

namespace game {

class KavonBoard;
class KavonItemArea;
class KavonMatch;
class KavonPlayArea;
class KavonPlayerEntity;
struct PathSegment;

// The table, which is the root of the tree of entities. Its children are the players and everything that they share.
// The first child of a pile is its top card.
class KavonPlaymat : public Entity {
 public:
  // Creates an empty table. After that, the players are added, and then Initialize() lays out the game.
  explicit KavonPlaymat(KavonMatch& match);
  KavonPlaymat(KavonMatch& match, const SerializedEntity& stored);

  KavonMatch& match;

  KavonItemArea* itemArea;  // the items that can be crafted
  KavonBoard* board;
  KavonPlayArea* deck;
  KavonPlayArea* discard;
  KavonPlayArea* dominanceArea;  // discarded dominance cards, which players may claim
  KavonPlayArea* box;            // pieces and cards that are out of the game, and used undo nodes of this turn
  KavonPlayArea* questsDeck;
  KavonPlayArea* availableQuests;
  Entity* logHolder;
  Entity* undoStack;
  UndoAbility* undo;  // the ability to undo the last step, offered along with other choices
  // In a lesson, these entities hold the limits for the next choice of the person and of the computer. Otherwise, they
  // are nullptr.
  Entity* selectionAttrsEnt;
  Entity* aiSelectionAttrsEnt;

  // Lays out a new game: items, board, deck, quests and ruins.
  void Initialize();

  // How many turns have been played.
  int OnTurn() const;

  // Creates a card that belongs to nobody.
  Entity& CreateCard(const ArchetypeID& content, Entity& parent);

  // The pile that a discarded card goes to.
  Entity& GetDiscardFor(const Entity& card) const;
  // Whether the area is a clearing with a free slot where the player may build.
  bool CanBuildAt(const Entity& area, const KavonPlayerEntity& player) const;

  // Shows the waiting players what the acting player is doing. The text is cleared when the next answer arrives.
  ActionPtr SetNonPromptText(std::string_view key, TextVariables variables);
  ActionPtr ClearNonPromptText();

  // In a fishing scenario: the suit of the fish on each path of the river.
  OrderedMap<PathSegment, Suits> CurrentRiverFish() const;
  ActionPtr SetCurrentRiverFish(OrderedMap<PathSegment, Suits> fish);

 private:
  void findAreas();
  AccountID firstToSetUp() const;
  void createDeck();
  void createQuests();
  void createRuins();
};

}  // namespace game
