#pragma once

#include <string>
#include <vector>

namespace client::match {

// Where the pictures and counts on the board of the running match tell something else than the client's tree: the
// pieces, the suit, the ruler and the free slots of each clearing, and who is in each forest. Ask while nothing moves.
// One line for each, such as "Clearing3 shows 2 of art/warriors/VessaCult, not 3".
std::vector<std::string> BoardDifferences();

}  // namespace client::match
