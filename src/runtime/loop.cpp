/*
 * Runs frames and the routines that are suspended between them. A routine's State moves between
 * lists: step() runs it until it has to wait, rest() files it under what it waits for, and
 * RunFrame() gathers what has become due for stepAll(). When a routine is over, end() destroys its
 * stack and wakes those that waited for it. Between frames, RunUntil() asks nextFrameDue() how
 * long it may sleep. Only the posted work is guarded by a lock; everything else belongs to the
 * main thread.
 */
#include "runtime/loop.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "runtime/component.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace runtime {

struct RoutineHandle::State {
  std::int64_t order;
  // The routine, followed by the nested routines that it waits for. Only the last one is stepped.
  std::vector<RoutinePtr> stack;
  // The routines that continue when this one has ended.
  std::vector<std::shared_ptr<State>> waiting;
  // Whether the routine waits for a condition. If so, the condition is checked before the next step.
  bool conditional = false;
  bool stepping = false;
  // An ended routine may still be in one of the loop's lists. When its turn comes, step() runs
  // nothing and end() finds nothing left to do.
  bool ended = false;
};

namespace {

Loop* mainLoop = nullptr;

template <class... Cases>
struct Match : Cases... {
  using Cases::operator()...;
};

// The heap functions keep the greatest element in front, so the comparison is reversed to have the
// earliest timer there.
constexpr auto LaterTimer = [](const auto& one, const auto& other) { return one.due > other.due; };

Steps<Wait> doAfter(double seconds, std::function<void()> work) {
  co_yield RealSeconds{seconds};
  work();
}

}  // namespace

bool RoutineHandle::Ended() const { return !state || state->ended; }

void RoutineHandle::Stop() const {
  if (Ended()) return;
  // A coroutine can't be destroyed while it runs. So if the routine is in the middle of a step, it is only marked here,
  // and step() ends it after that step.
  if (state->stepping)
    state->ended = true;
  else
    Loop::Main().end(state);
}

Loop::Loop(Clock::Kind kind) : clock(kind) {
  if (mainLoop) throw std::logic_error("There is a main loop already");
  mainLoop = this;
  Clock::setMain(&clock);
  SetFrameRate(60);
  scenes = std::make_unique<Scenes>();
}

Loop::~Loop() {
  // mainLoop stays set until this is done, because objects that are being destroyed still reach
  // the scenes through Main().
  End();
  Clock::setMain(nullptr);
  mainLoop = nullptr;
}

void Loop::End() {
  // There is always a loaded scene until Scenes::clear() has run, so the destructor's call does
  // nothing after an explicit one.
  if (scenes->Loaded().empty()) return;
  endAll();
  scenes->clear();
  endAll();
}

void Loop::endAll() {
  // Routines that end may wake others or start new ones, so this is repeated until none is left.
  while (true) {
    // The lists are emptied before any routine ends, because end() adds the routines it wakes to
    // `due`.
    std::vector<StatePtr> running;
    for (auto* waiting : {&due, &nextFrame, &frameEnd}) {
      running.insert(running.end(), waiting->begin(), waiting->end());
      waiting->clear();
    }
    for (auto* timers : {&gameTimers, &realTimers}) {
      for (Timer& timer : *timers) running.push_back(std::move(timer.routine));
      timers->clear();
    }
    if (running.empty()) break;
    for (const StatePtr& routine : running) end(routine);
  }
}

Loop& Loop::Main() {
  if (!mainLoop) throw std::logic_error("There is no main loop");
  return *mainLoop;
}

void Loop::SetFrameRate(double framesPerSecond) { framePeriod = Clock::duration(1 / framesPerSecond); }

void Loop::RunFrame() {
  clock.beginFrame();

  // Gathered before posted work and input run. A routine that these start, and that then waits for
  // the next frame, so isn't stepped again in this one.
  due.insert(due.end(), nextFrame.begin(), nextFrame.end());
  nextFrame.clear();
  takeDue(gameTimers, clock.gameTime);
  takeDue(realTimers, clock.frameStart);

  std::vector<std::function<void()>> work;
  {
    // Swapped out so that the work runs without the lock: a piece may itself call Post(), which
    // then adds to the next frame.
    const std::lock_guard guard(postedLock);
    work.swap(posted);
  }
  for (const auto& piece : work) CatchAndLog(piece);

  CatchAndLog([&] { OnInput.Raise(); });
  scenes->update();
  stepAll(due);
  CatchAndLog([&] { OnAnimation.Raise(); });
  scenes->lateUpdate();
  CatchAndLog([&] { OnDraw.Raise(); });
  stepAll(frameEnd);
  scenes->buryDestroyed();
}

bool Loop::RunUntil(const std::function<bool()>& condition, double limit) {
  const Clock::Duration last = clock.now() + Clock::duration(limit);
  while (!condition()) {
    if (clock.now() >= last) return false;
    const std::optional<Clock::Duration> next = nextFrameDue();
    // A real or held clock keeps waiting even if nothing is due, because another thread may still
    // post work.
    if (!next && clock.Simulated() && !clockIsHeld()) return false;
    sleepUntil(std::min(next.value_or(last), last));
    RunFrame();
  }
  return true;
}

void Loop::Post(std::function<void()> work) {
  {
    const std::lock_guard guard(postedLock);
    posted.push_back(std::move(work));
  }
  somethingPosted.notify_one();
}

RoutineHandle Loop::After(double seconds, std::function<void()> work) {
  return Start(nullptr, doAfter(seconds, std::move(work)));
}

RoutineHandle Loop::Start(Component* owner, RoutinePtr routine) {
  if (!routine) throw std::invalid_argument("There is no routine to start");
  if (owner && owner->Destroyed()) return {};
  if (owner && !owner->Object().ActiveInHierarchy()) {
    LogError("{} is inactive: it can't start {}", owner->Name(), routine->ToString());
    return {};
  }
  const auto state = std::make_shared<RoutineHandle::State>(RoutineHandle::State{.order = ++started});
  state->stack.push_back(std::move(routine));
  const RoutineHandle handle(state);
  // The owner gets the handle before the first step, so that it can stop the routine even if this
  // very step destroys the owner.
  if (owner) owner->keepRoutine(handle);
  step(state);
  return handle;
}

Subscription Loop::HoldClock() { return clockHolds; }

// The loop itself keeps one reference, so a higher count means that a Subscription still exists.
bool Loop::clockIsHeld() const { return clockHolds.use_count() > 1; }

void Loop::takeDue(std::vector<Timer>& timers, Clock::Duration now) {
  while (!timers.empty() && timers.front().due <= now) {
    std::ranges::pop_heap(timers, LaterTimer);
    due.push_back(std::move(timers.back().routine));
    timers.pop_back();
  }
}

void Loop::stepAll(std::vector<StatePtr>& routines) {
  if (routines.empty()) return;
  // A step may put routines into the same list again: those are for the next pass.
  std::vector<StatePtr> pass = std::move(routines);
  routines.clear();
  std::ranges::sort(pass, {}, [](const StatePtr& routine) { return routine->order; });

  passing = true;
  for (const StatePtr& routine : pass) {
    step(routine);
    // A woken routine may end too and wake others. If C waits for B and B for A, all three can
    // finish in this pass.
    while (!woken.empty())
      for (const StatePtr& next : std::exchange(woken, {})) step(next);
  }
  passing = false;
}

void Loop::step(const StatePtr& routine) {
  routine->stepping = true;
  bool rests = false;
  // Goes on without a pause as long as nothing has to be waited for. If a routine yields a nested
  // one, rest() pushes that and returns false, so its first step follows at once. When the nested
  // one ends or its step throws, `goesOn` stays false, it is popped, and the outer routine
  // continues in the same frame.
  while (!rests && !routine->ended && !routine->stack.empty()) {
    const RoutinePtr innermost = routine->stack.back();
    bool goesOn = false;
    CatchAndLog([&] {
      if (routine->conditional && !innermost->Current().ConditionHolds()) {
        nextFrame.push_back(routine);
        rests = goesOn = true;
        return;
      }
      routine->conditional = false;
      if (!innermost->Step()) return;
      rests = rest(routine, innermost->Current());
      goesOn = true;
    });
    if (!goesOn) routine->stack.pop_back();
  }
  routine->stepping = false;
  if (routine->ended || routine->stack.empty()) end(routine);
}

// Puts the routine into the list in which it waits. Returns false if it can continue at once.
bool Loop::rest(const StatePtr& routine, const Wait& wait) {
  // Waits count from the times of the current frame, not from the moment of the step, so routines
  // that ask for the same wait in one frame are due together.
  const auto until = [&](std::vector<Timer>& timers, Clock::Duration now, double seconds) {
    timers.push_back({now + Clock::duration(seconds), routine});
    std::ranges::push_heap(timers, LaterTimer);
    return true;
  };
  const auto lookNextFrame = [&] {
    nextFrame.push_back(routine);
    return true;
  };
  return std::visit(Match{
                        [&](const NextFrame&) { return lookNextFrame(); },
                        [&](const EndOfFrame&) {
                          frameEnd.push_back(routine);
                          return true;
                        },
                        [&](const Seconds& wait) { return until(gameTimers, clock.gameTime, wait.duration); },
                        [&](const RealSeconds& wait) { return until(realTimers, clock.frameStart, wait.duration); },
                        [&](const RoutinePtr& nested) {
                          if (!nested) return lookNextFrame();
                          routine->stack.push_back(nested);
                          return false;
                        },
                        [&](const RoutineHandle& handle) {
                          if (handle.state == routine) throw std::logic_error("A routine can't wait for its own end");
                          if (handle.Ended()) return false;
                          // The routine is now in none of the loop's own lists; end() brings it
                          // back when the other one is over.
                          handle.state->waiting.push_back(routine);
                          return true;
                        },
                        [&](const auto& /* Until or While */) {
                          // The first check comes in the next frame, even if the condition holds
                          // already.
                          routine->conditional = true;
                          return lookNextFrame();
                        },
                    },
                    wait.What());
}

void Loop::end(const StatePtr& routine) {
  routine->ended = true;
  // Destroys the innermost routine first, because it may refer to the outer ones.
  while (!routine->stack.empty()) {
    const RoutinePtr innermost = std::move(routine->stack.back());
    routine->stack.pop_back();
  }
  // `woken` is emptied only during a pass. At other times, the routines go to `due` and continue
  // with the next stepAll(due).
  std::vector<StatePtr>& wake = passing ? woken : due;
  for (StatePtr& waiting : std::exchange(routine->waiting, {})) wake.push_back(std::move(waiting));
}

std::optional<Clock::Duration> Loop::nextFrameDue() {
  {
    const std::lock_guard guard(postedLock);
    if (!posted.empty()) return clock.now();
  }
  if (!due.empty()) return clock.now();

  std::optional<Clock::Duration> next;
  const auto consider = [&](Clock::Duration time) { next = next ? std::min(*next, time) : time; };
  if (!nextFrame.empty() || !frameEnd.empty() || scenes->wantsFrames() || OnInput.HasListeners() ||
      OnAnimation.HasListeners() || OnDraw.HasListeners())
    consider(clock.frameStart + framePeriod);

  // Stopped routines keep their timers. They are dropped from the front here, so that they don't
  // cause a frame or make a simulated clock jump.
  for (auto* timers : {&gameTimers, &realTimers})
    while (!timers->empty() && timers->front().routine->ended) {
      std::ranges::pop_heap(*timers, LaterTimer);
      timers->pop_back();
    }
  if (!realTimers.empty()) consider(realTimers.front().due);
  // At speed 0, game time stands still, so its timers can't call for a frame, and the division
  // below is avoided.
  if (!gameTimers.empty() && clock.speed() > 0) {
    const Clock::Duration left = gameTimers.front().due - clock.gameTime;
    // With 1 s of game time left at speed 0.5, the frame is due 2 s after the last one began.
    // Rounding up prevents a frame that comes just before the timer is due.
    consider(clock.frameStart + Clock::Duration(std::llround(std::ceil(left.count() / clock.speed()))));
    // A real clock counts at most 0.05 s of each frame as game time. So while a routine waits for game time, frames
    // must follow each other more quickly than that.
    if (!clock.Simulated()) consider(clock.frameStart + Clock::duration(0.04));
  }
  return next;
}

void Loop::sleepUntil(Clock::Duration time) {
  const Clock::Duration wait = time - clock.now();
  if (wait <= Clock::Duration::zero()) return;
  if (clock.Simulated() && !clockIsHeld()) {
    clock.simulatedNow = time;
    return;
  }
  const auto before = std::chrono::steady_clock::now();
  std::unique_lock guard(postedLock);
  // The condition is also checked before sleeping, so work that was posted since nextFrameDue()
  // looked isn't missed.
  somethingPosted.wait_for(guard, wait, [&] { return !posted.empty(); });
  // Posted work can end the wait early. If a wait of 1 s ends after 0.2 s, a held clock moves on
  // by 0.2 s, and never by more than `wait`.
  if (clock.Simulated())
    clock.simulatedNow = clock.now() + std::min<Clock::Duration>(wait, std::chrono::steady_clock::now() - before);
}

}  // namespace runtime
