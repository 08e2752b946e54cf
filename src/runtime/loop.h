#pragma once

#include <condition_variable>
#include <functional>
#include <limits>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

#include "runtime/clock.h"
#include "runtime/event.h"
#include "runtime/wait.h"

namespace runtime {

class Component;
class Scenes;

// The main loop. Nearly everything happens on it. Other threads only do slow work, such as decoding pictures. A program
// or a test creates one, on the thread that is to be the main thread. There can be only one at a time.
//
// A frame consists of these phases, in this order: the clock, posted work, input, updates, routines, animation, late
// updates, drawing, routines that wait for the end of the frame, and the removal of what was destroyed. Components and
// routines take their turns in the order of their creation. But a routine that waits for another continues right after
// it.
class Loop {
 public:
  static constexpr double Forever = std::numeric_limits<double>::infinity();

  explicit Loop(Clock::Kind kind = Clock::Kind::Real);
  ~Loop();
  Loop(const Loop&) = delete;
  Loop& operator=(const Loop&) = delete;

  // Ends all routines, then destroys all scenes. Don't call this during a frame, and run no frame afterwards. The
  // destructor does the same; call this earlier if something that components use has to be destroyed before the loop.
  void End();

  // Returns the loop of this process. There must be one.
  static Loop& Main();

  Clock& Time() { return clock; }
  Scenes& AllScenes() { return *scenes; }

  // Runs one frame, now. A simulated clock stays where it is.
  void RunFrame();

  // Runs frames, each when it is due, until `condition` holds. The condition is checked at the start and after each
  // frame. Between frames, the loop sleeps. A simulated clock is moved on instead, so waiting takes no real time.
  //
  // Returns false if `limit` seconds pass on the clock first. With a simulated clock, also returns false when nothing
  // is left to wait for, because `condition` could then never change.
  bool RunUntil(const std::function<bool()>& condition, double limit = Forever);

  // Sets how many frames per second RunUntil() runs while anything needs continuous frames, such as a component with
  // updates. Otherwise, it runs a frame only when a timer or posted work needs one.
  void SetFrameRate(double framesPerSecond);

  // Runs `work` at the start of the next frame. This is the only function of the loop that may be called on any thread.
  void Post(std::function<void()> work);

  // Runs `work` after this many seconds of unscaled time, but not before the next frame. Stopping the returned routine
  // cancels it.
  RoutineHandle After(double seconds, std::function<void()> work);

  // Starts a routine, whose first step runs inside this call. After each step, the routine waits for what the step
  // asked for, such as the end of another routine. If a step throws an exception, it is logged, and the routine ends.
  // Other routines that wait for this routine then continue.
  //
  // A routine with an owner ends when the owner is destroyed or its object becomes inactive; merely disabling the owner
  // leaves it running. If the object is inactive already, the routine isn't started, and an error is logged.
  RoutineHandle Start(Component* owner, RoutinePtr routine);
  RoutineHandle Start(Component* owner, Steps<Wait> steps) { return Start(owner, AsRoutine(std::move(steps))); }

  // While any of the returned Subscriptions exists, a simulated clock goes no faster than a real one. Hold it during
  // work in other threads or processes: otherwise the clock would jump past every time-out before that work is done.
  [[nodiscard]] Subscription HoldClock();

  // Raised in each frame, so that the platform layer can read the input, advance animations, and draw. While any of
  // these events has listeners, the loop runs frames continuously.
  Event<> OnInput;
  Event<> OnAnimation;
  Event<> OnDraw;

 private:
  friend class RoutineHandle;
  using StatePtr = std::shared_ptr<RoutineHandle::State>;

  struct Timer {
    Clock::Duration due;
    StatePtr routine;
  };

  bool clockIsHeld() const;
  void takeDue(std::vector<Timer>& timers, Clock::Duration now);
  void stepAll(std::vector<StatePtr>& routines);
  void step(const StatePtr& routine);
  bool rest(const StatePtr& routine, const Wait& wait);
  void end(const StatePtr& routine);
  void endAll();
  std::optional<Clock::Duration> nextFrameDue();
  void sleepUntil(Clock::Duration time);

  Clock clock;
  std::unique_ptr<Scenes> scenes;
  Clock::Duration framePeriod;
  std::shared_ptr<void> clockHolds = std::make_shared<bool>();

  // Between frames, each running routine is in one of these lists, unless it waits for another routine.
  std::vector<StatePtr> due;
  std::vector<StatePtr> nextFrame;
  std::vector<StatePtr> frameEnd;
  std::vector<Timer> gameTimers;
  std::vector<Timer> realTimers;

  // Routines that were waiting for another routine, which has ended during stepAll(). They continue right after the
  // step that ended it.
  std::vector<StatePtr> woken;
  bool passing = false;
  std::int64_t started = 0;

  std::mutex postedLock;
  std::condition_variable somethingPosted;
  std::vector<std::function<void()>> posted;
};

}  // namespace runtime
