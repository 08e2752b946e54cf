/*
 * Keeps the user's decks in step with the server's messages. The first full list fills `all`;
 * after that, messages about saved, changed and deleted decks are applied to it one at a time, and
 * failures go to ErrorHandler as codes. The commands at the end send a request and pick out their
 * own answer by deck ID. They don't touch `all`, which changes only through the listeners here.
 */
#include "framework/online/cards/decks_source.h"

#include "client/core/scene/or_throw.h"
#include "foundation/json/json.h"
#include "platform/scene/scene_json.h"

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

template <Described T>
void DroskDecksSource::follow(SessionProvider& hub, std::function<void(const T&)> take) {
  listening.push_back(hub.AddListener<T>([this, take = std::move(take)](const T& message) {
    if (!Initialized()) return;
    take(message);
    // Comes after `take`, so the map is already up to date when the version changes. It also runs
    // if `take` found nothing to do, such as a deletion of an unknown ID.
    markDirty();
  }));
}

template <Described T>
void DroskDecksSource::refuse(SessionProvider& hub, int code) {
  // Unlike follow(), this doesn't wait for the deck list, since a failed retrieval must be
  // reported although no list has arrived.
  listening.push_back(hub.AddListener<T>([this, code] {
    if (ErrorHandler) ErrorHandler->Handle(code);
  }));
}

void DroskDecksSource::listenTo(SessionProvider& hub) {
  // The listeners keep this reference, so the factory must live as long as they do.
  IDeckFactory& factory = OrThrow(Object().Find<IDeckFactory>());
  // This assignment drops the subscriptions of an earlier call. It must stay ahead of the calls
  // below, which append to the same list.
  listening = {hub.AddListener<OnlineDecksFound>([this, &factory](const OnlineDecksFound& message) {
    if (Initialized()) return;
    for (const SerializableDeck& deck : message.decks)
      if (HasRoomFor(all, deck.deckID, MostShown)) all[deck.deckID] = factory.Create(deck);
    arrived();
  })};
  follow<DeckSaved>(hub, [this, &factory](const DeckSaved& message) {
    // A known deck is updated in place rather than created again, so views that hold its DeckPtr
    // keep following it.
    if (const DeckPtr* held = all.Find(message.deckID)) return (*held)->UpdateWith(message.deck);
    if (HasRoomFor(all, message.deckID, MostShown)) all[message.deckID] = factory.Create(message.deck);
  });
  follow<DeckPropertiesSaved>(hub, [this](const DeckPropertiesSaved& message) {
    // Attributes alone can't make a deck, so an unknown ID is skipped. The deck's own version
    // stays the same, but follow() still marks the source as changed.
    if (const DeckPtr* held = all.Find(message.deckID)) (*held)->UpdateAttributes(message.attributes);
  });
  follow<DeckDeleted>(hub, [this](const DeckDeleted& message) { all.erase(message.deckID); });
  follow<DecksDeleted>(hub, [this](const DecksDeleted& message) {
    for (const DeckID& id : message.deckIDs) all.erase(id);
  });
  refuse<DeckSaveFailed>(hub, DeckErrorCodes::DECK_SAVE_FAILED);
  refuse<DeleteDeckFailed>(hub, DeckErrorCodes::DECK_DELETE_FAILED);
  refuse<DeckRetrievalFailed>(hub, DeckErrorCodes::DECK_RETRIEVAL_FAILED);
  listening.push_back(hub.AddListener<DeckRetrievalFailed>([this] { refused(); }));
}

// If deck 7 is in `held`, only an answer for 7 counts. If 7 is new, an answer for an unknown ID 9
// is accepted too, but not one for 8 if 8 is held, as that concerns another deck. `held` is a copy
// for this reason: the source may add 9 to its own map before this command sees the answer.
SaveDeckToServer::SaveDeckToServer(SessionProvider& hub, const SerializableDeck& deck, OrderedMap<DeckID, DeckPtr> held)
    : DeckCommand(hub, messageFor(deck), [id = deck.deckID, held = std::move(held)](const DeckID& answered) {
        // The server may store a new deck under another ID.
        return answered == id || !(held.contains(id) || held.contains(answered));
      }) {}

DeleteDeckFromServer::DeleteDeckFromServer(SessionProvider& hub, const DeckID& id)
    : DeckCommand(hub, messageFor(id), [id](const DeckID& answered) { return answered == id; }) {}

DESCRIBE(OnlineDecksFound, NetworkMessageEvent, MEMBER(decks, "decks"))
DESCRIBE(DeckSaved, NetworkMessageEvent, MEMBER(deckID, "deckID"), MEMBER(deck, "deck"),
         MEMBER(validationResults, "validationResults"))
DESCRIBE(DeckPropertiesSaved, NetworkMessageEvent, MEMBER(deckID, "deckID"), MEMBER(attributes, "attributes"))
DESCRIBE(DeckDeleted, NetworkMessageEvent, MEMBER(deckID, "deckID"))
DESCRIBE(DecksDeleted, NetworkMessageEvent, MEMBER(deckIDs, "deckIDs"))
DESCRIBE(DeckSaveFailed, NetworkMessageEvent, MEMBER(deckID, "deckID"))
DESCRIBE(DeleteDeckFailed, NetworkMessageEvent, MEMBER(deckID, "deckID"))
DESCRIBE(DeckRetrievalFailed, NetworkMessageEvent)
DESCRIBE_RECORD(DroskDecksSource, void)
namespace outgoing {
DESCRIBE(SaveDeck, NetworkMessageEvent, MEMBER(deck, "deck"))
DESCRIBE(DeleteDeck, NetworkMessageEvent, MEMBER(deckID, "deckID"))
}  // namespace outgoing

}  // namespace framework::online
