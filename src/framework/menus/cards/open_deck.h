#pragma once

#include <string>

#include "framework/menus/menus.h"
#include "framework/online/cards/deck.h"

namespace framework::menus {

// The deck that lies open, as the user changes it. The server hears of it when it is saved.
class OpenDeck final : public VersionedModel {
 public:
  const SerializableDeck& Deck() const { return deck; }
  // Not by what was taken back.
  bool Changed() const { return deck.name != saved.name || deck.piles != saved.piles; }
  // How many copies of each card it has, in the order in which the cards came.
  const OrderedMap<ArchetypeID, int>& Counts() const { return counts; }
  int Size() const;

  void Open(SerializableDeck opened, bool isSaved = true);
  // An empty one with this name.
  void Begin(std::string name);
  void Rename(std::string name);
  void Add(const ArchetypeID& card, int copies);
  void TakeOut(const ArchetypeID& card, int copies);

 private:
  std::vector<ArchetypeID>& cards();
  void change();

  SerializableDeck deck, saved;
  OrderedMap<ArchetypeID, int> counts;
};

}  // namespace framework::menus
