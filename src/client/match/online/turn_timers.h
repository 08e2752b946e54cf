#pragma once

#include <map>
#include <optional>
#include <vector>

#include "client/match/match.h"
#include "client/ui/views/observer.h"
#include "foundation/messages/timers.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

namespace client::match {

// How full a player's timer is, so many seconds after it was started: from 1 down to 0. It is none, and the timer is
// not shown, during the first two thirds of the time and at least 15 seconds, and once the time is over.
std::optional<float> TimerFill(const DisplayTimer& timer, double runningFor);

// The service that knows whose time is running. Timers don't wait for their turn in the pump: neither does the time.
class KavonTimerManager final : public Component {
 public:
  // None where no timer is shown.
  std::optional<float> FillFor(AccountID player) const;
  // While one is shown, in seconds.
  int TimeLeftTo(AccountID player) const;

  RECORD(KavonTimerManager);

 private:
  void onStart() override;
  void onDestroy() override { listening.clear(); }

  void show(const DisplayTimer& timer);

  struct Running {
    double Seconds() const;

    DisplayTimer timer;
    double since;  // by the clock's Uptime()
  };
  std::map<AccountID, Running> currentDisplayTimers;
  // By how much this device's uptime is ahead of the service's clock, as the quickest message has it.
  std::optional<double> leastLag;
  std::vector<Subscription> listening;
};

// Shows the time that is left to the owner of its view's entity.
class AnimateTimer final : public Observer {
 public:
  Ref<SceneObject> face;  // active while the timer is shown
  Ref<Image> timerImage;
  Ref<Label> timeLeft;  // as minutes and seconds

  void DirtyUpdate() override {}

  RECORD(AnimateTimer);

 private:
  void start() override;
  void onUpdate() override;

  Ref<KavonTimerManager> timers;
};

}  // namespace client::match
