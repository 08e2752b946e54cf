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

// The service that takes the messages of one match off the session hub, and keeps them until their turn. Messages of
// other matches are dropped with a warning.
class KavonGameMessageQueue : public Component {
 public:
  // Returns an empty ID before MatchFound().
  GameID Game() const { return game; }
  // Sets the match whose messages are kept. Clears the queue if this is another match than before.
  void MatchFound(GameID found);

  std::size_t Count() const { return queue.size(); }
  const std::deque<GameMessagePtr>& Waiting() const { return queue; }
  // Removes the oldest message and returns it. The queue must not be empty.
  GameMessagePtr Dequeue();
  // Drops all messages except GameEnded.
  void KeepOnlyGameEnded();

  // Returns whether the results have arrived. Their message may still wait in the queue.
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

// If the message is a SequenceMessage, returns the message inside it. Otherwise returns `message`.
GameMessagePtr Unwrapped(const GameMessagePtr& message);

}  // namespace client::match
