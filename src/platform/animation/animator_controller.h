#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/json/value.h"
#include "platform/animation/member_track.h"
#include "platform/content/content.h"

namespace platform {

class Animator;

VORN_ENUM(ParameterType, Float = 1, Int = 3, Bool = 4, Trigger = 9);

// Returns a hash of a parameter's name. It is the same in every run, and never negative.
int ParameterHash(std::string_view name);

struct AnimatorParameter {
  std::string name;
  int hash = 0;
  ParameterType type = ParameterType::Bool;
  double start = 0;  // booleans are 0 or 1
};

// Something extra that happens when an animator enters a state. The file of the state machine names the class:
//
//   "enter": [{"name": "RandomStateSpeed", "parameterName": "Speed", "minValue": 0.8}]
class StateBehaviour : public Object {
 public:
  virtual void OnStateEnter(Animator& animator) = 0;

  DESCRIBED(StateBehaviour);
};

// A state machine for an Animator. It is a file of content/, shared by all animators that play it.
//
//   {"parameters": {"Visible": false, "Level": 1, "Progress": 0.0, "Hop": "trigger", "Reset": "trigger"},
//    "states": {
//      "Hidden": {"move": {"CanvasGroup.alpha": [[0, 0]]},
//                 "next": {"Opening": "Visible"}},
//      "Opening": {"move": {"CanvasGroup.alpha": [[0.2, 1]],
//                           "Panel/scale": [[0, [0.9, 0.9, 1]], [0.25, [1, 1, 1], "OutBack"]]},
//                  "call": [[0.25, "UnblockAnimation"], [0.25, "RaiseSignal", "Open"]],
//                  "next": {"Open": "end"}},
//      "Open": {"next": {"Hidden": "!Visible", "Hopping": "Hop & Level > 2"}}, ...},
//    "anywhere": {"Hidden": "Reset"}}
//
// An animator begins in the first state. Each state plays a clip once, or again and again with "loop": true. The clip
// has two parts:
//
// - "move" animates members (see MemberTrack) by keys of the form [time, value, Ease]. Until the first key, a member
//   moves from its current value to the value of that key. After the clip, it keeps its last value. So the first state
//   should set all members that other states move: this resets an object that is used again.
// - "call" calls operations of the components of the animator's object: [time, operation, argument].
//
// "next" lists the states that may follow, each with its conditions. The first state whose conditions all hold is
// entered. Conditions are joined by "&":
//
//   "Visible"     the boolean or trigger is set; "!Visible" is the opposite
//   "Level > 2"   compares a number, also by < or =
//   "end"         the clip is over; in a loop, this holds after each round
//
// A state can lead to itself only by a trigger. "anywhere" is like a "next" of all states, and is checked first.
//
// A state may also have "length", in seconds, if its clip lasts longer than its last key or call; "speed", a factor or
// the name of a parameter; and "progress", the name of a parameter from 0 to 1 that replaces time: it says how much of
// the clip is shown. With "unscaledTime": true at the top of the file, clips run on while the game is paused.
class AnimatorController final : public Resource {
 public:
  struct Call {
    float time = 0;
    std::string operation;
    Value argument;

    // Whether it was logged that no component has this operation.
    mutable bool told = false;
  };

  struct Condition {
    enum class Kind { Is, IsNot, More, Less, Equal };
    std::size_t parameter = 0;
    Kind kind = Kind::Is;
    double number = 0;
  };

  struct Transition {
    std::size_t target = 0;
    bool atEnd = false;
    std::vector<Condition> conditions;
  };

  struct State {
    std::string name;
    std::vector<MemberTrack> tracks;
    std::vector<Call> calls;  // sorted by time
    float length = 0;
    bool loop = false;
    float speed = 1;
    std::size_t speedParameter = none;
    std::size_t progressParameter = none;
    std::vector<std::shared_ptr<StateBehaviour>> behaviours;
    std::vector<Transition> next;
  };
  static constexpr std::size_t none = -1;

  std::vector<AnimatorParameter> parameters;
  std::vector<State> states;
  std::vector<Transition> anywhere;
  bool unscaledTime = false;
  // The hashes of parameters that were used although they don't exist. Each is logged only once.
  mutable std::vector<int> unknownParameters;

  // Returns the state that follows with these values of the parameters, or nullptr. `atEnd` is whether the clip is
  // over. Triggers that led to the new state are reset in `values`.
  const State* Next(const State& state, bool atEnd, std::vector<double>& values) const;
};
using AnimatorControllerPtr = std::shared_ptr<const AnimatorController>;

template <>
struct ContentType<AnimatorController> {
  static constexpr std::string_view name = "animation";
  static std::shared_ptr<AnimatorController> Read(Content& content, const std::string& path);
  // Returns a controller without states. With it, Animator::Reached() returns true at once, so nobody waits for a
  // missing animation.
  static std::shared_ptr<AnimatorController> Fallback();
};

}  // namespace platform
