/*
 * Remembers the times of the last `Most` interruptions, and refuses another one while all of them
 * lie within the last `Period`.
 */
#include "client/shell/service/interruptions.h"

#include "client/shell/shell.h"
#include "runtime/clock.h"

namespace client::shell {

void Interruptions::Count() {
  times.push_back(Clock::Main().RealTime());
  if (times.size() > Most) times.pop_front();
}

bool Interruptions::AreMany() const {
  return times.size() == Most && times.front() > Clock::Main().RealTime() - Period;
}

bool Interruptions::MayCome() {
  if (AreMany()) return false;
  Count();
  return true;
}

}  // namespace client::shell
