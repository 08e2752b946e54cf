#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/core/core.h"

namespace client::core {

// Creates objects of subclasses of Base, which are chosen by keywords, called flavors. Args are the parameters of their
// constructors.
//
//   FlavoredClassFactory<SelectionCommand, NodePtr, bool> commands;
//   commands.Register<SelectClearing>({"Move", "Battle"});
//   commands.Create({node->Kind()}, node, fromCancel);
template <class Base, class... Args>
class FlavoredClassFactory {
 public:
  // Registering a class again does nothing.
  template <class T>
  void Register(std::vector<std::string> flavors) {
    for (const Entry& entry : entries)
      if (entry.make == &make<T>) return;
    std::sort(flavors.begin(), flavors.end());
    flavors.erase(std::unique(flavors.begin(), flavors.end()), flavors.end());
    entries.push_back({std::move(flavors), &make<T>});
  }

  // Creates an object of a class that is registered for any of the flavors. If there are several, takes the one with
  // the most registered flavors, or the first of equal ones. Returns nullptr if there is none.
  std::shared_ptr<Base> Create(const std::vector<std::string>& flavors, Args... args) const {
    const Entry* best = nullptr;
    for (const Entry& entry : entries) {
      if (best && entry.flavors.size() <= best->flavors.size()) continue;
      if (std::ranges::find_first_of(entry.flavors, flavors) != entry.flavors.end()) best = &entry;
    }
    return best ? best->make(std::forward<Args>(args)...) : nullptr;
  }

 private:
  struct Entry {
    std::vector<std::string> flavors;
    std::shared_ptr<Base> (*make)(Args...);
  };

  template <class T>
  static std::shared_ptr<Base> make(Args... args) {
    return std::make_shared<T>(std::forward<Args>(args)...);
  }

  std::vector<Entry> entries;
};

}  // namespace client::core
