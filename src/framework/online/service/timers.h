#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/core/data/data_provider.h"
#include "client/online/session/drosk_session.h"
#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/line/messages.h"
#include "runtime/event.h"

// Timers that the game server keeps. The server sends how fast each one runs, and the client computes its value, so
// nothing is sent while it runs. The time limit of a turn isn't such a timer: see foundation/messages/timers.h.
namespace framework::online {

class GameServer;

// Something that happens when a timer's value reaches `remainingTime`. All times here are in milliseconds.
struct SerializableTimerEvent {
  std::int64_t remainingTime = 0;
  std::string name;

  RECORD(SerializableTimerEvent);
};

struct SerializableTimer {
  TimerID ID;
  // In milliseconds per second: -1000 counts down in real time, 0 is a stopped timer.
  std::int64_t ChangeRate = 0;
  // The value at the moment `LastModified`, which is in milliseconds since 1970 by the server's clock.
  std::int64_t InitialDuration = 0;
  std::int64_t LastModified = 0;
  std::vector<SerializableTimerEvent> Events;

  RECORD(SerializableTimer);
};

// How the log names a timer.
struct NamedTimer {
  TimerID ID;
  std::string Name;

  RECORD(NamedTimer);
};

// ---- Messages from the server

// If the client knows a timer with this ID already, this replaces it.
struct CreateTimer final : NetworkMessageEvent {
  SerializableTimer newTimer;

  DESCRIBED(CreateTimer);
};

struct ResetTimer final : NetworkMessageEvent {
  SerializableTimer newTimer;

  DESCRIBED(ResetTimer);
};

struct DeleteTimer final : NetworkMessageEvent {
  TimerID id;

  DESCRIBED(DeleteTimer);
};

struct AddDuration final : NetworkMessageEvent {
  TimerID id;
  std::int64_t additionalTime = 0;

  DESCRIBED(AddDuration);
};

struct SetRate final : NetworkMessageEvent {
  TimerID id;
  std::int64_t rate = 0;
  // Since when the rate holds, in milliseconds since 1970 by the server's clock.
  std::int64_t timestamp = 0;

  DESCRIBED(SetRate);
};

struct ChangeTimerEvent final : NetworkMessageEvent {
  TimerID id;
  std::string name;
  std::int64_t remainingTime = 0;

  DESCRIBED(ChangeTimerEvent);
};

// A timer has ended. The client only logs this, since it computes the end itself.
struct TimerStopped final : NetworkMessageEvent {
  TimerID id;

  DESCRIBED(TimerStopped);
};

// ---- The client's timers

class Timer {
 public:
  // If `record` has too many events, the timer keeps only the first ones.
  explicit Timer(SerializableTimer record);

  bool Running() const { return record.ChangeRate != 0; }
  std::chrono::milliseconds ValueAt(DroskTime moment) const;
  // Returns how long after `moment` the event happens, or nullopt if it is over or the timer doesn't run towards it.
  std::optional<std::chrono::milliseconds> TimeUntil(const SerializableTimerEvent& event, DroskTime moment) const;
  const std::vector<SerializableTimerEvent>& Events() const { return record.Events; }

  void AddDuration(std::int64_t additionalTime);
  void SetRate(std::int64_t newRate, DroskTime since);
  void UpdateEvent(const std::string& name, std::int64_t remainingTime);

 private:
  SerializableTimer record;
};

struct TimerEvent {
  std::string Name;
  std::chrono::milliseconds RemainingTime{};
};

// Knows the timers of the current session with the game server, and forgets them when the session ends. It has to be on
// the same object as the GameServer.
class Timers final : public DataProvider {
 public:
  const OrderedMap<TimerID, Timer>& All() const { return timers; }
  // Returns the event that will happen next, and the time until then. Returns nullopt if no event is expected.
  std::optional<TimerEvent> Next() const;

  RECORD(Timers);

 private:
  void onAwake() override;
  void onDestroy() override { listening.clear(); }
  void put(const SerializableTimer& record, bool isNew);

  Ref<GameServer> server;
  OrderedMap<TimerID, Timer> timers;
  std::vector<Subscription> listening;
};

}  // namespace framework::online
