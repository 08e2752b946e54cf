#pragma once

#include <cstdint>
#include <memory>

#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"

// Timers limit how long a player may take to answer a request. Times are in seconds, except `startedAt`.
namespace foundation {

struct SelectionMessage;

struct SetTimer : NetworkMessageEvent, IGameMessage {
  TimerID timerID;
  AccountID accountID;
  int wait = 0;
  std::shared_ptr<SelectionMessage> selectionMessage;  // the request that is timed

  // The match of the request.
  GameID Game() const override;
  DESCRIBED(SetTimer);
};

struct ClearTimer : GameMessage {
  TimerID timerID;

  DESCRIBED(ClearTimer);
};

// One timer for several players who answer at the same time.
struct SetSimultaneousTimer : NetworkMessageEvent, IGameMessage {
  TimerID timerID;
  int wait = 0;
  OrderedMap<AccountID, std::shared_ptr<SelectionMessage>> selectionMessageMap;

  SetSimultaneousTimer() = default;
  explicit SetSimultaneousTimer(GameID gameID) : gameID(gameID) {}

  // Only the sender can use this. `gameID` isn't sent with the message, so for a receiver it is empty. A receiver can
  // find out the match from the requests in `selectionMessageMap`.
  GameID Game() const override { return gameID; }
  DESCRIBED(SetSimultaneousTimer);

 private:
  GameID gameID;
};

struct ClearSimultaneousTimer : GameMessage {
  TimerID timerID;
  AccountID accountID;

  DESCRIBED(ClearSimultaneousTimer);
};

struct DisplayTimer : NetworkMessageEvent {
  AccountID accountID;
  int waitTime = 0;
  TimerID timerID;
  std::int64_t startedAt = 0;  // milliseconds since 1970
  int totalTime = 0;

  DESCRIBED(DisplayTimer);
};

struct HideTimer : NetworkMessageEvent {
  TimerID timerID;
  AccountID accountID;

  DESCRIBED(HideTimer);
};

}  // namespace foundation
