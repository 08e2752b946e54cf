#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/entities/pile.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "engine/match/match_init_data.h"
#include "foundation/attributes/attribute_table.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/sequence_messages.h"

// A small game on the engine. In each turn a player fills the hand up to three cards and plays one of them, which
// scores its value. The game is over when all cards have been played.
namespace card_game {
using namespace engine;
using engine::Event;  // not runtime::Event
using engine::Until;

#define CARD_GAME_ATTRIBUTES(KEY) \
  KEY(CardValue, 900001, IntKey)  \
  KEY(Notes, 900002, ListKey<int>)

namespace CardGameAttributes {
DECLARE_ATTRIBUTES(CARD_GAME_ATTRIBUTES)
}

class CardPlayer : public PlayerEntity {
 public:
  CardPlayer(Match& match, AccountID account, std::string name);
  CardPlayer(Match& match, const SerializedEntity& stored, Entity* parent);

  Entity* hand;
  Entity* played;

  int Points() const;

  // Answers the questions to a computer player. If this is empty, the answers are random.
  std::function<void(const SelectionPtr& question)> brain;

 protected:
  void SelectFrom(const SelectionPtr& question) override;
};

class CardGameMatch : public Match {
 public:
  // Builds a new game, or the one whose state is in `initData`. Doesn't start it.
  void Configure(std::shared_ptr<MatchInitData> initData) override;
  // Plays until the first question to a person.
  void Start();

  std::vector<CardPlayer*> players;
  Entity* deck = nullptr;
  bool over = false;

  // Every message that the host received, and for whom.
  std::vector<std::pair<AccountID, MessagePtr>> sent;

  // Returns the messages of class T in `sent`, without the SequenceMessage around them.
  template <class T>
  std::vector<std::shared_ptr<T>> Sent() const {
    std::vector<std::shared_ptr<T>> messages;
    for (const auto& [account, message] : sent) {
      auto sequence = std::dynamic_pointer_cast<SequenceMessage>(message);
      if (auto found = std::dynamic_pointer_cast<T>(sequence ? sequence->msg : nullptr)) messages.push_back(found);
    }
    return messages;
  }

  CardPlayer& CurrentPlayer();
  std::shared_ptr<SerializedGameState> State();

  void AddPlayer(PlayerEntity& player) override { players.push_back(&dynamic_cast<CardPlayer&>(player)); }
  PlayerEntity* GetPlayerEntity(const AccountID& account) override;
  PlayerEntity& GetPlayerByIndex(int index) override { return *players.at(index); }
  Entity& CreateEntity(const SerializedEntity& stored, Entity* parent) override;
  ActionPtr GetGameResults() override;
  void HandleResignGame() override { forceGameOver = true; }
  std::vector<AccountID> idle;
  void HandleIdleResignFromGame(const AccountID& account) override { idle.push_back(account); }
  ActionPtr GetPreAIDecisionAction(const SelectionPtr&) override;
};

// Returns the settings of a game with this many seats, the first `persons` of which aren't computer players.
std::shared_ptr<MatchInitData> Settings(int seats, int persons = 0);
// A new game, ready to start.
std::unique_ptr<CardGameMatch> NewGame(int seats, int persons = 0);
// An answer that chooses a card.
Value Play(const SelectionMessage& question, const Entity& card);

}  // namespace card_game
