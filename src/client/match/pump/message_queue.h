#pragma once

#include <cstddef>
#include <deque>
#include <memory>

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "foundation/messages/message.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace game {
struct GameResults;
}

namespace client::match {

using GameMessagePtr = std::shared_ptr<IGameMessage>;

// The service that takes the messages of one match off the session hub, and keeps them until their turn. Those of
// other matches are dropped with a warning.
class KavonGameMessageQueue : public Component {
 public:
  // None until the match is found.
  GameID Game() const { return game; }
  // Another match than before starts with an empty queue.
  void MatchFound(GameID found);

  std::size_t Count() const { return queue.size(); }
  const std::deque<GameMessagePtr>& Waiting() const { return queue; }
  // The oldest. There must be one.
  GameMessagePtr Dequeue();
  // Drops all but the notice that the game has ended.
  void KeepOnlyGameEnded();

  // Whether the results have arrived; they may still wait here.
  bool GameCompletedRcvd() const { return results != nullptr; }
  const std::shared_ptr<const GameResults>& Results() const { return results; }

  RECORD(KavonGameMessageQueue);

 private:
  void onStart() override;
  void onDestroy() override { listening = nullptr; }
  void hear(const std::shared_ptr<NetworkMessageEvent>& heard);

  GameID game;
  std::deque<GameMessagePtr> queue;
  std::shared_ptr<const GameResults> results;
  Subscription listening;
};

// What a SequenceMessage carries; any other message itself.
GameMessagePtr Unwrapped(const GameMessagePtr& message);

}  // namespace client::match
