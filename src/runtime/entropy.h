#pragma once

#include <cstdint>

namespace runtime {

// Random numbers for everything outside the seeded generators of a match, such as new identifiers, generators without a
// given seed, and animations. They start from the machine's own randomness. After Fix(), a test gets the same ids and
// the same unseeded shuffles in every run.
namespace entropy {

std::uint64_t Next();
void Fix(std::uint64_t seed);

}  // namespace entropy
}  // namespace runtime
