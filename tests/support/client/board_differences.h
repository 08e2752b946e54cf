#pragma once

#include <string>
#include <vector>

namespace client::match {

// Returns where the pictures and counts on the board of the running match differ from the client's tree of entities,
// one line for each difference, such as "Clearing3 shows 2 of art/warriors/VessaCult, not 3". Compares the pieces, the
// suit, the ruler and the free slots of each clearing, and who is in each forest. Call this while nothing moves.
std::vector<std::string> BoardDifferences();

}  // namespace client::match
