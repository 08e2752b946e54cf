#pragma once

#include <utility>
#include <vector>

namespace foundation {

// Returns all sequences of `length` elements of the list in which `mayFollow(previous, next)` holds for each element
// and the next one. There are none if `length` is below 1.
template <class T, class MayFollow>
std::vector<std::vector<T>> ChoicesOf(const std::vector<T>& list, int length, MayFollow mayFollow) {
  std::vector<std::vector<T>> choices;
  if (length < 1) return choices;
  for (const T& element : list) choices.push_back({element});
  for (; length > 1; --length) {
    std::vector<std::vector<T>> longer;
    for (const std::vector<T>& choice : choices) {
      for (const T& element : list) {
        if (!mayFollow(choice.back(), element)) continue;
        longer.push_back(choice);
        longer.back().push_back(element);
      }
    }
    choices = std::move(longer);
  }
  return choices;
}

// Returns all strictly ascending sequences of `length` elements of the list. If the list is sorted and has no
// duplicates, they are in dictionary order. There are none if `length` is below 1.
template <class T>
std::vector<std::vector<T>> Combinations(const std::vector<T>& list, int length) {
  return ChoicesOf(list, length, [](const T& last, const T& next) { return last < next; });
}

// Like Combinations(), but an element may be used several times.
template <class T>
std::vector<std::vector<T>> CombinationsWithRepetition(const std::vector<T>& list, int length) {
  return ChoicesOf(list, length, [](const T& last, const T& next) { return !(next < last); });
}

// Returns all ways to take one element from each list. The element from the last list changes fastest. Without any
// lists, there is one way, which is empty.
template <class T>
std::vector<std::vector<T>> CartesianProduct(const std::vector<std::vector<T>>& lists) {
  std::vector<std::vector<T>> ways{{}};
  for (const std::vector<T>& list : lists) {
    std::vector<std::vector<T>> longer;
    for (const std::vector<T>& way : ways) {
      for (const T& element : list) {
        longer.push_back(way);
        longer.back().push_back(element);
      }
    }
    ways = std::move(longer);
  }
  return ways;
}

}  // namespace foundation
