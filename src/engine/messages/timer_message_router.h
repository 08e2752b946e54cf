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

// Limits how long persons may take to answer. Where the match uses timers, each question to a person sets one, and the
// answer clears it; the game installs this router for "SetTimer" and "ClearTimer".
//
// When the time is over, the computer answers for the person; who leaves it the second answer in a row is out of the
// game. The time that an answer took is gone for the rest of the turn.
//
// Installed for "SetSimultaneousTimer" and "ClearSimultaneousTimer" as well, it times questions to several players at
// once.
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
  // Has the computer answer for whoever hasn't, or takes those out of the game who left it too many answers.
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
