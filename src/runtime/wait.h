#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <variant>

#include "runtime/steps.h"

namespace runtime {

class Wait;

// Work that the loop can run: it is stepped, and each step says what to wait for before the next one.
class Routine {
 public:
  virtual ~Routine() = default;

  // Does one step. Answers false once the work has ended; a step that throws ends the work.
  virtual bool Step() = 0;

  // What the last step asked to wait for.
  virtual const Wait& Current() const = 0;

  // How the routine shows in logs.
  virtual std::string ToString() const = 0;
};
using RoutinePtr = std::shared_ptr<Routine>;

// A routine that the loop runs. Everybody may hold one; holding it keeps nothing alive but the answer.
class RoutineHandle {
 public:
  struct State;

  RoutineHandle() = default;
  explicit RoutineHandle(std::shared_ptr<State> state) : state(std::move(state)) {}

  // True once the routine has ended, has thrown, or was stopped. An empty handle has ended.
  bool Ended() const;
  // Ends the routine before its next step. Whoever waits for it goes on.
  void Stop() const;

 private:
  friend class Loop;

  std::shared_ptr<State> state;
};

// What a step waits for. `co_yield` takes any of these as it stands:
//
//   co_yield NextFrame{};                       // the next frame
//   co_yield Seconds{0.5};                      // game time, which stands still while the game is paused
//   co_yield RealSeconds{3};                    // time as the player feels it
//   co_yield Until{[&] { return loaded; }};     // looks once a frame
//   co_yield command;                           // runs it to its end, its first step at once
//   co_yield handle;                            // a routine that is running already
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
  // Steps handed out by steps run to their end first.
  Wait(Steps<Wait> nested);

  const Kind& What() const { return kind; }
  // The routine that runs before the next step, or none.
  RoutinePtr Nested() const {
    const RoutinePtr* nested = std::get_if<RoutinePtr>(&kind);
    return nested ? *nested : nullptr;
  }
  // Whether it waits for a condition.
  bool Conditional() const;
  // Asks the condition whether to go on. Without one, that is true.
  bool ConditionHolds() const;
  // Empty for a plain wait for the next frame.
  std::string ToString() const;

 private:
  Kind kind;
};

// Makes a routine of a coroutine.
RoutinePtr AsRoutine(Steps<Wait> steps);

}  // namespace runtime
