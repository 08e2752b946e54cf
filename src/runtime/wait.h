#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <variant>

#include "runtime/steps.h"

namespace runtime {

class Wait;

// Work that the loop runs in steps. After each step, the routine says what to wait for before the next one.
class Routine {
 public:
  virtual ~Routine() = default;

  // Does one step. Returns false once the work has ended. A step that throws ends the work.
  virtual bool Step() = 0;

  // What the last step asked to wait for.
  virtual const Wait& Current() const = 0;

  // How the routine shows in logs.
  virtual std::string ToString() const = 0;
};
using RoutinePtr = std::shared_ptr<Routine>;

// Refers to a routine that the loop runs. A handle can be copied, and kept after the routine has ended: Ended() still
// works then. The handle doesn't keep the ended routine in memory.
class RoutineHandle {
 public:
  struct State;

  RoutineHandle() = default;
  explicit RoutineHandle(std::shared_ptr<State> state) : state(std::move(state)) {}

  // True once the routine has ended, has thrown, or was stopped. An empty handle has ended.
  bool Ended() const;
  // Ends the routine before its next step. Routines that wait for it continue.
  void Stop() const;

 private:
  friend class Loop;

  std::shared_ptr<State> state;
};

// What a step waits for. Any of these can be passed to `co_yield`:
//
//   co_yield NextFrame{};                       // the next frame
//   co_yield Seconds{0.5};                      // game time, which stands still while the game is paused
//   co_yield RealSeconds{3};                    // real time, which passes during a pause, too
//   co_yield Until{[&] { return loaded; }};     // a condition, which is checked once a frame
//   co_yield command;                           // the end of another routine, whose first step runs at once
//   co_yield handle;                            // the end of a routine that is running already
struct NextFrame {};
struct EndOfFrame {};
struct Seconds {
  double duration;
};
struct RealSeconds {
  double duration;
};
struct Until {
  std::function<bool()> condition;
};
struct While {
  std::function<bool()> condition;
};

class Wait {
 public:
  using Kind = std::variant<NextFrame, EndOfFrame, Seconds, RealSeconds, Until, While, RoutinePtr, RoutineHandle>;

  Wait() = default;
  template <class T>
    requires std::constructible_from<Kind, T> && (!std::same_as<std::remove_cvref_t<T>, Wait>)
  Wait(T&& kind) : kind(std::forward<T>(kind)) {}
  // The routine that yields this waits until `nested` has run to its end.
  Wait(Steps<Wait> nested);

  const Kind& What() const { return kind; }
  // Returns the routine that has to run before the waiting one continues, or nullptr.
  RoutinePtr Nested() const {
    const RoutinePtr* nested = std::get_if<RoutinePtr>(&kind);
    return nested ? *nested : nullptr;
  }
  // Whether it waits for a condition.
  bool Conditional() const;
  // Returns whether the condition allows the routine to continue; true if this doesn't wait for a condition.
  bool ConditionHolds() const;
  // Empty for a plain wait for the next frame.
  std::string ToString() const;

 private:
  Kind kind;
};

// Makes a routine of a coroutine.
RoutinePtr AsRoutine(Steps<Wait> steps);

}  // namespace runtime
