#pragma once

#include <string>
#include <vector>

#include "foundation/util/cached.h"
#include "foundation/util/ordered_map.h"
#include "game/entities/kavon_entity.h"

namespace game {

class KavonPlayerEntity;
struct BoardLayout;

// A clearing, or a forest between clearings. The pieces that stand there are its children.
class KavonBoardNode : public KavonEntity {
 public:
  using KavonEntity::KavonEntity;

  // The name of a node is this prefix and the node's index.
  static constexpr std::string_view NamePrefix = "BoardNode_";

  // ---- Properties of the place. Its suit is returned by Suit(), as for any entity.

  // Returns 0 to 11 for clearings, and 12 or more for forests.
  int Index() const;
  bool IsClearing() const;
  bool IsForest() const;
  int BuildableSpots() const;
  bool IsStartingLocation() const;

  // For a clearing, returns the clearings connected by a path, and the adjacent forests. For a forest, returns all
  // adjacent nodes.
  std::vector<KavonBoardNode*> Neighbors() const;
  // Returns the clearings that are next to this one on the river.
  std::vector<KavonBoardNode*> RiverNeighbors() const;
  bool HasRiver() const;

  // ---- Pieces at the node

  bool IsScorched() const;
  bool HasKeep() const;
  bool HasSympathy() const;

  // Nobody moves into a scorched clearing.
  bool CanMoveInto() const { return !IsScorched(); }
  // Returns whether the player may place pieces at the node. Nobody may place pieces in a scorched clearing. In the
  // clearing with the keep, only the owner of the keep may place pieces.
  bool CanPlacePiece(const KavonPlayerEntity& player) const;

  // ---- The ruler of the node

  // Returns the faction that rules the node, or Invalid if nobody does.
  //
  // To find out who would rule the node after a move or a battle, pass `changes`. They are added to the number of
  // pieces that each faction has at the node. They have no effect in two cases: an empty node has no ruler, and a
  // garden makes its owner the ruler.
  Factions GetRulingFaction(bool includeMercenaries = true, const OrderedMap<Factions, int>& changes = {});

  // Returns how many warriors and buildings each faction has at the node. These numbers decide who rules the node. In
  // daylight and evening, warriors of the trading faction count for the players who have hired them, unless
  // `includeMercenaries` is false.
  //
  // The result is cached until InvalidateCachedFactionCounts() is called, even if pieces come or go. This lets the
  // rules decide at which step the ruler of a clearing changes.
  const OrderedMap<Factions, int>& FactionCounts(bool includeMercenaries = true);
  void InvalidateCachedFactionCounts();

  std::string ToString() const override;

 private:
  OrderedMap<Factions, int> countPieces(bool withMercenaries) const;

  Cached<OrderedMap<Factions, int>> factionCounts{[this] { return countPieces(/*withMercenaries=*/false); }};
  Cached<OrderedMap<Factions, int>> factionCountsWithMercenaries{
      [this] { return countPieces(/*withMercenaries=*/true); }};
};

// The map of a match.
class KavonBoard : public KavonEntity {
 public:
  explicit KavonBoard(KavonMatch& match);
  KavonBoard(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  // The printed map, which the settings of the match choose.
  const BoardLayout& layout;
  // Clearings first, then forests, in the order of their index. They are the children of the board.
  std::vector<KavonBoardNode*> nodes;

  // Creates the nodes of a new game. The suits of the clearings may be dealt at random. In that case, they don't depend
  // on the seed of the match, because the random numbers come from runtime::entropy.
  void Initialize();

  // Returns the node with this index, or nullptr.
  KavonBoardNode* GetEntityWithIndex(int index) const;
  // Returns the nodes where the player may place a piece, in the order of the board.
  std::vector<KavonBoardNode*> NodesCanPlacePiece(const KavonPlayerEntity& player) const;

 private:
  std::vector<EntityID> idsOf(std::vector<int> indices) const;
};

}  // namespace game
