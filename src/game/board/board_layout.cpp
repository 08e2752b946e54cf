/*
 * Holds the fixed data of the two maps and hands out the one asked for. Clearing and Forest turn
 * each table row into a BoardNodeLayout, and GetLayout keeps the finished boards. In both tables a
 * node's index equals its position in the list, and neighbors refer to nodes by that index, so a
 * row can't be moved or inserted without renumbering. Links are written at both ends, so a changed
 * link has to be changed in two rows.
 */
#include "game/board/board_layout.h"

namespace game {
namespace {

using enum Suits;

// One value per clearing, so a clearing can't be both a starting corner and a ruin.
enum Place { Plain, Start, Ruin };

// Splits `place` into the two flags of the layout: Ruin gives false for the start and true for the
// ruin, and Plain gives false for both. Clearings away from the river leave out the last argument
// and get an empty list.
BoardNodeLayout Clearing(int index, Suits suit, int priorityMarker, int buildableSpots, Place place,
                         std::vector<int> neighbors, std::vector<int> riverNeighbors = {}) {
  return {index,          NodeTypes::Clearing,  suit,
          priorityMarker, buildableSpots,       place == Start,
          place == Ruin,  std::move(neighbors), std::move(riverNeighbors)};
}
// A forest has no suit, priority marker, building slots or river links. Its neighbors can be
// clearings as well as other forests.
BoardNodeLayout Forest(int index, std::vector<int> neighbors) {
  return {index, NodeTypes::Forest, Invalid, 0, 0, false, false, std::move(neighbors), {}};
}

// clang-format off

BoardLayout fallBoard() {
  // Clearings are 0 to 11 and forests 12 to 18. The priority markers 1 to 12 are each used once,
  // and each suit has four clearings. The river runs 1, 3, 6, 9, 11; its links are kept out of the
  // ordinary neighbors, so 3 and 6 are joined by river only. Opposite corners are listed in both
  // directions, and name the four Start clearings.
  return {
      .nodes = {
          //     index  suit priority slots place  neighbors                              river
          Clearing( 0, Fox,     1,  1, Start, {1, 3, 4, 12, 13}),
          Clearing( 1, Rabbit,  5,  2, Plain, {0, 2, 12},                             {3}),
          Clearing( 2, Mouse,   2,  2, Start, {1, 3, 7, 12, 14}),
          Clearing( 3, Rabbit, 10,  2, Ruin,  {0, 2, 5, 12, 13, 14},                  {1, 6}),
          Clearing( 4, Mouse,   9,  2, Plain, {0, 5, 11, 13, 15}),
          Clearing( 5, Fox,    12,  2, Ruin,  {3, 4, 6, 9, 11, 13, 14, 15, 16, 17}),
          Clearing( 6, Mouse,  11,  3, Ruin,  {5, 7, 8, 14, 17, 18},                  {3, 9}),
          Clearing( 7, Fox,     6,  2, Ruin,  {2, 6, 8, 14, 18}),
          Clearing( 8, Rabbit,  3,  1, Start, {6, 7, 9, 17, 18}),
          Clearing( 9, Mouse,   7,  2, Plain, {5, 8, 10, 16, 17},                     {6, 11}),
          Clearing(10, Fox,     8,  2, Plain, {9, 11, 16}),
          Clearing(11, Rabbit,  4,  1, Start, {4, 5, 10, 15, 16},                     {9}),
          Forest(12, {0, 1, 2, 3, 13, 14}),
          Forest(13, {0, 3, 4, 5, 12, 14, 15}),
          Forest(14, {2, 3, 5, 6, 7, 12, 13, 17, 18}),
          Forest(15, {4, 5, 11, 13, 16}),
          Forest(16, {5, 9, 10, 11, 15, 17}),
          Forest(17, {5, 6, 8, 9, 14, 16, 18}),
          Forest(18, {6, 7, 8, 14, 17}),
      },
      .oppositeCorners = {{0, 8}, {8, 0}, {2, 11}, {11, 2}},
      .alwaysRandomizesSuits = false,
  };
}

BoardLayout winterBoard() {
  // Follows the same rules as the fall board, but with one more forest, so the indexes go up to
  // 19. The river runs 4, 5, 6, 7.
  return {
      .nodes = {
          //     index  suit priority slots place  neighbors                              river
          Clearing( 0, Fox,     1,  1, Start, {1, 6, 7, 12, 13}),
          Clearing( 1, Rabbit,  5,  2, Plain, {0, 2, 13}),
          Clearing( 2, Mouse,   6,  2, Plain, {1, 3, 13}),
          Clearing( 3, Rabbit,  2,  1, Start, {2, 4, 5, 13, 14}),
          Clearing( 4, Mouse,   7,  1, Plain, {3, 11, 14, 15},                        {5}),
          Clearing( 5, Fox,    12,  3, Ruin,  {3, 10, 11, 13, 14, 15, 16, 17},        {4, 6}),
          Clearing( 6, Mouse,  11,  3, Ruin,  {0, 8, 9, 12, 13, 17, 18, 19},          {5, 7}),
          Clearing( 7, Fox,    10,  1, Plain, {0, 8, 12, 19},                         {6}),
          Clearing( 8, Rabbit,  4,  2, Start, {6, 7, 9, 18, 19}),
          Clearing( 9, Mouse,   9,  2, Ruin,  {6, 8, 10, 17, 18}),
          Clearing(10, Fox,     8,  2, Ruin,  {5, 9, 11, 16, 17}),
          Clearing(11, Rabbit,  3,  2, Start, {4, 5, 10, 15, 16}),
          Forest(12, {0, 6, 7, 13, 19}),
          Forest(13, {0, 1, 2, 3, 5, 6, 12, 14, 17}),
          Forest(14, {3, 4, 5, 13, 15}),
          Forest(15, {4, 5, 11, 14, 16}),
          Forest(16, {5, 10, 11, 15, 17}),
          Forest(17, {5, 6, 9, 10, 13, 16, 18}),
          Forest(18, {6, 8, 9, 17, 19}),
          Forest(19, {6, 7, 8, 12, 18}),
      },
      .oppositeCorners = {{0, 11}, {11, 0}, {3, 8}, {8, 3}},
      .alwaysRandomizesSuits = true,
  };
}

// clang-format on

}  // namespace

// Both boards are built on the first call and kept until the program ends, so the returned
// reference stays valid. Any map other than Winter gets the fall board.
const BoardLayout& GetLayout(MapLayout map) {
  static const BoardLayout fall = fallBoard();
  static const BoardLayout winter = winterBoard();
  return map == MapLayout::Winter ? winter : fall;
}

}  // namespace game
