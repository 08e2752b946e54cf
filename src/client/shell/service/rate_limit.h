#pragma once

#include <cstddef>
#include <deque>

namespace client::shell {

// For dialogs that come at the word of a service, which can send any number of them. After a few, the rest of the
// minute is the user's.
class RateLimit {
 public:
  static constexpr std::size_t Most = 8;
  static constexpr double Period = 60;  // in seconds

  void Count();
  bool IsReached() const;
  // Whether another one may come now. It then counts.
  bool TryAcquire();

 private:
  std::deque<double> times;  // of the last ones
};

}  // namespace client::shell
