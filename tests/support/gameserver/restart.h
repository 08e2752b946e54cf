#pragma once

#include <cstdint>
#include <string_view>

namespace standin {

class GameServer;

// The clock that runs towards the server's next restart, which is at the next full hour unless somebody changes that.
// Whoever is signed in follows the clock, and hears of each change. Times are in milliseconds.
class Restart {
 public:
  explicit Restart(GameServer& server);

  // The clock stands still, or goes on.
  void Hold(bool isHeld);
  void Postpone(std::int64_t duration);
  // Something else happens when there is still so much time.
  void Plan(std::string_view event, std::int64_t remainingTime);
  // The time is over, and begins anew.
  void Happen();
  // There will be none.
  void CallOff();

 private:
  void begin();
  std::int64_t remaining() const;

  GameServer& server;
  std::int64_t duration = 0, since = 0, rate = 0;
};

}  // namespace standin
