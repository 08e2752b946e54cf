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

// Plays a state machine on its object and what is below it: see AnimatorController. Parameters are set by whoever wants
// something to be seen; between the updates of a frame and its late updates the animator goes on to the states that
// they lead to, and moves what their clips move. While no clip runs and no parameter changes, it costs nothing.
//
// It stays in its state while the component is disabled. When its object was inactive, it begins anew, with the
// parameters' first values and what was set meanwhile, unless `keepsState` is set.
//
// Parameters go by their name or, quicker, by its ParameterHash(). One that the state machine doesn't know is told once
// in the log and moves nothing, but keeps its value: who sets one and waits until it reads so isn't left waiting.
class Animator final : public Component, public IAnimator {
 public:
  float speed = 1;
  bool keepsState = false;

  const AnimatorControllerPtr& Controller() const { return controller; }
  // Parameters that both know keep their values.
  void SetController(AnimatorControllerPtr machine);

  // Whether its object was ever active, so that it has a state.
  bool Initialized() const { return initialized; }

  void SetBool(int parameter, bool value) { set(parameter, value); }
  void SetInt(int parameter, int value) { set(parameter, value); }
  void SetFloat(int parameter, float value) { set(parameter, value); }
  // A trigger stays set until it has led to another state.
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

  // Those that the state machine knows.
  const std::vector<AnimatorParameter>& Parameters() const;
  // None when it doesn't know it.
  const AnimatorParameter* FindParameter(int parameter) const;

  // The name of the state it is in; empty without a state machine.
  const std::string& State() const;
  // For whoever waits until it is in a state: also true when nothing leads there from here, so that nobody waits for
  // what was never made.
  bool Reached(std::string_view state) const;

  RECORD(Animator);

 private:
  friend void EnsureCall(SceneObject& object, std::string operation, Value argument);
  using Machine = AnimatorController;
  struct Awaited {
    std::string operation;
    Value argument;  // none: any will do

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
  // Those of the controller come first, in its order.
  std::vector<int> hashes;
  std::vector<double> values;

  const Machine::State* state = nullptr;
  float time = 0;
  std::size_t nextCall = 0;
  std::vector<MovingMember> moving;
  std::int64_t begunIn = 0;  // the frame in which it entered the first state

  std::vector<Awaited> awaited;
  bool initialized = false;
  // Something other than the time may lead to another state.
  bool changed = false;
  // Held while there is something to do.
  Subscription frames;
};

// Sees to it that an animation of the object calls an operation of its components: whoever begins to wait for such a
// call says so here, once the parameters are set that lead to it.
//
//   animator->SetTrigger("Intro");
//   EnsureCall(Object(), "RaiseSignal", "Unblock");
//
// As long as a clip is going to make the call, nothing else happens. Where none is, because no animation was ever made,
// or it doesn't run, or another took its place, the operation is called all the same: a missing animation never stops
// the game. That happens with the animations of this frame; only who asks in a late update gets it with those of the
// next.
void EnsureCall(SceneObject& object, std::string operation, Value argument = {});

}  // namespace platform
