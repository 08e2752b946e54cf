/*
 * Runs one timer at a time for the open question or questions, and acts for the players who let it
 * run out. `set` and `setForAll` both go through `start`, which records the questions and
 * schedules the expiry; `clear` and `clearFor` stop it when answers arrive. The ID is kept twice:
 * the router's copy says which timer was set last, while the one in the match is emptied once that
 * timer is answered or has expired. The expiry compares the two before it does anything.
 */
#include "engine/messages/timer_message_router.h"

#include <cmath>

#include "engine/entities/player_entity.h"
#include "engine/match/game_options.h"
#include "engine/match/match.h"
#include "engine/match/match_init_data.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/timers.h"
#include "runtime/clock.h"
#include "runtime/loop.h"

namespace engine {
namespace {

// An answer that is on its way when the time is over still counts.
constexpr int graceSeconds = 5;

}  // namespace

// The class of the message decides what happens, not the name that it was sent under.
bool TimerMessageRouter::handle(const Value& message, std::string_view, const AccountID&) {
  if (const auto timer = message.AsObject<SetTimer>()) {
    set(*timer);
  } else if (const auto timer = message.AsObject<ClearTimer>()) {
    clear(*timer);
  } else if (const auto timer = message.AsObject<SetSimultaneousTimer>()) {
    setForAll(*timer);
  } else if (const auto timer = message.AsObject<ClearSimultaneousTimer>()) {
    clearFor(*timer);
  } else {
    return false;
  }
  return true;
}

void TimerMessageRouter::set(const SetTimer& timer) {
  match.timerType = "SetTimer";
  // The player is shown the time without the grace period: with a wait of 30 seconds, the timer
  // shows 30 but expires after 35.
  start(timer.timerID, {{timer.accountID, timer.selectionMessage}}, timer.wait + graceSeconds,
        [this] { answerForAll(1, match.useTurnTimers); });
  show(timer.accountID, timer.wait, TurnTimerSeconds(match.matchInitData->options));
}

void TimerMessageRouter::clear(const ClearTimer& timer) {
  // `set` records a single question, so the first entry is the player who was asked.
  const AccountID account = questions.empty() ? AccountID() : questions.begin()->first;
  if (timer.timerID == timerID) {
    expiry.Stop();
    if (PlayerEntity* player = match.GetPlayerEntity(account)) {
      player->consecutiveAITimeouts = 0;
      // The attribute holds what is left of the turn. With 90 seconds left and an answer after
      // 12.4 seconds, it becomes 78.
      const int left =
          player->GetAttributeValue(CoreAttributes::PlayerTurnTimer, TurnTimerSeconds(match.matchInitData->options));
      const double taken = std::nearbyint(Clock::Main().RealTime() - startedAt);  // rounds a half to the even number
      player->SetAttribute(CoreAttributes::PlayerTurnTimer, left - static_cast<int>(taken));
    }
  }
  hide(timer.timerID, account);
}

void TimerMessageRouter::setForAll(const SetSimultaneousTimer& timer) {
  match.timerType = "SetSimultaneousTimer";
  start(timer.timerID, timer.selectionMessageMap, timer.wait, [this] {
    // Hiding comes first, because the answers may continue the game, and a new timer would replace
    // `timerID` and `questions`.
    hideForAll();
    answerForAll(3, false);
  });
  for (const auto& [account, question] : questions) show(account, timer.wait, 0);
}

void TimerMessageRouter::clearFor(const ClearSimultaneousTimer& timer) {
  // Only the last outstanding answer gets past this line. A repeated answer finds nothing to erase
  // and changes nothing.
  if (timer.timerID != timerID || !unanswered.erase(timer.accountID) || !unanswered.empty()) return;
  expiry.Stop();
  hideForAll();
}

void TimerMessageRouter::start(const TimerID& id, const Questions& asked, double seconds,
                               std::function<void()> onExpiry) {
  match.timerID = timerID = id;
  questions = unanswered = asked;
  startedAt = Clock::Main().RealTime();
  expiry.Stop();
  expiry = Loop::Main().After(seconds, [this, onExpiry = std::move(onExpiry)] {
    if (match.matchDisposed || match.timerID != timerID) return;
    // Emptied before the call, since `onExpiry` may lead to a new timer, whose ID would be wiped
    // out if this came afterwards.
    match.timerID = {};
    onExpiry();
  });
  match.StopAtEnd(expiry);
}

void TimerMessageRouter::answerForAll(int allowedTimeouts, bool takeTurn) {
  // Loops over a copy, because the calls below may continue the game, and its next timer changes `unanswered`.
  for (const auto& [account, question] : Questions(unanswered)) {
    PlayerEntity* player = match.GetPlayerEntity(account);
    // An earlier round of this loop may have continued the game, so the question may no longer be
    // waiting.
    if (!player || !match.HasPendingResponse(question->counter)) continue;
    // With 1 allowed, a count of 0 rises to 1 and the computer answers; the next timeout makes it
    // 2, and the player is out. With 3 allowed, this takes a count of 4.
    if (++player->consecutiveAITimeouts > allowedTimeouts) {
      match.HandleIdleResignFromGame(account);
      continue;
    }
    if (takeTurn) {
      player->SetAttribute(CoreAttributes::AITakesPlayerTurn, true);
      player->NotifyPlayerOfAITakeover();
    }
    player->StartAnswering(question);
  }
}

void TimerMessageRouter::show(const AccountID& account, int seconds, int secondsInTurn) {
  auto message = std::make_shared<DisplayTimer>();
  message->accountID = account;
  message->waitTime = seconds;
  message->timerID = timerID;
  message->startedAt = Clock::Main().UtcMilliseconds();  // the players may be in other time zones
  message->totalTime = secondsInTurn;
  match.DispatchMessage({}, message, true);
}

void TimerMessageRouter::hide(const TimerID& id, const AccountID& account) {
  auto message = std::make_shared<HideTimer>();
  message->timerID = id;
  message->accountID = account;
  match.DispatchMessage({}, message, true);
}

void TimerMessageRouter::hideForAll() {
  for (const auto& [account, question] : questions) hide(timerID, account);
}

}  // namespace engine
