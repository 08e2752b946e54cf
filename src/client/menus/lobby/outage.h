#pragma once

#include "client/menus/menus.h"

namespace client::menus {

// How long a connection that has broken may take to be made again. One that breaks again soon gets what is left of the
// time. While it stood, that went on only if the connection was silent. All moments and times are in seconds.
class Outage {
 public:
  static constexpr double Patience = 30, UntilTrusted = 60;

  void Begin(double now, bool wasSilent = false);
  void End(double now) { endedAt = now; }

  double Deadline() const { return deadline; }
  // Whether the connection had been made again just before, so there is no hurry to do that once more.
  bool IsRepeated() const { return isRepeated; }

 private:
  double endedAt = -UntilTrusted, deadline = 0;
  bool isRepeated = false;
};

}  // namespace client::menus
