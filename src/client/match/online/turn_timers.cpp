#include "client/match/online/turn_timers.h"

#include <algorithm>

#include "client/online/session/session_provider.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "runtime/clock.h"

namespace client::match {

std::optional<float> TimerFill(const DisplayTimer& timer, std::int64_t now) {
  const double total = timer.totalTime;
  const double usedBefore = total - timer.waitTime;
  const double elapsed = usedBefore + (static_cast<double>(now) - static_cast<double>(timer.startedAt)) / 1000;
  const double buffer = std::max(15.0, total * 0.66);
  if (elapsed < buffer || elapsed >= total) return std::nullopt;
  return static_cast<float>(1 - (elapsed - buffer) / (total - buffer));
}

const DisplayTimer* KavonTimerManager::TimerOf(AccountID player) const {
  const auto found = currentDisplayTimers.find(player);
  return found == currentDisplayTimers.end() ? nullptr : &found->second;
}

void KavonTimerManager::onStart() {
  SessionProvider& session = SessionProvider::Find();
  listening = {session.AddListener<DisplayTimer>(
                   [this](const DisplayTimer& timer) { currentDisplayTimers[timer.accountID] = timer; }),
               session.AddListener<HideTimer>([this](const HideTimer& hidden) {
                 const DisplayTimer* running = TimerOf(hidden.accountID);
                 if (running && running->timerID == hidden.timerID) currentDisplayTimers.erase(hidden.accountID);
               })};
}

void AnimateTimer::start() { timers = Finder::TryFind<KavonTimerManager>(); }

void AnimateTimer::onUpdate() {
  const DisplayTimer* timer = timers && Data() ? timers->TimerOf(Data()->OwningPlayerID()) : nullptr;
  const std::optional<float> fill = timer ? TimerFill(*timer, Clock::Main().UtcMilliseconds()) : std::nullopt;
  face->SetActive(fill.has_value());
  if (fill) timerImage->SetFillAmount(*fill);
}

DESCRIBE_RECORD(KavonTimerManager, void)
DESCRIBE_RECORD(AnimateTimer, void, MEMBER(face, "face"), MEMBER(timerImage, "timerImage"))

}  // namespace client::match
