/*
 * Keeps a countdown without a ticking clock: duration is the time that was left at the moment
 * since, and rate is its change in milliseconds per second, -1000 while it runs and 0 while it is
 * held. remaining() derives the current value from these, and the public methods send each change
 * to the clients. Nothing here acts by itself when the time is up; the next sign-in notices it and
 * starts a new countdown.
 */
#include "support/gameserver/restart.h"

#include <string>
#include <vector>

#include "support/gameserver/game_server.h"
#include "support/service/plain.h"

namespace standin {
namespace {

constexpr std::int64_t hour = 3'600'000;
constexpr char clockId[] = "c10c0000-0000-0000-0000-000000000001";

json::object timerOf(std::int64_t duration, std::int64_t since, std::int64_t rate) {
  const json::object restart{{"name", "The server restarts in"}, {"remainingTime", 0}};
  return {{"id", clockId},
          {"changeRate", rate},
          {"initialDuration", duration},
          {"lastModified", since},
          {"events", json::array{json::value(restart)}}};
}

}  // namespace

Restart::Restart(GameServer& server) : server(server) {
  server.OnSignIn([this](const Account&) {
    // Begins the countdown at the first sign-in, and again when it is over.
    if (remaining() <= 0) Happen();
    return std::vector{Envelope("CreateTimer", json::object{{"newTimer", timerOf(duration, since, rate)}})};
  });
}

void Restart::begin() {
  since = Now();
  // Thirty minutes past an hour the remainder is 1,800,000, and as much is left. Exactly on the
  // hour the remainder is 0, which gives a whole hour and not 0.
  duration = hour - since % hour;
  rate = -1000;
}

std::int64_t Restart::remaining() const { return duration + (Now() - since) * rate / 1000; }

void Restart::Hold(bool isHeld) {
  // This must come first, because remaining() still needs the old since and rate. Without the new
  // starting point, the time spent on hold would count as elapsed once the rate is -1000 again.
  duration = remaining();
  since = Now();
  rate = isHeld ? 0 : -1000;
  server.SendToAll(Envelope("SetRate", json::object{{"id", clockId}, {"rate", rate}, {"timestamp", since}}));
}

void Restart::Postpone(std::int64_t by) {
  duration += by;
  server.SendToAll(Envelope("AddDuration", json::object{{"id", clockId}, {"additionalTime", by}}));
}

void Restart::Plan(std::string_view event, std::int64_t remainingTime) {
  server.SendToAll(
      Envelope("ChangeTimerEvent", json::object{{"id", clockId}, {"name", event}, {"remainingTime", remainingTime}}));
}

void Restart::Happen() {
  begin();
  server.SendToAll(Envelope("TimerStopped", json::object{{"id", clockId}}));
  server.SendToAll(Envelope("ResetTimer", json::object{{"newTimer", timerOf(duration, since, rate)}}));
}

void Restart::CallOff() { server.SendToAll(Envelope("DeleteTimer", json::object{{"id", clockId}})); }

}  // namespace standin
