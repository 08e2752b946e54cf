#pragma once

#include <algorithm>
#include <functional>
#include <utility>

#include "foundation/attributes/versioned_model.h"
#include "foundation/util/ordered_map.h"

namespace foundation {

// A set with a version, which grows when the contents change. For read-only access, pass a const reference.
template <class T>
class VersionedSet : public VersionedModel {
 public:
  VersionedSet() = default;
  explicit VersionedSet(OrderedSet<T> contents) : data(std::move(contents)) {}

  const OrderedSet<T>& Items() const { return data; }

  // Each of these functions returns whether the contents have changed.
  bool Add(T item) { return changed(data.insert(std::move(item))); }
  bool Remove(KeyView<T> item) { return changed(data.erase(item)); }
  bool Clear() { return Set({}); }
  // Replaces the contents. Does nothing if `contents` has the same items, in whatever order.
  bool Set(OrderedSet<T> contents) {
    if (contents.size() == data.size() && std::ranges::all_of(contents, in(data))) return false;
    data = std::move(contents);
    return changed(true);
  }
  bool UnionWith(OrderedSet<T> other) {
    return changed(std::ranges::count_if(other, [&](const T& item) { return data.insert(item); }) > 0);
  }
  bool ExceptWith(OrderedSet<T> other) { return changed(erase_if(data, in(other)) > 0); }
  bool IntersectWith(OrderedSet<T> other) { return changed(erase_if(data, std::not_fn(in(other))) > 0); }

 private:
  static auto in(const OrderedSet<T>& set) {
    return [&set](const T& item) { return set.contains(item); };
  }
  bool changed(bool yes) {
    if (yes) markDirty();
    return yes;
  }

  OrderedSet<T> data;
};

}  // namespace foundation
