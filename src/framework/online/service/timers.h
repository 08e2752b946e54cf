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

// Clocks that the game server keeps. It tells how each one runs, and the client computes where it stands: so nothing is
// sent while it ticks. A turn's time limit in a match is another thing: see foundation/messages/timers.h.
namespace framework::online {

class GameServer;

// Times are in milliseconds, and rates are of those in a second: -1000 counts down, and 0 stands still.
struct SerializableTimerEvent {
  std::int64_t remainingTime = 0;
  std::string name;

  RECORD(SerializableTimerEvent);
};

struct SerializableTimer {
  TimerID ID;
  std::int64_t ChangeRate = 0;
  // Where it stood at the moment `LastModified`, which is in milliseconds since 1970 on the server's clock.
  std::int64_t InitialDuration = 0;
  std::int64_t LastModified = 0;
  // What happens when it stands at their times.
  std::vector<SerializableTimerEvent> Events;

  RECORD(SerializableTimer);
};

// What a timer is known by.
struct NamedTimer {
  TimerID ID;
  std::string Name;

  RECORD(NamedTimer);
};

// ---- What the server says

// For one that is there already it is a reset.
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
  // When it began to hold.
  std::int64_t timestamp = 0;

  DESCRIBED(SetRate);
};

struct ChangeTimerEvent final : NetworkMessageEvent {
  TimerID id;
  std::string name;
  std::int64_t remainingTime = 0;

  DESCRIBED(ChangeTimerEvent);
};

// It has come to its end, which a client sees by itself.
struct TimerStopped final : NetworkMessageEvent {
  TimerID id;

  DESCRIBED(TimerStopped);
};

// ---- What the client makes of it

class Timer {
 public:
  // Of a server's endless list of events it takes the first ones.
  explicit Timer(SerializableTimer record);

  bool Running() const { return record.ChangeRate != 0; }
  // Where it stands at that moment.
  std::chrono::milliseconds ValueAt(DroskTime moment) const;
  // How long it takes from that moment to an event; none when that is over, or the clock doesn't run towards it.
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

// The service that knows them, beside the hub of the game server. They end with its session.
class Timers final : public DataProvider {
 public:
  const OrderedMap<TimerID, Timer>& All() const { return timers; }
  // The event that comes first, and how long that takes; none when no clock runs towards any.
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
