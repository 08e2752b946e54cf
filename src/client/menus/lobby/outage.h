#pragma once

#include "client/menus/menus.h"

namespace client::menus {

// Limits the time for restoring a broken connection to `Patience`. If the connection breaks again within
// `UntilTrusted`, only the rest of `Patience` is left. For example, if it took 10 seconds to restore the connection,
// the next attempt may take 20 seconds. If the server didn't respond between the two failures, the time between them is
// subtracted, too. All times are in seconds.
class Outage {
 public:
  static constexpr double Patience = 30, UntilTrusted = 60;

  void Begin(double now, bool wasSilent = false);
  void End(double now) { endedAt = now; }

  double Deadline() const { return deadline; }
  // Returns whether the connection broke again soon after it was restored. If so, wait a little before connecting
  // again. Otherwise the attempts could follow each other without a pause.
  bool IsRepeated() const { return isRepeated; }

 private:
  double endedAt = -UntilTrusted, deadline = 0;
  bool isRepeated = false;
};

}  // namespace client::menus
