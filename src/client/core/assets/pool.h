#pragma once

#include <cstddef>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "client/core/core.h"

namespace client::core {

// Keeps items that are no longer used, so that they can be used again. T is a handle, such as a pointer, because items
// are moved in and out.
template <class T>
class Pool {
 public:
  struct Options {
    // Called for each item that is released.
    std::function<void(T&)> reset;
    // The maximum number of unused items, or nullopt for no limit. If an item is released while the pool is full, the
    // pool doesn't keep it, and calls `overflow` with it.
    std::optional<std::size_t> maxPoolSize;
    std::function<void(T&)> overflow;
    std::size_t preloadCount = 0;
    // Returns false for items that have become useless in the pool. These are dropped instead of used again.
    std::function<bool(const T&)> usable;
  };

  // Throws if `preloadCount` is greater than `maxPoolSize`.
  explicit Pool(std::function<T()> constructor, Options given = {})
      : constructor(std::move(constructor)), options(std::move(given)) {
    if (options.maxPoolSize && options.preloadCount > *options.maxPoolSize)
      throw std::out_of_range("Greater than maxPoolSize!");
    while (idle.size() < options.preloadCount) idle.push_back(this->constructor());
  }

  // Returns the item that was released last, or a new one if the pool is empty.
  T Get() {
    while (options.usable && !idle.empty() && !options.usable(idle.back())) idle.pop_back();
    T item = idle.empty() ? constructor() : pop();
    ++spawned;
    return item;
  }
  void Release(T item) {
    --spawned;
    if (options.reset) options.reset(item);
    if (!options.maxPoolSize || idle.size() < *options.maxPoolSize) {
      idle.push_back(std::move(item));
    } else if (options.overflow) {
      options.overflow(item);
    }
  }
  // Removes the unused items from the pool and returns them. Items in use aren't affected.
  std::vector<T> Empty() { return std::exchange(idle, {}); }

  std::string GetStatistics() const {
    return "spawned:" + std::to_string(spawned) + ", unspawned:" + std::to_string(idle.size());
  }

 private:
  T pop() {
    T item = std::move(idle.back());
    idle.pop_back();
    return item;
  }

  std::function<T()> constructor;
  Options options;
  std::vector<T> idle;
  int spawned = 0;
};

}  // namespace client::core
