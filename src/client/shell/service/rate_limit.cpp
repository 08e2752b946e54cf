/*
 * Keeps the times of the last eight dialogs, and refuses another one while the oldest of them is
 * less than 60 seconds old.
 */
#include "client/shell/service/rate_limit.h"

#include "client/shell/shell.h"
#include "runtime/clock.h"

namespace client::shell {

void RateLimit::Count() {
  times.push_back(Clock::Main().RealTime());
  if (times.size() > Most) times.pop_front();
}

bool RateLimit::IsReached() const { return times.size() == Most && times.front() > Clock::Main().RealTime() - Period; }

bool RateLimit::TryAcquire() {
  if (IsReached()) return false;
  Count();
  return true;
}

}  // namespace client::shell
