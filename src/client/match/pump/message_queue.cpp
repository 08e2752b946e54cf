/*
 * Collects the network messages of one match and hands them out in order of arrival. Once the
 * component has started, hear() gets each NetworkMessageEvent of the session and queues those that
 * are game messages, concern the rules and carry the ID set by MatchFound(). Results are also
 * noted on arrival, ahead of their turn in the queue.
 */
#include "client/match/pump/message_queue.h"

#include <utility>

#include "client/match/pump/match_messages.h"
#include "client/online/session/session_provider.h"
#include "foundation/json/json.h"
#include "foundation/messages/sequence_messages.h"
#include "game/records/game_messages.h"
#include "runtime/log.h"

namespace client::match {
namespace {

// Returns whether a message has nothing to do with the rules, and so isn't played.
bool isAside(const IGameMessage& message) {
  const auto* played = dynamic_cast<const EffectPlayed*>(&message);
  return dynamic_cast<const PlayerStillInGame*>(&message) ||
         (played && dynamic_cast<const InteractedWithAThingEffect*>(played->effectMessage.get()));
}

}  // namespace

DESCRIBE_RECORD(KavonGameMessageQueue, void)

GameMessagePtr Unwrapped(const GameMessagePtr& message) {
  const auto* wrapper = dynamic_cast<const SequenceMessage*>(message.get());
  return wrapper ? wrapper->msg : message;
}

void KavonGameMessageQueue::onStart() {
  listening = SessionProvider::Find().AddListener<NetworkMessageEvent>(
      [this](std::shared_ptr<NetworkMessageEvent> heard) { hear(heard); });
}

void KavonGameMessageQueue::hear(const std::shared_ptr<NetworkMessageEvent>& heard) {
  const auto message = std::dynamic_pointer_cast<IGameMessage>(heard);
  if (!message || isAside(*message)) return;
  // Lessons and challenges send messages while they are set up. These are ignored, because the first state already
  // contains the changes.
  if (!game) return;
  if (message->Game() != game) {
    return LogWarning(
        "Received unexpected game message. GameID does not match gameMessage: {}, gameQueue: {} message: {}",
        message->Game().ToString(), game.ToString(), TextOf(*message));
  }
  queue.push_back(message);
  const GameMessagePtr carried = Unwrapped(message);
  // Only results from inside a SequenceMessage count. For a bare message, Unwrapped() returns the
  // same pointer, so `carried` equals `message`.
  if (auto ending = std::dynamic_pointer_cast<GameResults>(carried); ending && carried != message) results = ending;
}

void KavonGameMessageQueue::MatchFound(GameID found) {
  // exchange() stores the new ID and returns the old one. So repeating the current ID keeps the
  // queue and the results, while another ID clears both.
  if (std::exchange(game, found) == found) return;
  queue.clear();
  results = nullptr;
}

GameMessagePtr KavonGameMessageQueue::Dequeue() {
  // The pointer has to be moved out before pop_front() destroys its slot. On an empty deque,
  // front() is undefined.
  GameMessagePtr oldest = std::move(queue.front());
  queue.pop_front();
  return oldest;
}

void KavonGameMessageQueue::KeepOnlyGameEnded() {
  std::erase_if(queue, [](const GameMessagePtr& message) { return !dynamic_cast<const GameEnded*>(message.get()); });
}

}  // namespace client::match
