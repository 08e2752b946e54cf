#include "framework/online/cards/decks_source.h"

#include "foundation/json/json.h"

namespace framework::online {
namespace {

std::shared_ptr<outgoing::SaveDeck> messageFor(const SerializableDeck& deck) {
  const auto message = std::make_shared<outgoing::SaveDeck>();
  message->deck = deck;
  return message;
}

std::shared_ptr<outgoing::DeleteDeck> messageFor(const DeckID& id) {
  const auto message = std::make_shared<outgoing::DeleteDeck>();
  message->deckID = id;
  return message;
}

}  // namespace

DroskDecksSource::DroskDecksSource(SessionProvider& hub, IDeckFactory& factory, IHandleErrorInfo& errorHandler)
    : DroskSource(hub), factory(factory) {
  awaitAll<OnlineDecksFound>([this](const OnlineDecksFound& message) {
    for (const SerializableDeck& deck : message.decks) all[deck.deckID] = this->factory.Create(deck);
  });
  follow<DeckSaved>([this](const DeckSaved& message) {
    if (const DeckPtr* held = all.Find(message.deckID)) return (*held)->UpdateWith(message.deck);
    all[message.deckID] = this->factory.Create(message.deck);
  });
  follow<DeckPropertiesSaved>([this](const DeckPropertiesSaved& message) {
    if (const DeckPtr* held = all.Find(message.deckID)) (*held)->UpdateAttributes(message.attributes);
  });
  follow<DeckDeleted>([this](const DeckDeleted& message) { all.erase(message.deckID); });
  follow<DecksDeleted>([this](const DecksDeleted& message) {
    for (const DeckID& id : message.deckIDs) all.erase(id);
  });
  listen<DeckSaveFailed>(
      [&errorHandler](const DeckSaveFailed&) { errorHandler.Handle(DeckErrorCodes::DECK_SAVE_FAILED); });
  listen<DeleteDeckFailed>(
      [&errorHandler](const DeleteDeckFailed&) { errorHandler.Handle(DeckErrorCodes::DECK_DELETE_FAILED); });
  listen<DeckRetrievalFailed>(
      [&errorHandler](const DeckRetrievalFailed&) { errorHandler.Handle(DeckErrorCodes::DECK_RETRIEVAL_FAILED); });
}

SaveDeckToServer::SaveDeckToServer(SessionProvider& hub, SerializableDeck deck)
    : DeckCommand(hub, messageFor(deck), deck.deckID) {}

DeleteDeckFromServer::DeleteDeckFromServer(SessionProvider& hub, const DeckID& id)
    : DeckCommand(hub, messageFor(id), id) {}

DESCRIBE(OnlineDecksFound, NetworkMessageEvent, MEMBER(decks, "decks"))
DESCRIBE(DeckSaved, NetworkMessageEvent, MEMBER(deckID, "deckID"), MEMBER(deck, "deck"),
         MEMBER(validationResults, "validationResults"))
DESCRIBE(DeckPropertiesSaved, NetworkMessageEvent, MEMBER(deckID, "deckID"), MEMBER(attributes, "attributes"))
DESCRIBE(DeckDeleted, NetworkMessageEvent, MEMBER(deckID, "deckID"))
DESCRIBE(DecksDeleted, NetworkMessageEvent, MEMBER(deckIDs, "deckIDs"))
DESCRIBE(DeckSaveFailed, NetworkMessageEvent, MEMBER(deckID, "deckID"))
DESCRIBE(DeleteDeckFailed, NetworkMessageEvent, MEMBER(deckID, "deckID"))
DESCRIBE(DeckRetrievalFailed, NetworkMessageEvent)
namespace outgoing {
DESCRIBE(SaveDeck, NetworkMessageEvent, MEMBER(deck, "deck"))
DESCRIBE(DeleteDeck, NetworkMessageEvent, MEMBER(deckID, "deckID"))
}  // namespace outgoing

}  // namespace framework::online
