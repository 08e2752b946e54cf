/*
 * Moves the deadline by the time spent connected, so only broken time uses up Patience.
 */
#include "client/menus/lobby/outage.h"

namespace client::menus {

void Outage::Begin(double now, bool wasSilent) {
  isRepeated = now <= endedAt + UntilTrusted;
  if (!isRepeated)
    deadline = now + Patience;
  else if (!wasSilent)
    deadline += now - endedAt;
}

}  // namespace client::menus
