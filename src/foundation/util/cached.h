#pragma once

#include <functional>
#include <optional>
#include <utility>

namespace foundation {

// A value that is made when it is first asked for, and kept until it is invalidated.
template <class T>
class Cached {
 public:
  explicit Cached(std::function<T()> generator) : generator(std::move(generator)) {}

  const T& Get() {
    if (!cache) cache.emplace(generator());
    return *cache;
  }
  void Invalidate() { cache.reset(); }

 private:
  std::function<T()> generator;
  std::optional<T> cache;
};

}  // namespace foundation
