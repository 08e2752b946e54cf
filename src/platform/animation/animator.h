#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/commands/animator.h"
#include "platform/animation/animator_controller.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace platform {

// Plays an AnimatorController, which is a state machine, on its object and the objects below it. Each state has a clip
// that animates members of objects and components. Other code sets the parameters, which decide when the animator
// enters another state. It does so, and plays the clips, between the updates and the late updates of a frame. While no
// clip runs and no parameter changes, it costs nothing.
//
// An animator that was disabled continues in the same state. But if its object became inactive instead, the animator
// begins again with the first state. The parameters are reset to their first values, except for those that were set
// while the object was inactive. `keepsState` prevents all of this.
//
// Parameters are identified by their names or, faster, by their ParameterHash(). A parameter that the state machine
// doesn't have is logged once, and has no effect on the animation. It still keeps the value that was set, so that code
// which waits for this value doesn't wait forever.
class Animator final : public Component, public IAnimator {
 public:
  float speed = 1;
  bool keepsState = false;

  const AnimatorControllerPtr& Controller() const { return controller; }
  // Parameters that the old and the new state machine have in common keep their values.
  void SetController(AnimatorControllerPtr machine);

  // Returns whether the object was ever active. Before that, the animator has no state.
  bool Initialized() const { return initialized; }

  void SetBool(int parameter, bool value) { set(parameter, value); }
  void SetInt(int parameter, int value) { set(parameter, value); }
  void SetFloat(int parameter, float value) { set(parameter, value); }
  // A trigger stays set until it has led to a new state or is reset.
  void SetTrigger(int parameter) { set(parameter, 1); }
  void ResetTrigger(int parameter) { set(parameter, 0); }
  bool GetBool(int parameter) const { return get(parameter) != 0; }
  int GetInt(int parameter) const { return static_cast<int>(get(parameter)); }
  float GetFloat(int parameter) const { return static_cast<float>(get(parameter)); }

  void SetBool(const std::string& parameter, bool value) override { set(hashOf(parameter), value); }
  void SetInt(const std::string& parameter, int value) { set(hashOf(parameter), value); }
  void SetFloat(const std::string& parameter, float value) { set(hashOf(parameter), value); }
  void SetTrigger(const std::string& parameter) { set(hashOf(parameter), 1); }
  void ResetTrigger(const std::string& parameter) { set(hashOf(parameter), 0); }
  bool GetBool(const std::string& parameter) const { return GetBool(hashOf(parameter)); }
  int GetInt(const std::string& parameter) const { return GetInt(hashOf(parameter)); }
  float GetFloat(const std::string& parameter) const { return GetFloat(hashOf(parameter)); }

  // Returns the parameters of the state machine.
  const std::vector<AnimatorParameter>& Parameters() const;
  // Returns nullptr if the state machine doesn't have this parameter.
  const AnimatorParameter* FindParameter(int parameter) const;

  // Returns the name of the current state. Returns an empty text if there is none, for example because there is no
  // state machine.
  const std::string& State() const;
  // Returns whether the animator is in this state. Also returns true if it won't get there with the current parameters,
  // so that nobody waits forever, for example for a state that doesn't exist.
  bool Reached(std::string_view state) const;

  RECORD(Animator);

 private:
  friend void EnsureCall(SceneObject& object, std::string operation, Value argument);
  using Machine = AnimatorController;
  struct Awaited {
    std::string operation;
    Value argument;  // null: any argument matches

    bool IsMadeBy(const Machine::Call& call) const {
      return call.operation == operation && (argument.IsNull() || call.argument == argument);
    }
  };

  void onAwake() override;
  void onEnable() override;
  void onDisable() override;

  int hashOf(const std::string& parameter) const;
  void tellUnknown(int parameter, const std::string& name) const;
  double& valueOf(int parameter);
  void set(int parameter, double value);
  double get(int parameter) const;

  void begin();
  void wake();
  void step();
  bool play(float seconds);
  void goOn(bool ended);
  void enter(const Machine::State& next);
  void show();
  template <class Move>
  void tryToMove(const MemberTrack& track, Move&& move);
  bool makeCalls(float until);
  void releaseForgotten();
  bool comes(const std::function<bool(const Machine::State&, std::size_t firstCall, float until)>& wanted) const;

  AnimatorControllerPtr controller;
  // The hashes and values of all parameters. Those of the controller come first, in its order, then unknown ones.
  std::vector<int> hashes;
  std::vector<double> values;

  const Machine::State* state = nullptr;
  float time = 0;
  std::size_t nextCall = 0;
  std::vector<MovingMember> moving;
  std::int64_t begunIn = 0;  // the frame in which the animator entered the first state

  std::vector<Awaited> awaited;
  bool initialized = false;
  // Whether the next step() looks for another state even if the clip hasn't ended, for example because a parameter has
  // changed.
  bool changed = false;
  // Calls step() in each frame. Empty while there is nothing to do.
  Subscription frames;
};

// Makes sure that an operation of the object's components is called, which is normally done by an animation. Code that
// waits for such a call has to use this right after it has set the parameters that start the animation.
//
//   animator->SetTrigger("Intro");
//   EnsureCall(Object(), "RaiseSignal", "Unblock");
//
// If a clip is going to make the call, this function does nothing more. Otherwise the operation is called anyway, so a
// missing animation never stops the game. This happens if the animation doesn't exist, doesn't run, or was replaced by
// another one. The operation is then called in the same frame, or in the next one if EnsureCall() is used in a late
// update and the object has an active Animator.
void EnsureCall(SceneObject& object, std::string operation, Value argument = {});

}  // namespace platform
