#pragma once

#include <functional>
#include <memory>

#include "engine/messages/message_router.h"
#include "foundation/util/ordered_map.h"
#include "runtime/wait.h"

namespace foundation {
struct ClearSimultaneousTimer;
struct ClearTimer;
struct SelectionMessage;
struct SetSimultaneousTimer;
struct SetTimer;
}  // namespace foundation

namespace engine {

// Limits how long persons may take to answer. If the match uses timers, each question to a person starts a timer, and
// the answer stops it. The time that the answer took is subtracted from what the player has left for the turn.
//
// When the time is over, the computer answers for the person. A person who lets this happen twice in a row, or before
// ever answering in time, is out of the game.
//
// The game installs this router for the messages "SetTimer" and "ClearTimer". If it is also installed for
// "SetSimultaneousTimer" and "ClearSimultaneousTimer", it can limit the time for questions to several players at once.
// For such questions, a person may let the time run out more often.
class TimerMessageRouter : public MessageRouter {
 public:
  using MessageRouter::MessageRouter;

 private:
  using Questions = OrderedMap<AccountID, std::shared_ptr<SelectionMessage>>;

  bool handle(const Value& message, std::string_view name, const AccountID& account) override;

  void set(const SetTimer& timer);
  void clear(const ClearTimer& timer);
  void setForAll(const SetSimultaneousTimer& timer);
  void clearFor(const ClearSimultaneousTimer& timer);

  // Replaces the timer that was set before. When the time is over, `onExpiry` is called, unless by then the match has
  // another timer, or none.
  void start(const TimerID& id, const Questions& questions, double seconds, std::function<void()> onExpiry);
  // Makes the computer answer for each player who hasn't answered; with `takeTurn`, also for the rest of the turn.
  // Players whose `consecutiveAITimeouts` exceeds `allowedTimeouts` are out of the game instead.
  void answerForAll(int allowedTimeouts, bool takeTurn);

  void show(const AccountID& account, int seconds, int secondsInTurn);
  void hide(const TimerID& id, const AccountID& account);
  void hideForAll();

  // The timer that was set last, whether it still runs or not.
  TimerID timerID;
  double startedAt = 0;
  RoutineHandle expiry;
  Questions questions;
  Questions unanswered;
};

}  // namespace engine
