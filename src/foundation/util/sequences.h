#pragma once

#include <algorithm>
#include <functional>
#include <iterator>
#include <ranges>
#include <utility>
#include <vector>

#include "foundation/util/ordered_map.h"

// Functions for sequences that std doesn't have. Those that return a list make a new one, never a view.
//
// There is no function here for what is as short with std:
//   is it empty                       list.empty()
//   a sequence of one element         std::vector{element}, std::views::single(element)
//   some of the elements, converted   std::views::filter, std::views::transform
//   the first few that match          std::views::filter | std::views::take
//   is an element in the list         std::ranges::find; or keep an OrderedSet
//   the same elements in any order    std::ranges::is_permutation
//   an element as another type        if (auto* card = dynamic_cast<Card*>(entity)) ...
//   the value of an optional, if any  if (optional) list.push_back(*optional)
//   a map's value, or another one     const V* found = map.Find(key); found ? *found : otherwise()
//   greatest, least                   extremes.h
namespace foundation {

// The position of the first element that the condition holds for, or -1.
template <class Sequence, class Condition>
int FirstIndexOf(Sequence&& sequence, Condition condition) {
  int index = 0;
  for (auto&& element : sequence) {
    if (std::invoke(condition, element)) return index;
    ++index;
  }
  return -1;
}

// Returns the first element for each different key, in the order of the sequence.
template <class Sequence, class Key>
auto DistinctBy(Sequence&& sequence, Key key) {
  std::vector<std::ranges::range_value_t<Sequence>> distinct;
  OrderedSet<std::remove_cvref_t<std::invoke_result_t<Key&, std::ranges::range_reference_t<Sequence>>>> seen;
  for (auto&& element : sequence) {
    if (seen.insert(std::invoke(key, element))) distinct.push_back(element);
  }
  return distinct;
}

// Returns the elements of both lists in turn, beginning with the first one of `first`. When one list runs out, the rest
// of the other follows.
template <class T>
std::vector<T> Interleave(const std::vector<T>& first, const std::vector<T>& second) {
  std::vector<T> both;
  for (std::size_t i = 0; i < std::max(first.size(), second.size()); ++i) {
    if (i < first.size()) both.push_back(first[i]);
    if (i < second.size()) both.push_back(second[i]);
  }
  return both;
}

// Returns `root` and all nodes below it. Each node comes after all that are below it. The tree must have no cycles.
template <class T, class Children>
std::vector<T> PostOrderTraversal(T root, const Children& childrenOf) {
  std::vector<T> nodes;
  const auto visit = [&](const auto& visit, T node) -> void {
    for (auto&& child : std::invoke(childrenOf, node)) visit(visit, child);
    nodes.push_back(std::move(node));
  };
  visit(visit, std::move(root));
  return nodes;
}

// Returns the list without the elements of `toRemove`. Each of these removes only the first equal element.
template <class T, class Sequence>
std::vector<T> Without(std::vector<T> list, Sequence&& toRemove) {
  for (auto&& element : toRemove) {
    const auto found = std::ranges::find(list, element);
    if (found != list.end()) list.erase(found);
  }
  return list;
}

}  // namespace foundation
