#pragma once

#include <algorithm>
#include <compare>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "foundation/foundation.h"

namespace foundation {

// The type in which a key is passed to a look-up. For strings it is string_view, so that no string has to be built.
template <class K>
using KeyView = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K&>;

// The common part of OrderedMap and OrderedSet: items in the order they were added, found by their key.
//
// A small table is searched item by item. With more than `smallSize` items, it gets a hash table of their positions.
template <class Item, class K, class KeyOf>
class OrderedTable {
 public:
  static constexpr std::size_t none = -1;

  const std::vector<Item>& Items() const { return items; }
  std::vector<Item>& Items() { return items; }

  // The position of the item with this key, or `none`.
  std::size_t Find(KeyView<K> key) const {
    if (slots.empty()) {
      auto found = std::find_if(items.begin(), items.end(), [&](const Item& item) { return KeyOf()(item) == key; });
      return found == items.end() ? none : found - items.begin();
    }
    const std::uint32_t hash = hashOf(key);
    for (std::size_t at = homeOf(hash); slots[at].position != free; at = next(at)) {
      if (slots[at].hash == hash && KeyOf()(items[slots[at].position]) == key) return slots[at].position;
    }
    return none;
  }

  // Adds an item. Its key must not be in the table yet.
  void Append(Item item) {
    items.push_back(std::move(item));
    if (items.size() <= smallSize && slots.empty()) return;
    if (items.size() * 2 > slots.size()) {
      Reindex();
    } else {
      enter(items.size() - 1);
    }
  }

  // Takes an item out; those behind it move up.
  void Erase(std::size_t position) {
    if (!slots.empty()) leave(position);
    items.erase(items.begin() + position);
  }

  // Rebuilds the hash table. Must be called whenever items were moved or removed through Items().
  void Reindex() {
    slots.clear();
    if (items.size() <= smallSize) return;
    shift = 32;
    std::size_t size = 1;
    for (; size < items.size() * 3; size *= 2) --shift;
    slots.resize(size);
    for (std::size_t position = 0; position < items.size(); ++position) enter(position);
  }

 private:
  static constexpr std::size_t smallSize = 8;
  static constexpr std::uint32_t free = -1;

  // Open addressing: the hash of an item determines its home slot. If that was taken, the item is in the next slot that
  // was free.
  struct Slot {
    std::uint32_t hash = 0;
    std::uint32_t position = free;
  };

  // The standard hash of a number is often the number itself; the multiplication spreads it over the upper bits.
  static std::uint32_t hashOf(KeyView<K> key) {
    return std::hash<std::remove_cvref_t<KeyView<K>>>()(key) * std::uint64_t{0x9E3779B97F4A7C15} >> 32;
  }
  std::size_t homeOf(std::uint32_t hash) const { return hash >> shift; }
  std::size_t next(std::size_t at) const { return (at + 1) & (slots.size() - 1); }

  void enter(std::size_t position) {
    const std::uint32_t hash = hashOf(KeyOf()(items[position]));
    std::size_t at = homeOf(hash);
    while (slots[at].position != free) at = next(at);
    slots[at] = {hash, static_cast<std::uint32_t>(position)};
  }

  void leave(std::size_t position) {
    std::size_t gap = homeOf(hashOf(KeyOf()(items[position])));
    while (slots[gap].position != position) gap = next(gap);
    // A search stops at a free slot. So later entries that a search would no longer reach move into the gap.
    const std::size_t mask = slots.size() - 1;
    for (std::size_t at = next(gap); slots[at].position != free; at = next(at)) {
      if (((at - homeOf(slots[at].hash)) & mask) < ((at - gap) & mask)) continue;
      slots[gap] = slots[at];
      gap = at;
    }
    slots[gap] = {};
    for (Slot& slot : slots) {
      if (slot.position != free && slot.position > position) --slot.position;
    }
  }

  std::vector<Item> items;
  std::vector<Slot> slots;
  int shift = 32;
};

// A map that is walked in the order in which its keys were added.
//
//   OrderedMap<std::string, int> scores;
//   scores["fox"] = 3;
//   if (const int* score = scores.Find("fox")) ...
//   for (auto& [name, score] : scores) ...
//
// Erasing a key keeps the order of the others; a key that is added again stands last. An entry stays where it is in
// memory until it is erased, so a reference to a value outlives additions and other erasures. Iterators don't.
// Erasing takes time proportional to the size.
template <class K, class V>
class OrderedMap {
 public:
  using key_type = K;
  using mapped_type = V;
  using value_type = std::pair<const K, V>;
  using size_type = std::size_t;

 private:
  using EntryPtr = std::unique_ptr<value_type>;

  template <class Entry>
  class Iterator {
   public:
    using iterator_category = std::random_access_iterator_tag;
    using difference_type = std::ptrdiff_t;
    using value_type = OrderedMap::value_type;
    using pointer = Entry*;
    using reference = Entry&;

    Iterator() = default;
    explicit Iterator(const EntryPtr* at) : at(at) {}
    operator Iterator<const Entry>() const { return Iterator<const Entry>(at); }

    Entry& operator*() const { return **at; }
    Entry* operator->() const { return at->get(); }
    Entry& operator[](std::ptrdiff_t steps) const { return *at[steps]; }

    Iterator& operator+=(std::ptrdiff_t steps) { return at += steps, *this; }
    Iterator& operator-=(std::ptrdiff_t steps) { return at -= steps, *this; }
    Iterator& operator++() { return *this += 1; }
    Iterator& operator--() { return *this -= 1; }
    Iterator operator++(int) { return Iterator(at++); }
    Iterator operator--(int) { return Iterator(at--); }
    friend Iterator operator+(Iterator from, std::ptrdiff_t steps) { return from += steps; }
    friend Iterator operator+(std::ptrdiff_t steps, Iterator from) { return from += steps; }
    friend Iterator operator-(Iterator from, std::ptrdiff_t steps) { return from -= steps; }
    friend std::ptrdiff_t operator-(Iterator to, Iterator from) { return to.at - from.at; }
    friend auto operator<=>(const Iterator&, const Iterator&) = default;

   private:
    const EntryPtr* at = nullptr;
  };

 public:
  using iterator = Iterator<value_type>;
  using const_iterator = Iterator<const value_type>;

  OrderedMap() = default;
  // Of entries with equal keys the first is kept.
  OrderedMap(std::initializer_list<value_type> entries) : OrderedMap(entries.begin(), entries.end()) {}
  template <std::input_iterator From, std::sentinel_for<From> To>
  OrderedMap(From from, To to) {
    for (; from != to; ++from) try_emplace(from->first, from->second);
  }
  OrderedMap(const OrderedMap& other) : OrderedMap(other.begin(), other.end()) {}
  OrderedMap(OrderedMap&& other) noexcept = default;
  OrderedMap& operator=(const OrderedMap& other) { return *this = OrderedMap(other); }
  OrderedMap& operator=(OrderedMap&& other) noexcept = default;

  std::size_t size() const { return table.Items().size(); }
  bool empty() const { return table.Items().empty(); }

  iterator begin() { return iterator(table.Items().data()); }
  iterator end() { return begin() + size(); }
  const_iterator begin() const { return const_iterator(table.Items().data()); }
  const_iterator end() const { return begin() + size(); }

  // Returns the value of a key, or nullptr.
  V* Find(KeyView<K> key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
  const V* Find(KeyView<K> key) const {
    const std::size_t position = table.Find(key);
    return position == table.none ? nullptr : &table.Items()[position]->second;
  }
  bool contains(KeyView<K> key) const { return table.Find(key) != table.none; }

  // The value of a key that must be there; std::out_of_range is thrown when it isn't.
  V& at(KeyView<K> key) { return const_cast<V&>(std::as_const(*this).at(key)); }
  const V& at(KeyView<K> key) const {
    if (const V* value = Find(key)) return *value;
    throw std::out_of_range("OrderedMap: no such key");
  }

  // The value of a key, or another one when the key is missing.
  V GetOrElse(KeyView<K> key, V otherwise) const {
    const V* value = Find(key);
    return value ? *value : std::move(otherwise);
  }

  // The value of a key, which is added with an empty value when it is missing.
  V& operator[](KeyView<K> key) { return try_emplace(key).first->second; }

  // Adds a key with a value made of the arguments. If the key exists already, changes nothing and returns false.
  template <class... Args>
  std::pair<iterator, bool> try_emplace(KeyView<K> key, Args&&... args) {
    const std::size_t position = table.Find(key);
    if (position != table.none) return {begin() + position, false};
    table.Append(std::make_unique<value_type>(std::piecewise_construct, std::forward_as_tuple(key),
                                              std::forward_as_tuple(std::forward<Args>(args)...)));
    return {end() - 1, true};
  }

  // Erases a key, and returns whether it existed.
  bool erase(KeyView<K> key) {
    const std::size_t position = table.Find(key);
    if (position == table.none) return false;
    table.Erase(position);
    return true;
  }
  void clear() { table = {}; }

  // Erases every entry that the condition holds for, and returns their number.
  template <class Condition>
  friend std::size_t erase_if(OrderedMap& map, Condition condition) {
    const std::size_t erased =
        std::erase_if(map.table.Items(), [&](const EntryPtr& entry) { return condition(std::as_const(*entry)); });
    if (erased) map.table.Reindex();
    return erased;
  }

  // Equal maps hold equal entries in the same order.
  friend bool operator==(const OrderedMap& left, const OrderedMap& right) {
    return std::equal(left.begin(), left.end(), right.begin(), right.end());
  }

 private:
  struct KeyOf {
    const K& operator()(const EntryPtr& entry) const { return entry->first; }
  };

  OrderedTable<EntryPtr, K, KeyOf> table;
};

// A set that is walked in the order in which its values were added. Its values can't be changed, only erased.
template <class T>
class OrderedSet {
 public:
  using value_type = T;
  using size_type = std::size_t;
  using const_iterator = typename std::vector<T>::const_iterator;
  using iterator = const_iterator;

  OrderedSet() = default;
  OrderedSet(std::initializer_list<T> values) : OrderedSet(values.begin(), values.end()) {}
  template <std::input_iterator From, std::sentinel_for<From> To>
  OrderedSet(From from, To to) {
    for (; from != to; ++from) insert(*from);
  }

  std::size_t size() const { return table.Items().size(); }
  bool empty() const { return table.Items().empty(); }
  const_iterator begin() const { return table.Items().begin(); }
  const_iterator end() const { return table.Items().end(); }
  bool contains(KeyView<T> value) const { return table.Find(value) != table.none; }

  // Adds a value. If the set contains it already, changes nothing and returns false.
  bool insert(T value) {
    if (contains(value)) return false;
    table.Append(std::move(value));
    return true;
  }
  // Erases a value, and returns whether the set contained it.
  bool erase(KeyView<T> value) {
    const std::size_t position = table.Find(value);
    if (position == table.none) return false;
    table.Erase(position);
    return true;
  }
  void clear() { table = {}; }

  // Erases every value that the condition holds for, and returns their number.
  template <class Condition>
  friend std::size_t erase_if(OrderedSet& set, Condition condition) {
    const std::size_t erased = std::erase_if(set.table.Items(), condition);
    if (erased) set.table.Reindex();
    return erased;
  }

  // Equal sets hold equal values in the same order.
  friend bool operator==(const OrderedSet& left, const OrderedSet& right) {
    return std::equal(left.begin(), left.end(), right.begin(), right.end());
  }

 private:
  OrderedTable<T, T, std::identity> table;
};

}  // namespace foundation
