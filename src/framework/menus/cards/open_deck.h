#pragma once

#include <string>

#include "framework/menus/menus.h"
#include "framework/online/cards/deck.h"

namespace framework::menus {

// The open deck, with the user's changes. The server gets them only when the deck is saved.
class OpenDeck final : public VersionedModel {
 public:
  const SerializableDeck& Deck() const { return deck; }
  // Returns whether the deck's name, its cards or their order differ from those of the saved one.
  bool Changed() const { return deck.name != saved.name || deck.piles != saved.piles; }
  // Returns the number of copies of each card, in the order in which the cards were added.
  const OrderedMap<ArchetypeID, int>& Counts() const { return counts; }
  int Size() const;

  void Open(SerializableDeck opened, bool isSaved = true);
  // Opens an empty deck with this name.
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
