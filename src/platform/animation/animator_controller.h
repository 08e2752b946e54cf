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

// The number that stands for a name, the same in every run and never below 0.
int ParameterHash(std::string_view name);

struct AnimatorParameter {
  std::string name;
  int hash = 0;
  ParameterType type = ParameterType::Bool;
  double start = 0;  // booleans are 0 or 1
};

// Something that a state does when an animator enters it, besides playing its clip. Files name its class:
//
//   "enter": [{"name": "RandomStateSpeed", "parameterName": "Speed", "minValue": 0.8}]
class StateBehaviour : public Object {
 public:
  virtual void OnStateEnter(Animator& animator) = 0;

  DESCRIBED(StateBehaviour);
};

// A state machine: what an animator plays, and when. It is a file of content/, shared by all that play it.
//
//   {"parameters": {"Visible": false, "Level": 1, "Progress": 0.0, "Hop": "trigger"},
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
// An animator begins in the first state. A state plays its clip, once unless it says "loop": true: it moves members
// (see MemberTrack), whose keys are [time, value, way there], and calls operations of its object's components at given
// times: [time, operation, argument]. A first key after 0 is reached from wherever the member stands. What a clip has
// moved stays where it is; so a first state that says where everything stands makes an object new that is used again.
//
// It goes on to the first state whose conditions hold, joined by "&": a boolean or trigger by its name, "!" before it
// for the opposite, "Level > 2" (or <, =), and "end" once the clip is over, each time for a loop. A state leads to
// itself only by a trigger. "anywhere" leads on from every state, and is looked at first.
//
// Besides: "length" in seconds, where a clip lasts longer than its last key or call; "speed": 2, or the name of a
// parameter; "progress": the name of a parameter from 0 to 1 that says how much of the clip shows, in place of time;
// and at the top "unscaledTime": true for what moves on while the game is paused.
class AnimatorController final : public Resource {
 public:
  struct Call {
    float time = 0;
    std::string operation;
    Value argument;

    // Nobody has such an operation, and the log knows.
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
    std::vector<Call> calls;  // by time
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
  // Names that somebody used though there is no such parameter, and that the log has told.
  mutable std::vector<int> unknownParameters;

  // Where a state leads with these values of the parameters, or nowhere. Triggers that helped are used up.
  const State* Next(const State& state, bool atEnd, std::vector<double>& values) const;
};
using AnimatorControllerPtr = std::shared_ptr<const AnimatorController>;

template <>
struct ContentType<AnimatorController> {
  static constexpr std::string_view name = "animation";
  static std::shared_ptr<AnimatorController> Read(Content& content, const std::string& path);
  // It has no states, so nobody waits for it.
  static std::shared_ptr<AnimatorController> Fallback();
};

}  // namespace platform
