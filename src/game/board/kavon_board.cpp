/*
 * Builds the map of a match and answers questions about its nodes: what connects them, what stands
 * there and who rules. For a new game, Initialize() turns the printed layout into child entities
 * with attributes, while a stored game gets its list of nodes back from the children of the board.
 * The getters of a node read attributes and children afresh on each call. The faction counts are
 * the exception: they are cached, so GetRulingFaction() can lag behind the pieces until
 * InvalidateCachedFactionCounts() is called.
 */
#include "game/board/kavon_board.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/util/comparison.h"
#include "foundation/util/counts.h"
#include "foundation/util/extremes.h"
#include "foundation/util/shuffle.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/board/board_layout.h"
#include "game/board/path_segment.h"
#include "game/entities/entity_names.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/setup/faction_utils.h"
#include "game/setup/game_options.h"
#include "game/setup/match_init_data.h"

namespace game {
namespace {

// Returns random suits for the clearings, in the order of their index. There are four clearings of each suit.
std::vector<Suits> dealSuits() {
  using enum Suits;
  std::vector<Suits> suits = {Fox, Fox, Fox, Fox, Rabbit, Rabbit, Rabbit, Rabbit, Mouse, Mouse, Mouse, Mouse};
  Shuffle(suits);
  return suits;
}

// Returns the faction with the most pieces. If several have the most, the decree faction rules if it is one of them;
// otherwise nobody does, and the result is Invalid.
Factions rulerBy(const OrderedMap<Factions, int>& counts) {
  // Pairs compare by the count first, and the decree flag matters only between equal counts. With
  // 3 pieces each, (3, true) beats (3, false), so the decree faction rules. Two other factions
  // with 3 each have equal keys, so there is no single maximum and nobody rules.
  const auto byRule = OrderingOn([](const auto& entry) {
    return std::pair(entry.second, FactionUtils::KindOf(entry.first) == Factions::SkerraDynasties);
  });
  const auto ruler = SingleMaxBy(counts, byRule);
  return ruler ? ruler->first : Factions::Invalid;
}

}  // namespace

// ---- Nodes

int KavonBoardNode::Index() const { return GetAttributeValue(KavonAttributes::Index, -1); }
bool KavonBoardNode::IsClearing() const { return GetAttributeValue(KavonAttributes::NodeType) == NodeTypes::Clearing; }
bool KavonBoardNode::IsForest() const { return GetAttributeValue(KavonAttributes::NodeType) == NodeTypes::Forest; }
int KavonBoardNode::BuildableSpots() const { return GetAttributeValue(KavonAttributes::BuildableSpots, 0); }
bool KavonBoardNode::IsStartingLocation() const { return GetAttributeValue(KavonAttributes::StartingLocation, false); }

// Neighbors are stored as entity IDs and looked up again on each call, so a loop should keep the
// result instead of calling this repeatedly.
std::vector<KavonBoardNode*> KavonBoardNode::Neighbors() const {
  return AsEntities<KavonBoardNode>(GetAttributeValue(KavonAttributes::Neighbors, {}), match);
}
std::vector<KavonBoardNode*> KavonBoardNode::RiverNeighbors() const {
  return AsEntities<KavonBoardNode>(GetAttributeValue(KavonAttributes::RiverNeighbors, {}), match);
}
// Initialize() sets this attribute only if the list isn't empty, so a missing attribute means that
// there is no river.
bool KavonBoardNode::HasRiver() const { return !GetAttributeValue(KavonAttributes::RiverNeighbors, {}).empty(); }

bool KavonBoardNode::IsScorched() const {
  return std::ranges::any_of(Children(), [](Entity* piece) { return ItemType(*piece) == ItemTypes::Torch; });
}
bool KavonBoardNode::HasKeep() const {
  return std::ranges::any_of(Children(), [](Entity* piece) { return TokenType(*piece) == TokenTypes::Keep; });
}
bool KavonBoardNode::HasSympathy() const {
  return std::ranges::any_of(Children(), [](Entity* piece) { return TokenType(*piece) == TokenTypes::Sympathy; });
}

// The scorched test comes first, so a torch keeps out even the faction that may build beside the
// keep.
bool KavonBoardNode::CanPlacePiece(const KavonPlayerEntity& player) const {
  if (IsScorched()) return false;
  return !HasKeep() || FactionUtils::KindOf(player.faction) == Factions::OstrelBryx;
}

// The tests for an empty node and for a garden look at the pieces that are there now, while the
// counts below may come from the cache.
Factions KavonBoardNode::GetRulingFaction(bool includeMercenaries, const OrderedMap<Factions, int>& changes) {
  if (Children().empty()) return Factions::Invalid;
  const auto garden =
      std::ranges::find_if(Children(), [](Entity* piece) { return BuildingType(*piece) == BuildingTypes::Garden; });
  if (garden != Children().end()) return Faction(**garden);

  if (changes.empty()) return rulerBy(FactionCounts(includeMercenaries));
  // The changes go into a separate map, because FactionCounts() returns a reference to the cached
  // one, which must stay as it is. Factions left without pieces are then removed, or they could
  // rule with nothing: if the only faction has 2 warriors and the change is -2, its entry drops to
  // 0 and is erased, and the result is Invalid.
  OrderedMap<Factions, int> counts = AddCounts(FactionCounts(includeMercenaries), changes);
  erase_if(counts, [](const auto& entry) { return entry.second < 1; });
  return rulerBy(counts);
}

// The phase is read on each call and only selects one of the two caches, so a new phase takes
// effect without invalidating anything.
const OrderedMap<Factions, int>& KavonBoardNode::FactionCounts(bool includeMercenaries) {
  const Phases phase = match.playmat->GetAttributeValue(KavonAttributes::Phase, Phases::Setup);
  const bool withMercenaries = includeMercenaries && (phase == Phases::Daylight || phase == Phases::Evening);
  return (withMercenaries ? factionCountsWithMercenaries : factionCounts).Get();
}

// Both caches must be dropped together, since they are computed from the same pieces. The one with
// mercenaries also depends on which services the players have bought, so it goes stale when that
// changes too.
void KavonBoardNode::InvalidateCachedFactionCounts() {
  factionCounts.Invalidate();
  factionCountsWithMercenaries.Invalidate();
}

// Each hirer gets the full number of mercenaries; they aren't shared out. With 3 trading warriors
// and two hirers, both hirers gain 3 on top of their own pieces, and the trading faction gets
// nothing for those warriors. Its buildings still count for itself. If nobody has hired, its
// warriors count for it as usual.
OrderedMap<Factions, int> KavonBoardNode::countPieces(bool withMercenaries) const {
  std::vector<Factions> hirers;
  if (withMercenaries) {
    for (const KavonPlayerEntity* player : match.players) {
      if (std::ranges::count(BoughtEbblingServices(*player), EbblingService::Mercenaries)) {
        hirers.push_back(player->faction);
      }
    }
  }
  OrderedMap<Factions, int> counts;
  for (const Entity* piece : Children()) {
    const Factions faction = Faction(*piece);
    const PieceTypes type = PieceType(*piece);
    // Pawns, tokens and items don't help to rule, and a piece without a faction can't be credited
    // to anyone.
    if (faction == Factions::Invalid || (type != PieceTypes::Warrior && type != PieceTypes::Building)) continue;
    if (faction == Factions::EbblingCompany && type == PieceTypes::Warrior && !hirers.empty()) {
      for (Factions hirer : hirers) ++counts[hirer];
    } else {
      ++counts[faction];
    }
  }
  return counts;
}

std::string KavonBoardNode::ToString() const {
  const std::string type = EnumUtil::ToString(GetAttributeValue(KavonAttributes::NodeType, NodeTypes::None));
  if (!IsClearing()) return fmt::format("{} - {}", name, type);
  return fmt::format("{} - {} {} (BS: {}, SL: {})", name, EnumUtil::ToString(Suit(*this)), type, BuildableSpots(),
                     TrueOrFalse(IsStartingLocation()));
}

// ---- The board

KavonBoard::KavonBoard(KavonMatch& match)
    : KavonEntity(match, EntityNames::Board), layout(GetLayout(match.matchInitData->chosenMap)) {}

KavonBoard::KavonBoard(KavonMatch& match, const SerializedEntity& stored, Entity* parent)
    : KavonEntity(match, stored, parent), layout(GetLayout(match.matchInitData->chosenMap)) {
  for (Entity* child : Children()) {
    if (auto* node = dynamic_cast<KavonBoardNode*>(child)) nodes.push_back(node);
  }
}

// Works in two passes, because neighbors are stored as entity IDs and these exist only after all
// nodes have been created. It appends to `nodes`, so it must run once, on a board without nodes.
void KavonBoard::Initialize() {
  const KavonMatchInitData& settings = *match.matchInitData;
  const bool randomizesSuits =
      layout.alwaysRandomizesSuits || settings.ValueForOption(KavonGameOptions::RandomSuits, "false") != "false";
  const bool riverIsPath = settings.ValueForOption("UseRiverPathways", "") == "True";
  const bool marksPriority = std::ranges::any_of(
      match.players, [](KavonPlayerEntity* player) { return FactionUtils::IsTickwellFaction(player->faction); });

  // Suits are looked up by the index of the clearing, so the 12 dealt suits cover the indices 0 to
  // 11, and at() would throw for a clearing beyond that. The list stays empty if the printed suits
  // are used, and then it isn't read.
  const std::vector<Suits> dealt = randomizesSuits ? dealSuits() : std::vector<Suits>();
  for (const BoardNodeLayout& printed : layout.nodes) {
    KavonBoardNode& node =
        Create<KavonBoardNode>(match, fmt::format("{}{}", KavonBoardNode::NamePrefix, printed.index));
    node.SetAttribute(KavonAttributes::Index, printed.index);
    node.SetAttribute(KavonAttributes::NodeType, printed.nodeType);
    if (printed.isStartingLocation) node.SetAttribute(KavonAttributes::StartingLocation, true);
    if (printed.isRuinLocation) node.SetAttribute(KavonAttributes::RuinLocation, true);
    if (printed.nodeType == NodeTypes::Clearing) {
      node.SetAttribute(KavonAttributes::Suit, randomizesSuits ? dealt.at(printed.index) : printed.suit);
      node.SetAttribute(KavonAttributes::BuildableSpots, printed.buildableSpots);
      if (marksPriority) node.SetAttribute(KavonAttributes::PriorityMarker, printed.priorityMarker);
    }
    node.MoveTo(this);
    nodes.push_back(&node);
  }

  for (const BoardNodeLayout& printed : layout.nodes) {
    // This uses the index as a position, which holds because the layout lists its nodes in the
    // order of their index and the first pass appended them in that order.
    KavonBoardNode& node = *nodes[printed.index];
    std::vector<int> neighbors = printed.neighbors;
    // Adding the river neighbors here makes Neighbors() include them, so code that follows paths
    // needs no special case. Paths to 9 and 1 and a river to 4 give the nodes 1, 4 and 9.
    // RiverNeighbors() is still stored separately below.
    if (riverIsPath) neighbors.insert(neighbors.end(), printed.riverNeighbors.begin(), printed.riverNeighbors.end());
    node.SetAttribute(KavonAttributes::Neighbors, idsOf(neighbors));
    if (!printed.riverNeighbors.empty()) {
      node.SetAttribute(KavonAttributes::RiverNeighbors, idsOf(printed.riverNeighbors));
    }
  }
}

// Returns the IDs of the nodes with these indices, in the order of the board.
std::vector<EntityID> KavonBoard::idsOf(std::vector<int> indices) const {
  std::ranges::sort(indices);
  std::vector<EntityID> ids;
  for (int index : indices) ids.push_back(nodes[index]->entityID);
  return ids;
}

std::pair<KavonBoardNode*, KavonBoardNode*> PathSegment::GetClearings(const KavonMatch& match) const {
  const KavonBoard& board = *match.playmat->board;
  return {board.GetEntityWithIndex(lower), board.GetEntityWithIndex(higher)};
}

std::string PathSegment::ToString() const { return fmt::format("PathSegment(From:{} To:{})", lower, higher); }

// Searches by the stored index instead of using it as a position, so an index that doesn't exist,
// such as -1, gives nullptr.
KavonBoardNode* KavonBoard::GetEntityWithIndex(int index) const {
  const auto found = std::ranges::find(nodes, index, &KavonBoardNode::Index);
  return found == nodes.end() ? nullptr : *found;
}

std::vector<KavonBoardNode*> KavonBoard::NodesCanPlacePiece(const KavonPlayerEntity& player) const {
  std::vector<KavonBoardNode*> free;
  std::ranges::copy_if(nodes, std::back_inserter(free), [&](auto* node) { return node->CanPlacePiece(player); });
  return free;
}

}  // namespace game
