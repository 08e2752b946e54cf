#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "support/service/accounts.h"

namespace standin {

class GameServer;

// Defines the cards of the game server, and keeps what each user has: at first some of the game's own cards, a deck and
// a draft. Signed-in users are sent every change that is made here.
class Cards {
 public:
  explicit Cards(GameServer& server);
  ~Cards();

  // Whether requests for decks and abilities fail, and requests to save or delete a deck.
  bool isBroken = false;

  // Returns the ids of the cards that every user begins with, in the order in which the server lists them.
  const std::vector<std::string>& FirstCards() const;
  void Give(const Account& to, const std::string& card);
  // Removes one copy of the card. If it was the last one, the server sends a different message.
  void Take(const Account& from, const std::string& card);

  // The names of a user's decks.
  std::vector<std::string> DecksOf(const Account& user);
  void WithdrawDecks(const Account& user);

  // Pick() adds a card to the user's draft, and EndDraft() ends the draft.
  void Pick(const Account& user);
  void EndDraft(const Account& user);

  // Changes the text of all cards with this ability, for users who are signed in and for those who come later. Adds the
  // ability if it is new.
  void Reword(const std::string& ability, std::string_view textKey);
  // Deletes the ability.
  void Withdraw(const std::string& ability);

  // "SaveDecks", "DeleteDecks" and "Drafts" are open at first.
  void SetFeature(const std::string& feature, bool open);

 private:
  struct State;
  const std::unique_ptr<State> state;
};

}  // namespace standin
