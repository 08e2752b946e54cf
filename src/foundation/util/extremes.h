#pragma once

#include <optional>
#include <ranges>
#include <stdexcept>
#include <utility>
#include <vector>

#include "foundation/util/comparison.h"

// Functions for the greatest and the least element of a sequence, by a comparer (see comparison.h). If several elements
// tie, the first one is returned, unless a function says otherwise. Each function goes through the sequence once, and
// calls the comparer with the next element and the best one so far.
namespace foundation {

template <class Sequence, class C>
std::optional<std::ranges::range_value_t<Sequence>> FirstMaxBy(Sequence&& sequence, const C& comparer) {
  std::optional<std::ranges::range_value_t<Sequence>> best;
  for (auto&& element : sequence) {
    if (!best || comparer(element, *best) > 0) best.emplace(element);
  }
  return best;
}

// MaxBy() and MinBy() throw std::logic_error for an empty sequence.
template <class Sequence, class C>
auto MaxBy(Sequence&& sequence, const C& comparer) {
  if (auto best = FirstMaxBy(sequence, comparer)) return *std::move(best);
  throw std::logic_error("No elements in IEnumerable for MaxBy");
}
template <class Sequence, class C>
auto MinBy(Sequence&& sequence, const C& comparer) {
  if (auto best = FirstMaxBy(sequence, Descending(comparer))) return *std::move(best);
  throw std::logic_error("No elements in IEnumerable for MinBy");
}

// Like MaxBy() and MinBy(), but these return `otherwise` for an empty sequence. `otherwise` is never compared with the
// elements.
template <class Sequence, class C>
auto MaxByOrElse(Sequence&& sequence, const C& comparer, std::ranges::range_value_t<Sequence> otherwise = {}) {
  return FirstMaxBy(sequence, comparer).value_or(std::move(otherwise));
}
template <class Sequence, class C>
auto MinByOrElse(Sequence&& sequence, const C& comparer, std::ranges::range_value_t<Sequence> otherwise = {}) {
  return FirstMaxBy(sequence, Descending(comparer)).value_or(std::move(otherwise));
}

// Like MaxByOrElse() and MinByOrElse(), but by the natural order of the elements.
template <class Sequence>
auto MaxOrElse(Sequence&& sequence, std::ranges::range_value_t<Sequence> otherwise) {
  return MaxByOrElse(sequence, NaturalOrder(), std::move(otherwise));
}
template <class Sequence>
auto MinOrElse(Sequence&& sequence, std::ranges::range_value_t<Sequence> otherwise) {
  return MinByOrElse(sequence, NaturalOrder(), std::move(otherwise));
}

// AllMaxBy() returns the greatest element and all others that tie with it, in the order of the sequence. AllMinBy()
// does this for the least element.
template <class Sequence, class C>
auto AllMaxBy(Sequence&& sequence, const C& comparer) {
  std::vector<std::ranges::range_value_t<Sequence>> best;
  for (auto&& element : sequence) {
    const std::weak_ordering order = best.empty() ? std::weak_ordering::equivalent : comparer(element, best.front());
    if (order > 0) best.clear();
    if (order >= 0) best.push_back(element);
  }
  return best;
}
template <class Sequence, class C>
auto AllMinBy(Sequence&& sequence, const C& comparer) {
  return AllMaxBy(sequence, Descending(comparer));
}

// The greatest element, if no other ties with it.
template <class Sequence, class C>
std::optional<std::ranges::range_value_t<Sequence>> SingleMaxBy(Sequence&& sequence, const C& comparer) {
  auto best = AllMaxBy(sequence, comparer);
  if (best.size() != 1) return std::nullopt;
  return std::move(best.front());
}

}  // namespace foundation
