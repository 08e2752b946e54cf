#pragma once

#include <compare>
#include <functional>
#include <utility>

// Comparers are orders that can be put together from several keys:
//
//   const auto weakestFirst = ThenBy(OrderingOn(&Player::Score), Descending(OrderingOn(&Player::Seat)));
//   std::ranges::stable_sort(players, Before(weakestFirst));
//   Player* weakest = MinBy(players, weakestFirst);        // see extremes.h
//
// The result of comparer(x, y) is below zero if x comes first, zero if they tie, and above zero if y comes first. A
// single ascending key needs no comparer: std::ranges::stable_sort(players, {}, &Player::Score).
namespace foundation {

// Holds any kind of comparer, for member variables and for functions that aren't templates.
template <class T>
using Comparer = std::function<std::weak_ordering(const T&, const T&)>;

// The order that a type has by itself: numbers ascending, false before true, enums by their numbers.
struct NaturalOrder {
  template <class T>
  std::weak_ordering operator()(const T& x, const T& y) const {
    return std::compare_weak_order_fallback(x, y);
  }
};

// Returns a comparer that compares elements by their keys. `mapping` returns the key of an element; it is a function or
// a pointer to a member. OrderingOn() uses the natural order of the keys.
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

// Returns a comparer with the opposite order. Elements that tie still tie.
template <class Inner>
auto Descending(Inner comparer) {
  return [comparer = std::move(comparer)](const auto& x, const auto& y) { return 0 <=> comparer(x, y); };
}

// Makes a comparer usable for the sorts of the standard library, which only ask whether x comes before y.
template <class Inner>
auto Before(Inner comparer) {
  return [comparer = std::move(comparer)](const auto& x, const auto& y) { return comparer(x, y) < 0; };
}

}  // namespace foundation
