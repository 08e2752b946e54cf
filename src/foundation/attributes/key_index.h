#pragma once

#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

namespace foundation {

// Tells where the attribute of a key stands in a list that only grows.
//
// Most of what the rules do is reading attributes, and most reads of an entity end at the content behind it: so a key
// that isn't there must be as cheap as one that is. This is a hash table, at most half full, that compares keys in
// place; a search takes one or two steps.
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

  // Enters a new key, which stands behind all others.
  void Append(int key, std::size_t position) {
    if ((position + 1) * 2 > slots.size()) grow();
    enter({key, static_cast<std::uint32_t>(position)});
  }

 private:
  struct Slot {
    int key = 0;
    std::uint32_t position = none;
  };

  // The numbers of a table's keys follow each other; the multiplication spreads them over the upper bits.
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
