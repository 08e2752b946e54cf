#include "client/match/online/turn_timers.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "client/online/session/session_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/clock.h"

namespace client::match {

std::optional<float> TimerFill(const DisplayTimer& timer, double runningFor) {
  const double total = timer.totalTime;
  const double usedBefore = total - timer.waitTime;
  const double elapsed = usedBefore + runningFor;
  const double buffer = std::max(15.0, total * 0.66);
  if (elapsed < buffer || elapsed >= total) return std::nullopt;
  return static_cast<float>(1 - (elapsed - buffer) / (total - buffer));
}

std::optional<float> KavonTimerManager::FillFor(AccountID player) const {
  const auto found = currentDisplayTimers.find(player);
  if (found == currentDisplayTimers.end()) return std::nullopt;
  return TimerFill(found->second.timer, found->second.Seconds());
}

int KavonTimerManager::TimeLeftTo(AccountID player) const {
  const Running& running = currentDisplayTimers.at(player);
  return static_cast<int>(std::ceil(running.timer.waitTime - running.Seconds()));
}

double KavonTimerManager::Running::Seconds() const { return Clock::Main().Uptime() - since; }

// The message about a timer may arrive late, so this estimates how long the timer has been running already. The clocks
// of the service and of this device may differ by minutes. So the start time in the message can't simply be subtracted
// from the time on this device. Instead, the difference is compared with `leastLag`, the smallest one that any message
// has had. For example, if `leastLag` is 100 seconds, and the difference is now 103 seconds, the message has arrived 3
// seconds late. So the timer has been running for 3 seconds.
//
// While the user is entering the match, the timer may have started long before. Then the start time is simply
// subtracted, because nothing else can show how long ago that was.
void KavonTimerManager::show(const DisplayTimer& timer) {
  const auto known = currentDisplayTimers.find(timer.accountID);
  if (known != currentDisplayTimers.end() && known->second.timer.timerID == timer.timerID) return;
  const double lag = Clock::Main().Uptime() - static_cast<double>(timer.startedAt) / 1000;
  leastLag = std::min(leastLag.value_or(lag), lag);
  double age = lag - *leastLag;
  if (Whereabouts::Now() == Place::EnteringMatch)
    age = static_cast<double>(Clock::Main().UtcMilliseconds() - timer.startedAt) / 1000;
  age = std::clamp(age, 0.0, std::max(0.0, static_cast<double>(timer.waitTime)));
  currentDisplayTimers.insert_or_assign(timer.accountID, Running{timer, Clock::Main().Uptime() - age});
}

void KavonTimerManager::onStart() {
  SessionProvider& session = SessionProvider::Find();
  listening = {session.AddListener<DisplayTimer>([this](const DisplayTimer& timer) { show(timer); }),
               session.AddListener<HideTimer>([this](const HideTimer& hidden) {
                 const auto running = currentDisplayTimers.find(hidden.accountID);
                 if (running != currentDisplayTimers.end() && running->second.timer.timerID == hidden.timerID)
                   currentDisplayTimers.erase(running);
               })};
}

void AnimateTimer::start() { timers = Finder::TryFind<KavonTimerManager>(); }

void AnimateTimer::onUpdate() {
  const std::optional<float> fill = timers && Data() ? timers->FillFor(Data()->OwningPlayerID()) : std::nullopt;
  face->SetActive(fill.has_value());
  if (!fill) return;
  timerImage->SetFillAmount(*fill);
  const int left = timers->TimeLeftTo(Data()->OwningPlayerID());
  timeLeft->SetText(fmt::format("{}:{:02}", left / 60, left % 60));
}

DESCRIBE_RECORD(KavonTimerManager, void)
DESCRIBE_RECORD(AnimateTimer, void, MEMBER(face, "face"), MEMBER(timerImage, "timerImage"),
                MEMBER(timeLeft, "timeLeft"))

}  // namespace client::match
