#pragma once

#include <utility>
#include <vector>

namespace foundation {

// All choices of so many elements in which each may follow the one before it.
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

// All ascending choices of so many elements, each one used once. Of a sorted list without repeats they come in
// dictionary order. A choice of nothing doesn't count.
template <class T>
std::vector<std::vector<T>> Combinations(const std::vector<T>& list, int length) {
  return ChoicesOf(list, length, [](const T& last, const T& next) { return last < next; });
}

// The same, where an element may be used again.
template <class T>
std::vector<std::vector<T>> CombinationsWithRepetition(const std::vector<T>& list, int length) {
  return ChoicesOf(list, length, [](const T& last, const T& next) { return !(next < last); });
}

// All ways to take one element of each list. The last list varies fastest; of no lists there is one, empty way.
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
