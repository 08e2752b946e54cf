#pragma once

#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

namespace foundation {

// Maps the keys of attributes to their positions in a list that only grows.
//
// The rules spend most of their time reading attributes. Most of these aren't set on the entity itself, but on the
// object that provides its default values. So the search for a missing key must be as fast as that for an existing one.
// This is a hash table with open addressing, at most half full; most searches take one or two steps.
class KeyIndex {
 public:
  static constexpr std::uint32_t none = -1;

  // The position of a key, or `none`.
  std::uint32_t Find(int key) const {
    if (slots.empty()) return none;
    for (std::size_t at = homeOf(key);; at = next(at)) {
      if (slots[at].position == none || slots[at].key == key) return slots[at].position;
    }
  }

  // Adds a new key. `position` must be the number of keys that were added before.
  void Append(int key, std::size_t position) {
    if ((position + 1) * 2 > slots.size()) grow();
    enter({key, static_cast<std::uint32_t>(position)});
  }

 private:
  struct Slot {
    int key = 0;
    std::uint32_t position = none;
  };

  // Most keys of a table have consecutive numbers. The multiplication spreads them over the upper bits.
  std::size_t homeOf(int key) const { return static_cast<std::uint32_t>(key) * 0x9E3779B9u >> shift; }
  std::size_t next(std::size_t at) const { return (at + 1) & (slots.size() - 1); }

  void enter(Slot slot) {
    std::size_t at = homeOf(slot.key);
    while (slots[at].position != none) at = next(at);
    slots[at] = slot;
  }

  void grow() {
    const std::vector<Slot> old = std::exchange(slots, std::vector<Slot>(slots.empty() ? 4 : slots.size() * 2));
    shift = slots.size() == 4 ? 30 : shift - 1;
    for (const Slot& slot : old) {
      if (slot.position != none) enter(slot);
    }
  }

  std::vector<Slot> slots;
  int shift = 0;
};

}  // namespace foundation
