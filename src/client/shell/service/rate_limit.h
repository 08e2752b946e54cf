#pragma once

#include <cstddef>
#include <deque>

namespace client::shell {

// Limits the dialogs that a service opens, since it can send any number of messages. At most `Most` of them may open
// within `Period`.
class RateLimit {
 public:
  static constexpr std::size_t Most = 8;
  static constexpr double Period = 60;  // in seconds

  void Count();
  bool IsReached() const;
  // Returns whether another dialog may open now, and counts it if so.
  bool TryAcquire();

 private:
  std::deque<double> times;  // the times of the last `Most` calls of Count()
};

}  // namespace client::shell
