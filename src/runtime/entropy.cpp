/*
 * Keeps one 64-bit generator for the whole process, created and seeded at first use; a mutex lets
 * any thread draw from it or reseed it.
 */
#include "runtime/entropy.h"

#include <mutex>
#include <random>

namespace runtime::entropy {
namespace {

struct Source {
  std::mutex lock;
  std::mt19937_64 generator{(std::uint64_t{std::random_device{}()} << 32) | std::random_device{}()};
};

Source& source() {
  static Source source;
  return source;
}

}  // namespace

std::uint64_t Next() {
  std::scoped_lock hold(source().lock);
  return source().generator();
}

void Fix(std::uint64_t seed) {
  std::scoped_lock hold(source().lock);
  source().generator.seed(seed);
}

}  // namespace runtime::entropy
