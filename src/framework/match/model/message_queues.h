#pragma once

#include <cstddef>
#include <deque>

#include "client/core/data/data_provider.h"
#include "client/match/pump/message_queue.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"
#include "framework/match/match.h"

namespace platform {
class Label;
}

// Messages that a server sends about matches, also about those that aren't on the screen.

namespace framework::match {

// The service that keeps the messages of each match, in a queue of its own, until somebody takes them.
class GameMessageQueue final : public DataProvider {
 public:
  // Throws if no scene has this service.
  static GameMessageQueue& Find();

  // A full queue loses its oldest message. If there are too many queues, a new match gets none.
  void Enqueue(GameMessagePtr message);
  // Removes and returns the oldest message of this match. There must be one.
  GameMessagePtr Dequeue(GameID game);
  std::size_t GetCount(GameID game) const;
  // Returns how many matches have messages, not counting this one.
  std::size_t OtherGames(GameID game) const;
  void Clear();

  RECORD(GameMessageQueue);

 private:
  void onAwake() override { setInitialized(true); }

  OrderedMap<GameID, std::deque<GameMessagePtr>> queues;
};

// Fills the GameMessageQueue with the messages of the SessionProvider on the same object.
class GameMessageListener final : public Component {
 public:
  RECORD(GameMessageListener);

 private:
  void onStart() override;
  void onDestroy() override { listening = nullptr; }

  Subscription listening;
};

// Shows during a match how many of the user's other matches have gone on or ended meanwhile.
class OtherMatchesNews final : public Component {
 public:
  Ref<SceneObject> sign;
  Ref<Label> label;

  RECORD(OtherMatchesNews);

 private:
  void onStart() override;
  void onUpdate() override;

  std::size_t shown = 0;
};

}  // namespace framework::match
