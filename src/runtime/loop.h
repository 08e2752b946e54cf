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

// The main loop: everything but the reading and writing of files and sockets happens on it. A program, or a test, makes
// one, on the thread that is to be the main thread, and there is one at a time.
//
// A frame is, in this order: the clock, work posted from other threads, input, updates, routines, animation, late
// updates, drawing, routines that wait for the end of the frame, and the destruction of what was destroyed. Within each
// of these, the order of creation holds.
class Loop {
 public:
  static constexpr double Forever = std::numeric_limits<double>::infinity();

  explicit Loop(Clock::Kind kind = Clock::Kind::Real);
  ~Loop();
  Loop(const Loop&) = delete;
  Loop& operator=(const Loop&) = delete;

  // Ends all routines, then destroys all scenes; not from inside a frame, and none may follow. The destructor does it
  // as well, but some of what components use may have to go before the loop.
  void End();

  // The loop of this process. There must be one.
  static Loop& Main();

  Clock& Time() { return clock; }
  Scenes& AllScenes() { return *scenes; }

  // Runs one frame, now. A simulated clock stays where it is.
  void RunFrame();

  // Runs frames, each when it is due, until `condition` holds after one of them (or at the start). Between frames a
  // real clock sleeps and a simulated clock jumps, so waiting costs no time there. Answers false when the limit of
  // seconds on the clock is over first, or, on a simulated clock, when nothing waits any more that could change
  // anything.
  bool RunUntil(const std::function<bool()>& condition, double limit = Forever);

  // How many frames a second RunUntil() makes while anything wants frames. Without, it only wakes for what waits.
  void SetFrameRate(double framesPerSecond);

  // Has `work` done at the start of the next frame. The one function that may be called on any thread.
  void Post(std::function<void()> work);

  // Does `work` after so many seconds of unscaled time, in the next frame at the earliest, unless it is stopped before.
  RoutineHandle After(double seconds, std::function<void()> work);

  // Starts a routine: its first step happens inside this call. What a step asks to wait for decides when the next one
  // happens; a routine that it hands out runs to its end first. A step that throws ends its routine and is logged, and
  // whoever waits for that routine goes on.
  //
  // A routine with an owner ends when the owner is destroyed or its object leaves the active hierarchy; merely
  // disabling the owner leaves it running. On an inactive object nothing starts: that is logged as an error.
  RoutineHandle Start(Component* owner, RoutinePtr routine);
  RoutineHandle Start(Component* owner, Steps<Wait> steps) { return Start(owner, AsRoutine(std::move(steps))); }

  // While any answer is held, a simulated clock goes no faster than a real one. For work in other threads or processes:
  // a jumping clock would run into every time-out before such work is done.
  [[nodiscard]] Subscription HoldClock();

  // Where the platform layer does its part of a frame. Whoever listens also wants frames.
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

  // Every routine that runs waits in one of these, or for another routine.
  std::vector<StatePtr> due;
  std::vector<StatePtr> nextFrame;
  std::vector<StatePtr> frameEnd;
  std::vector<Timer> gameTimers;
  std::vector<Timer> realTimers;

  // Those whose awaited routine ended during a pass over the routines: they go on right after it.
  std::vector<StatePtr> woken;
  bool passing = false;
  std::int64_t started = 0;

  std::mutex postedLock;
  std::condition_variable somethingPosted;
  std::vector<std::function<void()>> posted;
};

}  // namespace runtime
