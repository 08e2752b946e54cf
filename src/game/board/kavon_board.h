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

  // The name of a node is this and its index.
  static constexpr std::string_view NamePrefix = "BoardNode_";

  // ---- The place. Its suit is read like that of any entity.

  // Clearings count from 0 to 11, forests from 12 on.
  int Index() const;
  bool IsClearing() const;
  bool IsForest() const;
  int BuildableSpots() const;
  bool IsStartingLocation() const;

  // Those that paths lead to; for a forest, and next to one, those that it touches.
  std::vector<KavonBoardNode*> Neighbors() const;
  // Those that the river leads to.
  std::vector<KavonBoardNode*> RiverNeighbors() const;
  bool HasRiver() const;

  // ---- What stands there

  bool IsScorched() const;
  bool HasKeep() const;
  bool HasSympathy() const;

  // Nobody moves into a scorched clearing.
  bool CanMoveInto() const { return !IsScorched(); }
  // Where the keep stands, only the faction that has one places pieces.
  bool CanPlacePiece(const KavonPlayerEntity& player) const;

  // ---- Who rules

  // The faction that rules, or Invalid when nobody does. With `changes`, the one that would rule if the factions had so
  // many more or fewer pieces there.
  Factions GetRulingFaction(bool includeMercenaries = true, const OrderedMap<Factions, int>& changes = {});

  // How many warriors and buildings of each faction count. In daylight and evening the trading faction's warriors may
  // count for those who have hired them.
  //
  // An answer stays as it is until it is invalidated, whatever comes and goes: the rules say at which step the rule of
  // a clearing changes.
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

  // As it is printed; the start settings choose it.
  const BoardLayout& layout;
  // Clearings first, then forests, in the order of their index. They are the children of the board.
  std::vector<KavonBoardNode*> nodes;

  // Lays out the nodes of a new game. The suits of the clearings may be dealt anew, which nobody can repeat.
  void Initialize();

  // The node with that index, or none.
  KavonBoardNode* GetEntityWithIndex(int index) const;
  // Where the player may place a piece, in the order of the board.
  std::vector<KavonBoardNode*> NodesCanPlacePiece(const KavonPlayerEntity& player) const;

 private:
  std::vector<EntityID> idsOf(std::vector<int> indices) const;
};

}  // namespace game
