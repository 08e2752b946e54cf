#pragma once

#include <cstdint>

namespace runtime {

// The one source of chance outside the seeded generators of a match: new identifiers, generators that nobody gave a
// seed, the order of seats. It starts from the machine's own randomness. A test that fixes it sees the same ids and
// the same unseeded shuffles in every run.
namespace entropy {

std::uint64_t Next();
void Fix(std::uint64_t seed);

}  // namespace entropy
}  // namespace runtime
