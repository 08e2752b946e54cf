/*
 * Holds a deck while it is edited, next to a copy of its saved state. Edits to the cards or the
 * name end in change(), which recounts the cards and marks the model dirty for its views.
 */
#include "framework/menus/cards/open_deck.h"

#include <algorithm>
#include <utility>

namespace framework::menus {

// Returns the first pile, which has the deck's cards.
std::vector<ArchetypeID>& OpenDeck::cards() {
  if (deck.piles.empty()) deck.piles["Main"] = {};
  return deck.piles.begin()->second;
}

int OpenDeck::Size() const { return deck.piles.empty() ? 0 : static_cast<int>(deck.piles.begin()->second.size()); }

void OpenDeck::change() {
  counts = Pile("", cards()).Counts();
  markDirty();
}

void OpenDeck::Open(SerializableDeck opened, bool isSaved) {
  deck = std::move(opened);
  change();
  // Copy after change(), because cards() may have added an empty "Main" pile. A copy made earlier
  // would lack it, and an untouched deck would count as changed.
  saved = isSaved ? deck : SerializableDeck();
}

void OpenDeck::Begin(std::string name) { Open({.deckID = DeckID::New(), .name = std::move(name)}); }

void OpenDeck::Rename(std::string name) {
  // std::exchange returns the old name, which is compared with the one just stored. The same name
  // again changes nothing.
  if (std::exchange(deck.name, std::move(name)) != deck.name) change();
}

void OpenDeck::Add(const ArchetypeID& card, int copies) {
  if (copies <= 0) return;
  cards().insert(cards().end(), copies, card);
  change();
}

void OpenDeck::TakeOut(const ArchetypeID& card, int copies) {
  // Remove the last copies, so that the cards keep their order.
  std::vector<ArchetypeID>& all = cards();
  while (copies-- > 0) {
    const auto last = std::find(all.rbegin(), all.rend(), card);
    if (last == all.rend()) break;
    // base() points one past the card that was found. In A, B, A the last A has index 2 and base()
    // is the end, so std::prev leads back to index 2.
    all.erase(std::prev(last.base()));
  }
  change();
}

}  // namespace framework::menus
