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

// What a server tells of matches, also of those that aren't on the table.

namespace framework::match {

// The service that keeps such messages, each match's in a queue of its own, until somebody takes them.
class GameMessageQueue final : public DataProvider {
 public:
  // Throws where the scenes have none.
  static GameMessageQueue& Find();

  // A queue that nobody empties loses its oldest.
  void Enqueue(GameMessagePtr message);
  // The oldest of this match. There must be one.
  GameMessagePtr Dequeue(GameID game);
  std::size_t GetCount(GameID game) const;
  // How many matches have any, but for this one.
  std::size_t OtherGames(GameID game) const;
  void Clear();

  RECORD(GameMessageQueue);

 private:
  void onAwake() override { setInitialized(true); }

  OrderedMap<GameID, std::deque<GameMessagePtr>> queues;
};

// Fills it with what the session on its object brings.
class GameMessageListener final : public Component {
 public:
  RECORD(GameMessageListener);

 private:
  void onStart() override;
  void onDestroy() override { listening = nullptr; }

  Subscription listening;
};

// On the table: tells when other matches of the user have ended or gone on meanwhile.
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
