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

// The table: the top of the tree of entities, under which stand the players and everything that they share. The first
// child of a pile is its top card.
class KavonPlaymat : public Entity {
 public:
  // An empty table. The players sit down next, and then Initialize() lays out the game.
  explicit KavonPlaymat(KavonMatch& match);
  KavonPlaymat(KavonMatch& match, const SerializedEntity& stored);

  KavonMatch& match;

  KavonItemArea* itemArea;  // the items that can be crafted
  KavonBoard* board;
  KavonPlayArea* deck;
  KavonPlayArea* discard;
  KavonPlayArea* dominanceArea;  // discarded dominance cards, which players may claim
  KavonPlayArea* box;            // what is out of the game; the spent undo nodes of this turn as well
  KavonPlayArea* questsDeck;
  KavonPlayArea* availableQuests;
  Entity* logHolder;
  Entity* undoStack;
  UndoAbility* undo;  // offered along with other choices, to take back the last step
  // In a lesson, how it steers the next answer of the person and of the computer; else none.
  Entity* selectionAttrsEnt;
  Entity* aiSelectionAttrsEnt;

  // Lays out a new game: items, board, deck, quests and ruins.
  void Initialize();

  // How many turns have been played.
  int OnTurn() const;

  // A card that nobody owns.
  Entity& CreateCard(const ArchetypeID& content, Entity& parent);

  // The pile that a discarded card goes to.
  Entity& GetDiscardFor(const Entity& card) const;
  // Whether the area is a clearing with a free slot where the player may build.
  bool CanBuildAt(const Entity& area, const KavonPlayerEntity& player) const;

  // Tells those who wait what the acting player is doing, until the next answer comes in.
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
