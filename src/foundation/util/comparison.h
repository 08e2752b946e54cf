#pragma once

#include <compare>
#include <functional>
#include <utility>

// Comparers: orders that are put together from keys.
//
//   const auto weakestFirst = ThenBy(OrderingOn(&Player::Score), Descending(OrderingOn(&Player::Seat)));
//   std::ranges::stable_sort(players, Before(weakestFirst));
//   Player* weakest = MinBy(players, weakestFirst);        // see extremes.h
//
// A comparer answers how x stands to y: below zero when x comes first, zero when they tie, above zero when x comes
// last. Whoever needs only one ascending key can leave it to std: std::ranges::stable_sort(players, {},
// &Player::Score).
namespace foundation {

// A comparer of any making, for fields and for functions that are no templates.
template <class T>
using Comparer = std::function<std::weak_ordering(const T&, const T&)>;

// The order that a type has by itself: numbers ascending, false before true, enums by their numbers.
struct NaturalOrder {
  template <class T>
  std::weak_ordering operator()(const T& x, const T& y) const {
    return std::compare_weak_order_fallback(x, y);
  }
};

// Orders by what a mapping makes of each element: a function, or a pointer to a member.
template <class KeyComparer, class Mapping>
auto MappedFrom(KeyComparer comparer, Mapping mapping) {
  return [comparer = std::move(comparer), mapping = std::move(mapping)](const auto& x, const auto& y) {
    const auto& xKey = std::invoke(mapping, x);
    const auto& yKey = std::invoke(mapping, y);
    return comparer(xKey, yKey);
  };
}
template <class Mapping>
auto OrderingOn(Mapping mapping) {
  return MappedFrom(NaturalOrder(), std::move(mapping));
}

// The first comparer decides; each further one breaks the ties of those before it.
template <class... Comparers>
auto ThenBy(Comparers... comparers) {
  return [... comparers = std::move(comparers)](const auto& x, const auto& y) {
    std::weak_ordering order = std::weak_ordering::equivalent;
    static_cast<void>(((order = comparers(x, y), order != 0) || ...));
    return order;
  };
}

// The opposite order. What ties still ties.
template <class Inner>
auto Descending(Inner comparer) {
  return [comparer = std::move(comparer)](const auto& x, const auto& y) { return 0 <=> comparer(x, y); };
}

// The comparer as the sorts of the standard library want it: does x come before y?
template <class Inner>
auto Before(Inner comparer) {
  return [comparer = std::move(comparer)](const auto& x, const auto& y) { return comparer(x, y) < 0; };
}

}  // namespace foundation
