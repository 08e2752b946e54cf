/*
 * Checks the tables of the two printed maps, and then the board that a match builds from such a
 * table: its paths, suits, markers, rulers, places for pieces and the text forms of paths and
 * nodes. Most tests begin a match, put pieces or attributes on some nodes and ask the nodes for
 * the result. Rulers are looked at in two ways: as GetRulingFaction answers, and as
 * AssignNodeRulingFactions stores them in an attribute.
 */
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/board_layout.h"
#include "game/board/path_segment.h"
#include "game/kavon_match_test.h"

namespace game {
namespace {

using enum Factions;

std::vector<int> indicesOf(const std::vector<KavonBoardNode*>& nodes) {
  std::vector<int> indices;
  for (const KavonBoardNode* node : nodes) indices.push_back(node->Index());
  return indices;
}

// Checks what holds for every printed map, to find slips in its table.
TEST(BoardLayouts, AreComplete) {
  for (MapLayout map : {MapLayout::Fall, MapLayout::Winter}) {
    SCOPED_TRACE(EnumUtil::ToString(map));
    const BoardLayout& layout = GetLayout(map);
    std::map<Suits, int> suits;
    std::set<int> priorities;
    int slots = 0, corners = 0, ruins = 0;
    for (const BoardNodeLayout& node : layout.nodes) {
      // Neighbors are given as positions in the table, so the index of a node has to be its own
      // position.
      EXPECT_EQ(&node, &layout.nodes[node.index]);
      for (int other : node.neighbors) {
        // A path is entered at both of its ends. If 3 lists 7 but 7 doesn't list 3, the table has
        // a slip.
        EXPECT_TRUE(std::ranges::count(layout.nodes[other].neighbors, node.index)) << node.index << " and " << other;
      }
      for (int other : node.riverNeighbors) {
        EXPECT_TRUE(std::ranges::count(layout.nodes[other].riverNeighbors, node.index)) << node.index << ", " << other;
        // A pair joined by the river must not be joined by a path as well, or the river option
        // would make no difference to it.
        EXPECT_FALSE(std::ranges::count(node.neighbors, other)) << node.index << " and " << other;
      }
      // Forests take part in the checks of links above, but the totals below are those of the
      // clearings.
      if (node.nodeType == NodeTypes::Forest) continue;
      ++suits[node.suit];
      priorities.insert(node.priorityMarker);
      slots += node.buildableSpots;
      corners += node.isStartingLocation;
      ruins += node.isRuinLocation;
    }
    EXPECT_EQ(suits, (std::map<Suits, int>{{Suits::Rabbit, 4}, {Suits::Fox, 4}, {Suits::Mouse, 4}}));
    // A set drops duplicates, so a marker printed on two of the twelve clearings would leave 11
    // here.
    EXPECT_EQ(priorities.size(), 12u);
    EXPECT_EQ(*priorities.rbegin(), 12);
    EXPECT_EQ(slots, 22);
    EXPECT_EQ(corners, 4);
    EXPECT_EQ(ruins, 4);
    for (const auto& [corner, opposite] : layout.oppositeCorners) {
      EXPECT_TRUE(layout.nodes[corner].isStartingLocation);
      // The map has to hold both directions of a pair; at() throws if the opposite corner is
      // missing as a key.
      EXPECT_EQ(layout.oppositeCorners.at(opposite), corner);
    }
  }
}

class Board : public KavonMatchTest {};

// Node 1 has paths to 0, 2 and 12 and the river to 3. The option counts when it is exactly "True",
// which adds 3 to the neighbors; "true" changes nothing. An empty string in the table means that
// the option is left as the settings have it.
TEST_F(Board, TakesTheRiverForAPathOnlyWhenToldTo) {
  for (const auto& [option, neighbors] :
       std::map<std::string, std::vector<int>>{{"", {0, 2, 12}}, {"true", {0, 2, 12}}, {"True", {0, 2, 3, 12}}}) {
    auto settings = Settings({OstrelBryx, SkerraDynasties});
    if (!option.empty()) settings->options["UseRiverPathways"] = option;
    Begin(settings);
    EXPECT_EQ(indicesOf(Node(1).Neighbors()), neighbors) << option;
    EXPECT_THAT(indicesOf(Node(1).RiverNeighbors()), ElementsAre(3));
    EXPECT_FALSE(Node(0).HasRiver());
  }
}

TEST_F(Board, DealsSuitsUnlessThePrintedOnesAreWanted) {
  const auto suits = [&] {
    std::vector<Suits> suits;
    for (const KavonBoardNode* node : match->playmat->board->nodes) suits.push_back(Suit(*node));
    return suits;
  };
  const auto printed = [](MapLayout map) {
    std::vector<Suits> suits;
    for (const BoardNodeLayout& node : GetLayout(map).nodes) suits.push_back(node.suit);
    return suits;
  };
  // One deal in 34650 comes out as printed, so the random source is fixed.
  entropy::Fix(1);
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  Begin(settings);
  EXPECT_EQ(suits(), printed(MapLayout::Fall));

  settings->options["RandomSuits"] = "False";  // not exactly "false"
  Begin(settings);
  EXPECT_NE(suits(), printed(MapLayout::Fall));
  // Dealing moves the printed suits around and keeps four of each, so the lists are equal once
  // order is ignored. That gives 12! / (4! * 4! * 4!) = 34650 possible deals.
  EXPECT_THAT(suits(), testing::UnorderedElementsAreArray(printed(MapLayout::Fall)));

  settings->options["RandomSuits"] = "false";
  // On the winter map the suits are dealt even though the option is "false".
  settings->chosenMap = MapLayout::Winter;
  Begin(settings);
  EXPECT_NE(suits(), printed(MapLayout::Winter));
}

TEST_F(Board, MarksPrioritiesForAutomatedOpponentsOnly) {
  Begin({OstrelBryx, SkerraDynasties});
  EXPECT_FALSE(Node(0).HasAttribute(KavonAttributes::PriorityMarker));
  Begin({OstrelBryx, ElectricSkerra});
  EXPECT_EQ(Node(5).GetAttributeValue(KavonAttributes::PriorityMarker), 12);
  // Node 12 is a forest and gets no marker even when the clearings do.
  EXPECT_FALSE(Node(12).HasAttribute(KavonAttributes::PriorityMarker));
}

// Warriors and buildings count towards rule, tokens and pawns don't. One warrior against a warrior
// and a building is 1 to 2, so the second faction rules; 1 to 1 leaves the clearing without a
// ruler unless one side wins ties.
TEST_F(Board, IsRuledByTheMostPieces) {
  using PieceTypes::Building, PieceTypes::Pawn, PieceTypes::Token, PieceTypes::Warrior;
  struct Case {
    std::vector<std::pair<Factions, PieceTypes>> pieces;
    Factions ruler;
  };
  const Case cases[] = {
      {{}, Invalid},
      {{{OstrelBryx, Warrior}}, OstrelBryx},
      {{{OstrelBryx, Building}}, OstrelBryx},
      {{{FenlowAlliance, Token}, {Wendrik, Pawn}}, Invalid},
      {{{OstrelBryx, Warrior}, {FenlowAlliance, Warrior}}, Invalid},
      {{{OstrelBryx, Warrior}, {FenlowAlliance, Warrior}, {FenlowAlliance, Building}}, FenlowAlliance},
      // The faction of the decree wins a tie, also its automated kin.
      {{{SkerraDynasties, Warrior}, {OstrelBryx, Warrior}}, SkerraDynasties},
      {{{OstrelBryx, Warrior}, {ElectricSkerra, Building}}, ElectricSkerra},
      // A tie of two others doesn't matter where a third has more.
      {{{OstrelBryx, Warrior}, {FenlowAlliance, Warrior}, {VessaCult, Warrior}, {VessaCult, Warrior}}, VessaCult},
  };
  Begin({OstrelBryx, SkerraDynasties});
  int index = 0;
  for (const auto& [pieces, ruler] : cases) {
    // Case and node share their index, so pieces of one case don't count in another. The nine
    // cases fill nodes 0 to 8, which leaves node 10 free for the garden.
    for (const auto& [faction, type] : pieces) Place(faction, type, Node(index));
    EXPECT_EQ(Node(index).GetRulingFaction(), ruler) << "case " << index;
    ++index;
  }

  // A garden's owner rules the clearing, whatever else stands there.
  KavonEntity& garden = Place(VessaCult, Building, Node(10));
  garden.SetAttribute(KavonAttributes::BuildingType, BuildingTypes::Garden);
  // Three warriors against one building would win by count, which shows that the garden comes
  // before counting.
  for (int i = 0; i < 3; ++i) Place(SkerraDynasties, Warrior, Node(10));
  EXPECT_EQ(Node(10).GetRulingFaction(), VessaCult);
}

TEST_F(Board, TellsWhoWouldRule) {
  Begin({OstrelBryx, FenlowAlliance});
  Place(OstrelBryx, PieceTypes::Warrior, Node(0));
  Place(FenlowAlliance, PieceTypes::Warrior, Node(0));
  // The second argument is added to the counts for this question alone. With -1 the first faction
  // falls from 1 to 0 and loses to 1; with +2 an absent faction has 2 against 1 and 1. The plain
  // call afterwards still finds the tie.
  EXPECT_EQ(Node(0).GetRulingFaction(true, {{OstrelBryx, -1}}), FenlowAlliance);
  EXPECT_EQ(Node(0).GetRulingFaction(true, {{VessaCult, 2}}), VessaCult);
  EXPECT_EQ(Node(0).GetRulingFaction(), Invalid);
}

TEST_F(Board, CountsHiredWarriorsForTheirHirersFromDaylightOn) {
  Begin({OstrelBryx, EbblingCompany});
  Player(OstrelBryx).SetAttribute(KavonAttributes::BoughtEbblingServices, {EbblingService::Mercenaries});
  Place(OstrelBryx, PieceTypes::Warrior, Node(0));
  Place(EbblingCompany, PieceTypes::Warrior, Node(0));
  Place(EbblingCompany, PieceTypes::Warrior, Node(0));

  const auto ruler = [&](Phases phase, bool includeMercenaries) {
    match->playmat->SetAttribute(KavonAttributes::Phase, phase);
    return Node(0).GetRulingFaction(includeMercenaries);
  };
  // Before daylight it is 1 to 2 for the hired side. In daylight the two hired warriors join the
  // hirer's one, which makes 3 to 0, unless the caller leaves mercenaries out.
  EXPECT_EQ(ruler(Phases::Birdsong, true), EbblingCompany);
  EXPECT_EQ(ruler(Phases::Daylight, true), OstrelBryx);
  EXPECT_EQ(ruler(Phases::Daylight, false), EbblingCompany);
  // The hired faction has no entry at all, since both of its warriors are counted for the hirer.
  EXPECT_EQ(Node(0).FactionCounts(), (OrderedMap<Factions, int>{{OstrelBryx, 3}}));
}

TEST_F(Board, ChangesItsRulersAtTheStepThatSaysSo) {
  Begin({OstrelBryx, FenlowAlliance});
  Place(OstrelBryx, PieceTypes::Warrior, Node(0));
  EXPECT_EQ(Node(0).GetRulingFaction(), OstrelBryx);
  Place(FenlowAlliance, PieceTypes::Warrior, Node(0));
  Place(FenlowAlliance, PieceTypes::Warrior, Node(0));
  Place(FenlowAlliance, PieceTypes::Warrior, Node(1));
  // By count it is now 1 to 2, but the plain call keeps its earlier answer until the rulers are
  // assigned anew.
  EXPECT_EQ(Node(0).GetRulingFaction(), OstrelBryx);

  int fired = 0;
  match->eventReactor.When("NodeRulingFactionsAssigned", Make<AnonymousAction>([&](Context) { ++fired; }, *match));
  const auto stored = [&](int node) { return Node(node).GetAttributeValue(KavonAttributes::RulingFaction); };
  // An empty list means no nodes, unlike the constructor without a list further down, which covers
  // the whole board. The event still fires, hence three times in all.
  Run(Make<AssignNodeRulingFactions>(std::vector<KavonBoardNode*>{}, *match));
  EXPECT_EQ(stored(0), std::nullopt);
  Run(Make<AssignNodeRulingFactions>(std::vector{&Node(0)}, *match));
  EXPECT_EQ(stored(0), FenlowAlliance);
  EXPECT_EQ(stored(1), std::nullopt);
  Run(Make<AssignNodeRulingFactions>(*match));
  EXPECT_EQ(stored(1), FenlowAlliance);
  // A forest gets Invalid stored, which differs from having nothing stored.
  EXPECT_EQ(stored(12), Invalid);
  EXPECT_EQ(fired, 3);
}

TEST_F(Board, KeepsPlayersOutOfTheKeepAndOfScorchedClearings) {
  Begin({MechanicalOstrel, FenlowAlliance});
  Place(MechanicalOstrel, PieceTypes::Token, Node(0)).SetAttribute(KavonAttributes::TokenType, TokenTypes::Keep);
  Create<KavonItem>(*match, ItemTypes::Torch).MoveTo(Node(1));
  const std::vector<KavonBoardNode*> forKeepers = match->playmat->board->NodesCanPlacePiece(Player(MechanicalOstrel));
  const std::vector<KavonBoardNode*> forOthers = match->playmat->board->NodesCanPlacePiece(Player(FenlowAlliance));
  // The torch closes node 1 to both players, while the keep closes node 0 to the one who doesn't
  // own it. The first two entries are enough to show this.
  EXPECT_THAT(std::vector(forKeepers.begin(), forKeepers.begin() + 2), ElementsAre(&Node(0), &Node(2)));
  EXPECT_THAT(std::vector(forOthers.begin(), forOthers.begin() + 2), ElementsAre(&Node(2), &Node(3)));
  EXPECT_FALSE(Node(1).CanMoveInto());
}

TEST_F(Board, NamesAPathByItsEnds) {
  Begin({OstrelBryx, FenlowAlliance});
  const PathSegment path(7, 3);
  EXPECT_EQ(JSON::ToJSON(path), "1198");
  EXPECT_EQ(JSON::Parse<PathSegment>("1198"), path);
  EXPECT_EQ(JSON::Parse<PathSegment>("\"1198\""), path);
  // The path was made from 7 to 3, but its ends come out with the lower index first.
  EXPECT_EQ(path.GetClearings(*match), std::pair(&Node(3), &Node(7)));
  EXPECT_EQ(path.ToString(), "PathSegment(From:3 To:7)");
  EXPECT_EQ(Node(3).ToString(), "BoardNode_3 - Rabbit Clearing (BS: 2, SL: False)");
  EXPECT_EQ(Node(12).ToString(), "BoardNode_12 - Forest");
}

}  // namespace
}  // namespace game
