#pragma once

#include <string>
#include <vector>

namespace client::match {

// Measures how many seconds a person has to watch the turns of computers. Time doesn't count while something concerns
// the player or asks them something.
class TurnTimes {
 public:
  struct Turn {
    std::string seat;
    int number;
    double seconds;
  };

  // Adds the time since the last call. Must be called often.
  void Watch();
  const std::vector<Turn>& Turns() const { return turns; }

 private:
  std::vector<Turn> turns;
  double watchedAt = 0;
};

}  // namespace client::match
