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

// What the game server tells of cards, and keeps of them for each user: some of the game's own cards, a deck and a
// draft to begin with. Whatever changes here, those who are signed in hear of.
class Cards {
 public:
  explicit Cards(GameServer& server);
  ~Cards();

  // Refuses to tell of decks, to save and to delete them, and to define abilities.
  bool isBroken = false;

  // The ids of the cards that anybody begins with, in the order in which they are told.
  const std::vector<std::string>& FirstCards() const;
  void Give(const Account& to, const std::string& card);
  // The last copies go together.
  void Take(const Account& from, const std::string& card);

  // The names of a user's decks.
  std::vector<std::string> DecksOf(const Account& user);
  void WithdrawDecks(const Account& user);

  // One more card in the user's draft, or its end.
  void Pick(const Account& user);
  void EndDraft(const Account& user);

  // Changes what all cards with this ability say: for those who are here, and for those who come later.
  void Reword(const std::string& ability, std::string_view textKey);
  // Takes the ability back.
  void Withdraw(const std::string& ability);

  // "SaveDecks", "DeleteDecks" and "Drafts" are open at first.
  void SetFeature(const std::string& feature, bool open);

 private:
  struct State;
  const std::unique_ptr<State> state;
};

}  // namespace standin
