#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "client/online/session/session_commands.h"
#include "foundation/messages/message.h"
#include "framework/online/cards/deck.h"
#include "framework/online/service/drosk_source.h"

namespace framework::online {

struct OnlineDecksFound final : NetworkMessageEvent {
  std::vector<SerializableDeck> decks;

  DESCRIBED(OnlineDecksFound);
};
struct DeckSaved final : NetworkMessageEvent {
  DeckID deckID;
  SerializableDeck deck;
  std::vector<DeckValidationResult> validationResults;

  DESCRIBED(DeckSaved);
};
struct DeckPropertiesSaved final : NetworkMessageEvent {
  DeckID deckID;
  SerializableAttributes attributes;

  DESCRIBED(DeckPropertiesSaved);
};
struct DeckDeleted final : NetworkMessageEvent {
  DeckID deckID;

  DESCRIBED(DeckDeleted);
};
struct DecksDeleted final : NetworkMessageEvent {
  std::vector<DeckID> deckIDs;

  DESCRIBED(DecksDeleted);
};
struct DeckSaveFailed final : NetworkMessageEvent {
  DeckID deckID;

  DESCRIBED(DeckSaveFailed);
};
struct DeleteDeckFailed final : NetworkMessageEvent {
  DeckID deckID;

  DESCRIBED(DeleteDeckFailed);
};
struct DeckRetrievalFailed final : NetworkMessageEvent {
  DESCRIBED(DeckRetrievalFailed);
};

namespace outgoing {
struct SaveDeck final : NetworkMessageEvent {
  SerializableDeck deck;

  DESCRIBED(SaveDeck);
};
struct DeleteDeck final : NetworkMessageEvent {
  DeckID deckID;

  DESCRIBED(DeleteDeck);
};
}  // namespace outgoing

struct DeckErrorCodes {
  static constexpr int DECK_RETRIEVAL_FAILED = 2310000;
  static constexpr int DECK_DELETE_FAILED = 2320000;
  static constexpr int DECK_SAVE_FAILED = 2330000;
};

// Creates a deck from the server's data. The program that shows decks implements this as a component, and can add its
// own data to each deck.
class IDeckFactory {
 public:
  virtual ~IDeckFactory() = default;
  virtual DeckPtr Create(const SerializableDeck& deck) = 0;
};

// The user's decks. Needs an IDeckFactory on the same object.
class DroskDecksSource final : public DroskSource {
 public:
  // A component that is called when the server refuses a request.
  Ref<IHandleErrorInfo> ErrorHandler;

  // Empty until the server has answered.
  const OrderedMap<DeckID, DeckPtr>& All() const { return all; }

  RECORD(DroskDecksSource);

 private:
  ObjectPtr question() override { return std::make_shared<SimpleMessage>("GetDeckList"); }
  void listenTo(SessionProvider& hub) override;
  void forget() override { all.clear(); }
  // Calls `take` for each message of class T, but ignores messages that arrive before the list of all decks.
  template <Described T>
  void follow(SessionProvider& hub, std::function<void(const T&)> take);
  template <Described T>
  void refuse(SessionProvider& hub, int code);

  OrderedMap<DeckID, DeckPtr> all;
};

// Sends a change of a deck, and waits until the server accepts or refuses it.
template <class Done, class Refused, int refusal>
class DeckCommand : public IFailable {
 public:
  ErrorInfo Status() const override { return request->FailureResponse ? ErrorInfo(refusal) : request->Status(); }

 protected:
  using Request = WriteToSessionAndAwaitResponse<Done, Refused>;

  // `isMeant` recognizes the ID of this deck. Answers about other decks belong to other commands.
  DeckCommand(SessionProvider& hub, ObjectPtr message, const std::function<bool(const DeckID&)>& isMeant)
      : request(std::make_shared<Request>(
            hub, std::move(message), [isMeant](const Done& answer) { return isMeant(answer.deckID); },
            [isMeant](const Refused& answer) { return isMeant(answer.deckID); })) {}

  const std::shared_ptr<Request> request;

 private:
  Steps<Wait> execute() override { co_yield request; }
};

class SaveDeckToServer final : public DeckCommand<DeckSaved, DeckSaveFailed, DeckErrorCodes::DECK_SAVE_FAILED> {
 public:
  // `held` contains the decks that the server already has. If `deck` isn't among them, the server may give it another
  // ID.
  SaveDeckToServer(SessionProvider& hub, const SerializableDeck& deck, OrderedMap<DeckID, DeckPtr> held);

  // Returns the deck as the server has stored it, and whether the rules of each format allow this deck. Returns nullptr
  // unless the command has succeeded.
  const DeckSaved* Saved() const { return request->Response.get(); }
};

class DeleteDeckFromServer final
    : public DeckCommand<DeckDeleted, DeleteDeckFailed, DeckErrorCodes::DECK_DELETE_FAILED> {
 public:
  DeleteDeckFromServer(SessionProvider& hub, const DeckID& id);
};

}  // namespace framework::online
