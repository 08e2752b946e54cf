#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <utility>
#include <vector>

#include "client/core/data/same_value.h"
#include "foundation/attributes/versioned_model.h"

namespace client::core {

// A list with a version that increases when its contents change. Any number of changes between two reads of the version
// increase it by one, and a write that changes nothing doesn't increase it. For read-only access, pass a const
// reference.
//
// An index outside the list throws std::out_of_range and changes nothing.
template <class T>
class VersionedList : public VersionedModel {
 public:
  VersionedList() = default;
  explicit VersionedList(std::vector<T> contents) : data(std::move(contents)) {}

  std::uint64_t Version() const override { return VersionedModel::Version() + marks; }
  // Increases the version at once, by one. Use it for a change that the list can't notice, such as one inside an
  // element. It is const, so that readers can call it, too.
  void MarkDirty() const { ++marks; }

  const std::vector<T>& Items() const { return data; }
  auto begin() const { return data.begin(); }
  auto end() const { return data.end(); }
  std::size_t size() const { return data.size(); }
  bool empty() const { return data.empty(); }
  decltype(auto) operator[](std::size_t index) const { return data.at(index); }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }
  // -1 when it isn't there.
  int IndexOf(const T& item) const {
    for (std::size_t i = 0; i < data.size(); ++i)
      if (SameValue(data[i], item)) return static_cast<int>(i);
    return -1;
  }

  void Add(T item) { Insert(data.size(), std::move(item)); }
  // Counts as a change even when there is nothing to add.
  void AddRange(std::vector<T> items) {
    for (auto&& item : items) data.push_back(std::move(item));
    markDirty();
  }
  void Insert(std::size_t index, T item) {
    if (index > data.size()) throw std::out_of_range("No such place in the list");
    data.insert(data.begin() + index, std::move(item));
    markDirty();
  }
  void RemoveAt(std::size_t index) {
    if (index >= data.size()) throw std::out_of_range("No such place in the list");
    data.erase(data.begin() + index);
    markDirty();
  }
  // Removes the first item that is equal, and returns whether there was one.
  bool Remove(const T& item) {
    const int index = IndexOf(item);
    if (index >= 0) RemoveAt(index);
    return index >= 0;
  }
  void Clear() {
    if (!data.empty()) markDirty();
    data.clear();
  }

  void SetAt(std::size_t index, T item) {
    if (SameValue<T>(data.at(index), item)) return;
    data[index] = std::move(item);
    markDirty();
  }
  void Set(std::vector<T> contents) {
    if (std::equal(data.begin(), data.end(), contents.begin(), contents.end(), SameValue<T>)) return;
    data = std::move(contents);
    markDirty();
  }
  // Equal items keep their order.
  template <class Less = std::less<>>
  void Sort(Less less = {}) {
    if (std::is_sorted(data.begin(), data.end(), less)) return;
    std::stable_sort(data.begin(), data.end(), less);
    markDirty();
  }

 private:
  std::vector<T> data;
  mutable std::uint64_t marks = 0;
};

template <class T>
using ReadOnlyVersionedList = const VersionedList<T>;

}  // namespace client::core
