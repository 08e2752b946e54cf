/*
 * Converts decks between the flat form that is exchanged with the server and the live component
 * that views follow. Incoming card lists become read-only Pile objects with copy counts, and
 * ToSerializableDeck() turns them back into lists. UpdateWith() refreshes an existing component in
 * place, so holders of its pointer see the new data.
 */
#include "framework/online/cards/deck.h"

#include <stdexcept>

#include "foundation/json/json.h"

namespace framework::online {
namespace {

OrderedMap<std::string, PilePtr> pilesOf(const SerializableDeck& deck) {
  OrderedMap<std::string, PilePtr> piles;
  for (const auto& [name, cards] : deck.piles) piles[name] = std::make_shared<Pile>(name, cards);
  return piles;
}

}  // namespace

Pile::Pile(std::string name, std::vector<ArchetypeID> cards) : Name(std::move(name)), ids(std::move(cards)) {
  // Reads `ids`, because `cards` has already been moved from. A pile of A, A, B gives the counts A
  // = 2 and B = 1.
  for (const ArchetypeID& id : ids) ++counts[id];
}

DeckComponent::DeckComponent(const SerializableDeck& deck)
    : ID(deck.deckID), name(deck.name), locked(deck.locked), piles(pilesOf(deck)), attributes(deck.attributes) {}

void DeckComponent::UpdateWith(const SerializableDeck& deck) {
  // Checked before any change, so a deck with another ID leaves this one as it was.
  if (deck.deckID != ID) throw std::invalid_argument("DeckIDs do not match.");
  // Has to compare before the assignments below make both sides equal. Piles need no check here,
  // as Version() adds their own version.
  if (name != deck.name || locked != deck.locked) markDirty();
  name = deck.name;
  locked = deck.locked;
  piles.Set(pilesOf(deck));
  attributes.ReplaceWith(deck.attributes);
}

SerializableDeck DeckComponent::ToSerializableDeck() const {
  SerializableDeck deck{.deckID = ID, .name = name, .locked = locked, .attributes = attributes};
  for (const auto& [pile, cards] : piles) deck.piles[pile] = cards->ToArray();
  return deck;
}

// clang-format off
DESCRIBE_RECORD(SerializableDeck, void,
                MEMBER(deckID, "deckID"),
                MEMBER(name, "deckName"),
                MEMBER(locked, "deckLocked"),
                MEMBER(attributes, "attributes"),
                MEMBER(piles, "piles"))
DESCRIBE_RECORD_AS(ClassKind::Message, DeckValidationDetail, void,
                   MEMBER(explanation, "explanation"),
                   MEMBER(failureType, "failureType"),
                   MEMBER(offendingArchetypeIDs, "offendingArchetypeIDs"),
                   MEMBER(additionalData, "additionalData"))
DESCRIBE_RECORD_AS(ClassKind::Message, DeckValidationResult, void,
                   MEMBER(deckID, "deckID"),
                   MEMBER(format, "format"),
                   MEMBER(formatName, "formatName"),
                   MEMBER(valid, "valid"),
                   MEMBER(results, "results"))
// clang-format on

}  // namespace framework::online
