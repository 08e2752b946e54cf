#pragma once

#include <algorithm>
#include <cstddef>
#include <optional>
#include <stdexcept>
#include <utility>
#include <vector>

#include "client/core/data/versioned_list.h"
#include "foundation/util/ordered_map.h"

namespace client::core {

// A map with a version that increases when its contents change. It keeps the order in which the keys were added. A
// write that changes nothing doesn't increase the version. For read-only access, pass a const reference.
template <class K, class V>
class VersionedMap : public VersionedModel {
 public:
  VersionedMap() = default;
  explicit VersionedMap(OrderedMap<K, V> contents) : data(std::move(contents)) {}

  const OrderedMap<K, V>& Items() const { return data; }
  auto begin() const { return data.begin(); }
  auto end() const { return data.end(); }
  std::size_t size() const { return data.size(); }
  bool empty() const { return data.empty(); }
  bool contains(KeyView<K> key) const { return data.contains(key); }
  // Throws if there is no such key. Find() returns nullptr instead.
  const V& at(KeyView<K> key) const { return data.at(key); }
  const V* Find(KeyView<K> key) const { return data.Find(key); }
  bool ContainsPair(KeyView<K> key, const V& value) const {
    const V* stored = data.Find(key);
    return stored && SameValue(*stored, value);
  }

  // Return all keys or all values as a list. The list has its own version, and is updated when the map changes. It is
  // created by the first call. After that, each change of the map is slower, because it copies all keys or values to
  // the list. Each change then increases the map's version by one. Without such a list, several changes together may
  // increase it by only one.
  const VersionedList<K>& Keys() const { return keys ? *keys : keys.emplace(column<0, K>()); }
  const VersionedList<V>& Values() const { return values ? *values : values.emplace(column<1, V>()); }

  // Throws std::invalid_argument when the key is taken.
  void Add(KeyView<K> key, V value) {
    if (!data.try_emplace(key, std::move(value)).second) throw std::invalid_argument("The map has this key already");
    changed();
  }
  void Set(KeyView<K> key, V value) {
    if (ContainsPair(key, value)) return;
    data[key] = std::move(value);
    changed();
  }
  // The same entries in another order are no change.
  void Set(OrderedMap<K, V> contents) {
    const auto held = [&](const auto& entry) { return ContainsPair(entry.first, entry.second); };
    if (contents.size() == data.size() && std::all_of(contents.begin(), contents.end(), held)) return;
    data = std::move(contents);
    changed();
  }
  // Returns whether the map had the key.
  bool Remove(KeyView<K> key) {
    if (!data.erase(key)) return false;
    changed();
    return true;
  }
  void Clear() { Set({}); }

 private:
  template <std::size_t index, class T>
  std::vector<T> column() const {
    std::vector<T> items;
    items.reserve(data.size());
    for (const auto& entry : data) items.push_back(std::get<index>(entry));
    return items;
  }
  void changed() {
    markDirty();
    if (keys) keys->Set(column<0, K>());
    if (values) values->Set(column<1, V>());
    if (keys || values) Version();
  }

  OrderedMap<K, V> data;
  mutable std::optional<VersionedList<K>> keys;
  mutable std::optional<VersionedList<V>> values;
};

template <class K, class V>
using ReadOnlyVersionedMap = const VersionedMap<K, V>;

}  // namespace client::core
