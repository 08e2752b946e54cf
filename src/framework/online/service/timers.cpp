/*
 * Keeps the game server's timers as straight lines over the server's clock: a value at a known
 * moment plus a rate, from which the value at another moment follows. Timers::onAwake() connects
 * the server's messages to the map of timers, where they replace, remove or adjust a Timer. Next()
 * reads the session's present server time and asks the timers how long their events will take.
 * Nothing is counted down here, so no update per frame is needed.
 */
#include "framework/online/service/timers.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/core/logging/foreign_text.h"
#include "client/core/scene/or_throw.h"
#include "foundation/json/json.h"
#include "framework/online/line/game_server.h"
#include "framework/online/service/drosk_source.h"
#include "runtime/log.h"
#include "runtime/scene_object.h"

namespace framework::online {
namespace {

using std::chrono::milliseconds;

constexpr std::size_t mostEvents = 100;

DroskTime momentOf(std::int64_t timestamp) { return DroskTime(milliseconds(timestamp)); }

// Limits a duration to some thousand years, because a server may send any number.
milliseconds sane(double duration) {
  // The limit comes before the rounding, because llround() has no defined result for a number
  // beyond its integer type.
  constexpr double longest = 1e14;
  return milliseconds(std::llround(std::clamp(duration, -longest, longest)));
}

}  // namespace

Timer::Timer(SerializableTimer given) : record(std::move(given)) {
  record.Events.resize(std::min(record.Events.size(), mostEvents));
}

// A value of 30000 at LastModified with a rate of -1000 gives 30000 + 5000 / 1000 * -1000 = 25000
// five seconds later. The value doesn't stop at zero but becomes negative.
milliseconds Timer::ValueAt(DroskTime moment) const {
  const double passed =
      static_cast<double>(moment.time_since_epoch().count()) - static_cast<double>(record.LastModified);
  return sane(static_cast<double>(record.InitialDuration) + passed / 1000 * static_cast<double>(record.ChangeRate));
}

// With a value of 25000, an event at 10000 and a rate of -1000, the way is -15000 and the result
// 15000 ms. At a value of 8000 the way is 2000 and the quotient -2, so the event is over. An event
// that is due right now gives zero, not nullopt.
std::optional<milliseconds> Timer::TimeUntil(const SerializableTimerEvent& event, DroskTime moment) const {
  if (!Running()) return std::nullopt;
  const double way = static_cast<double>(event.remainingTime) - static_cast<double>(ValueAt(moment).count());
  const double seconds = way / static_cast<double>(record.ChangeRate);
  return seconds < 0 ? std::nullopt : std::optional(sane(seconds * 1000));
}

// Shifts the value at LastModified, which moves the values at all moments by the same amount,
// whatever the rate is.
void Timer::AddDuration(std::int64_t additionalTime) {
  const double sum = static_cast<double>(record.InitialDuration) + static_cast<double>(additionalTime);
  record.InitialDuration = sane(sum).count();
}

// Starts a new line at `since`. ValueAt() needs the old rate and the old LastModified, so it has
// to run before both are overwritten. Stopping a timer that has come down from 30000 to 25000
// stores 25000 with rate 0.
void Timer::SetRate(std::int64_t newRate, DroskTime since) {
  record.InitialDuration = ValueAt(since).count();
  record.LastModified = since.time_since_epoch().count();
  record.ChangeRate = newRate;
}

// A new name is ignored once the timer has `mostEvents` events, but known ones can still be moved.
void Timer::UpdateEvent(const std::string& name, std::int64_t remainingTime) {
  const auto known = std::ranges::find(record.Events, name, &SerializableTimerEvent::name);
  if (known != record.Events.end())
    known->remainingTime = remainingTime;
  else if (record.Events.size() < mostEvents)
    record.Events.push_back({remainingTime, name});
}

void Timers::onAwake() {
  server = &OrThrow(Object().Find<GameServer>());
  // A change to an unknown ID is ignored. The listeners hold copies of this lambda, since it is
  // local to onAwake().
  const auto change = [this](const TimerID& id, auto how) {
    Timer* timer = timers.Find(id);
    if (!timer) return;
    how(*timer);
    markDirty();
  };
  listening = {
      server->AddListener<CreateTimer>([this](const CreateTimer& message) { put(message.newTimer, /*isNew=*/true); }),
      server->AddListener<ResetTimer>([this](const ResetTimer& message) { put(message.newTimer, /*isNew=*/false); }),
      server->AddListener<DeleteTimer>([this](const DeleteTimer& message) {
        if (timers.erase(message.id)) markDirty();
      }),
      server->AddListener<online::AddDuration>([change](const online::AddDuration& message) {
        change(message.id, [&](Timer& timer) { timer.AddDuration(message.additionalTime); });
      }),
      server->AddListener<online::SetRate>([change](const online::SetRate& message) {
        change(message.id, [&](Timer& timer) { timer.SetRate(message.rate, momentOf(message.timestamp)); });
      }),
      server->AddListener<ChangeTimerEvent>([change](const ChangeTimerEvent& message) {
        change(message.id, [&](Timer& timer) { timer.UpdateEvent(message.name, message.remainingTime); });
      }),
      server->AddListener<TimerStopped>([this](const TimerStopped& message) {
        const Timer* timer = timers.Find(message.id);
        // Timers have no names of their own, so the log shows that of the last event.
        if (timer && !timer->Events().empty())
          LogInfo("A timer of the game server has stopped: {}",
                  JSON::ToJSON(NamedTimer{message.id, ForLog(timer->Events().back().name)}));
      }),
      server->AddListener<SessionProvider::Disconnected>([this] {
        timers.clear();
        markDirty();
      })};
}

// A known timer is replaced whole, including its events. An unknown one is added only by
// CreateTimer, and only if HasRoomFor() agrees.
void Timers::put(const SerializableTimer& record, bool isNew) {
  if (Timer* known = timers.Find(record.ID))
    *known = Timer(record);
  else if (isNew && HasRoomFor(timers, record.ID, MostShown))
    timers.try_emplace(record.ID, record);
  markDirty();
}

// Measures all events from the same moment. The comparison is strict, so the first of several
// simultaneous events wins. Stopped timers and past events drop out because TimeUntil() returns
// nullopt for them.
std::optional<TimerEvent> Timers::Next() const {
  std::optional<TimerEvent> next;
  if (!server || !server->Initialized()) return next;
  const DroskTime now = server->Session().ServerTimeNow();
  for (const auto& [id, timer] : timers)
    for (const SerializableTimerEvent& event : timer.Events())
      if (const auto remaining = timer.TimeUntil(event, now); remaining && (!next || *remaining < next->RemainingTime))
        next = {event.name, *remaining};
  return next;
}

// clang-format off
DESCRIBE_RECORD(SerializableTimerEvent, void,
                MEMBER(remainingTime, "remainingTime"),
                MEMBER(name, "name"))
DESCRIBE_RECORD(SerializableTimer, void,
                MEMBER(ID, "id"),
                MEMBER(ChangeRate, "changeRate"),
                MEMBER(InitialDuration, "initialDuration"),
                MEMBER(LastModified, "lastModified"),
                MEMBER(Events, "events"))
DESCRIBE_RECORD(NamedTimer, void,
                MEMBER(ID, "id"),
                MEMBER(Name, "name"))
DESCRIBE(CreateTimer, NetworkMessageEvent, MEMBER(newTimer, "newTimer"))
DESCRIBE(ResetTimer, NetworkMessageEvent, MEMBER(newTimer, "newTimer"))
DESCRIBE(DeleteTimer, NetworkMessageEvent, MEMBER(id, "id"))
DESCRIBE(AddDuration, NetworkMessageEvent,
         MEMBER(id, "id"),
         MEMBER(additionalTime, "additionalTime"))
DESCRIBE(SetRate, NetworkMessageEvent,
         MEMBER(id, "id"),
         MEMBER(rate, "rate"),
         MEMBER(timestamp, "timestamp"))
DESCRIBE(ChangeTimerEvent, NetworkMessageEvent,
         MEMBER(id, "id"),
         MEMBER(name, "name"),
         MEMBER(remainingTime, "remainingTime"))
DESCRIBE(TimerStopped, NetworkMessageEvent, MEMBER(id, "id"))
// clang-format on
DESCRIBE_RECORD(Timers, void)

}  // namespace framework::online
