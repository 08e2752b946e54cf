#pragma once

#include <string>
#include <vector>

namespace client::match {

// How long the turns of computers take to watch, in seconds as the player feels them. What concerns or asks the player
// meanwhile doesn't count.
class TurnTimes {
 public:
  struct Turn {
    std::string seat;
    int number;
    double seconds;
  };

  // To be called often.
  void Watch();
  const std::vector<Turn>& Turns() const { return turns; }

 private:
  std::vector<Turn> turns;
  double watchedAt = 0;
};

}  // namespace client::match
