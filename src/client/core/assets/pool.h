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

// Things that come and go often, kept for their next use. T is a handle, such as a pointer: it is moved in and out.
template <class T>
class Pool {
 public:
  struct Options {
    // Done to each item that is released.
    std::function<void(T&)> reset;
    // How many may wait, and what becomes of one more.
    std::optional<std::size_t> maxPoolSize;
    std::function<void(T&)> overflow;
    std::size_t preloadCount = 0;
    // Passes over items that have become useless while they waited.
    std::function<bool(const T&)> usable;
  };

  // Throws when more are to be preloaded than may wait.
  explicit Pool(std::function<T()> constructor, Options given = {})
      : constructor(std::move(constructor)), options(std::move(given)) {
    if (options.maxPoolSize && options.preloadCount > *options.maxPoolSize)
      throw std::out_of_range("Greater than maxPoolSize!");
    while (idle.size() < options.preloadCount) idle.push_back(this->constructor());
  }

  // The one that was released last, or a new one.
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
  // Gives up those that wait. Those in use stay with their users.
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
