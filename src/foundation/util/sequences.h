#pragma once

#include <algorithm>
#include <functional>
#include <iterator>
#include <ranges>
#include <utility>
#include <vector>

#include "foundation/util/ordered_map.h"

// What std doesn't have for sequences. Everything here answers with a list of its own, made at the call.
//
// For the rest, std says it as shortly:
//   is it empty                       list.empty()
//   a sequence of one element         std::vector{element}, std::views::single(element)
//   some of them, mapped              std::views::filter, std::views::transform
//   the first few that match          std::views::filter | std::views::take
//   is it in there                    std::ranges::find; or keep an OrderedSet
//   the same elements in any order    std::ranges::is_permutation
//   as another type, if it is one     if (auto* card = dynamic_cast<Card*>(entity)) ...
//   what an optional holds, as a list if (optional) list.push_back(*optional)
//   what a map has, or something else const V* found = map.Find(key); found ? *found : otherwise()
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

// The elements with different keys: the first of each key.
template <class Sequence, class Key>
auto DistinctBy(Sequence&& sequence, Key key) {
  std::vector<std::ranges::range_value_t<Sequence>> distinct;
  OrderedSet<std::remove_cvref_t<std::invoke_result_t<Key&, std::ranges::range_reference_t<Sequence>>>> seen;
  for (auto&& element : sequence) {
    if (seen.insert(std::invoke(key, element))) distinct.push_back(element);
  }
  return distinct;
}

// One of the first, one of the second and so on; when one runs out, the rest of the other.
template <class T>
std::vector<T> Interleave(const std::vector<T>& first, const std::vector<T>& second) {
  std::vector<T> both;
  for (std::size_t i = 0; i < std::max(first.size(), second.size()); ++i) {
    if (i < first.size()) both.push_back(first[i]);
    if (i < second.size()) both.push_back(second[i]);
  }
  return both;
}

// A tree in which each node comes after all that is below it. There must be no rings.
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

// The list with one equal element less for each one to remove.
template <class T, class Sequence>
std::vector<T> Without(std::vector<T> list, Sequence&& toRemove) {
  for (auto&& element : toRemove) {
    const auto found = std::ranges::find(list, element);
    if (found != list.end()) list.erase(found);
  }
  return list;
}

}  // namespace foundation
