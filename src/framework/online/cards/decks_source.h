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

// Who shows decks gives them the other facets that this needs.
class IDeckFactory {
 public:
  virtual ~IDeckFactory() = default;
  virtual DeckPtr Create(const SerializableDeck& deck) = 0;
};

// The user's decks. It needs a factory on its object.
class DroskDecksSource final : public DroskSource {
 public:
  // A component that hears what the server refuses.
  Ref<IHandleErrorInfo> ErrorHandler;

  // Empty before the answer.
  const OrderedMap<DeckID, DeckPtr>& All() const { return all; }

  RECORD(DroskDecksSource);

 private:
  ObjectPtr question() override { return std::make_shared<SimpleMessage>("GetDeckList"); }
  void listenTo(SessionProvider& hub) override;
  void forget() override { all.clear(); }
  // What the server tells of a change, once the decks are there.
  template <Described T>
  void follow(SessionProvider& hub, std::function<void(const T&)> take);
  template <Described T>
  void refuse(SessionProvider& hub, int code);

  OrderedMap<DeckID, DeckPtr> all;
};

// A change of a deck that the server answers with yes or no.
template <class Done, class Refused, int refusal>
class DeckCommand : public IFailable {
 public:
  ErrorInfo Status() const override { return request->FailureResponse ? ErrorInfo(refusal) : request->Status(); }

 protected:
  using Request = WriteToSessionAndAwaitResponse<Done, Refused>;

  // Answers about other decks are somebody else's.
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
  // It has to know the decks that the server has.
  SaveDeckToServer(SessionProvider& hub, const SerializableDeck& deck, OrderedMap<DeckID, DeckPtr> held);

  // What the server thinks of it, and has stored. None unless it has succeeded.
  const DeckSaved* Saved() const { return request->Response.get(); }
};

class DeleteDeckFromServer final
    : public DeckCommand<DeckDeleted, DeleteDeckFailed, DeckErrorCodes::DECK_DELETE_FAILED> {
 public:
  DeleteDeckFromServer(SessionProvider& hub, const DeckID& id);
};

}  // namespace framework::online
