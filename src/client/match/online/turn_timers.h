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

// Returns how full a player's timer is after it has run for `runningFor` seconds, from 1 down to 0. Returns nullopt
// while the timer is hidden. It is hidden for the first two thirds of the time, or for the first 15 seconds if that is
// longer. It is hidden again once the time is over.
std::optional<float> TimerFill(const DisplayTimer& timer, double runningFor);

// The service that knows whose time is running. Timer messages take effect at once, even if earlier messages have yet
// to be played, because the time is running already.
class KavonTimerManager final : public Component {
 public:
  // Returns how full the player's timer is, or nullopt if none is shown.
  std::optional<float> FillFor(AccountID player) const;
  // Returns the remaining seconds. A timer must be shown for the player.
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
  // The smallest difference so far, in seconds, between the time when a timer's message arrived and the start time in
  // the message. A message with a greater difference has arrived late: see show().
  std::optional<double> leastLag;
  std::vector<Subscription> listening;
};

// Shows the remaining time of the player who owns the observed entity.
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
