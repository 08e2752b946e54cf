#pragma once

#include <cstdint>
#include <string_view>

namespace standin {

class GameServer;

// Counts down to the server's next restart, which is at the next full hour unless a function below changes that.
// Clients get the countdown when they sign in, and then each change. Times are in milliseconds.
class Restart {
 public:
  explicit Restart(GameServer& server);

  // Stops the countdown, or lets it go on.
  void Hold(bool isHeld);
  void Postpone(std::int64_t duration);
  // Adds another event, which happens when this much time remains.
  void Plan(std::string_view event, std::int64_t remainingTime);
  // Ends the countdown, and begins the next one.
  void Happen();
  // Cancels the restart.
  void CallOff();

 private:
  void begin();
  std::int64_t remaining() const;

  GameServer& server;
  std::int64_t duration = 0, since = 0, rate = 0;
};

}  // namespace standin
