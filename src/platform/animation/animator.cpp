#include "platform/animation/animator.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <ranges>

#include "platform/scene/components.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"
#include "runtime/loop.h"

namespace platform {
namespace {

// Calls the operation on every component of the object that has it, because several may wait for the same animation.
// Returns whether there was such a component.
bool callEverywhere(const SceneObject& object, const std::string& operation, const Value& argument) {
  const std::string text = JSON::ToJSON(argument);
  bool called = false;
  for (Component* component : object.FindAll<Component>()) {
    const components::Kind* kind = components::Of(*component);
    if (!kind) continue;
    CatchAndLog(
        [&] {
          JsonReader reader(text);
          called |= kind->info->Call(reader, operation, dynamic_cast<void*>(component));
        },
        component);
  }
  return called;
}

Steps<Wait> callAtEndOfFrame(Ref<SceneObject> object, std::string operation, Value argument) {
  co_yield EndOfFrame{};
  if (object) callEverywhere(*object, operation, argument);
}

}  // namespace

void EnsureCall(SceneObject& object, std::string operation, Value argument) {
  Animator* animator = object.Find<Animator>();
  if (animator && animator->ActiveAndEnabled()) {
    animator->awaited.push_back({std::move(operation), std::move(argument)});
    animator->wake();
  } else {
    Loop::Main().Start(nullptr, callAtEndOfFrame(&object, std::move(operation), std::move(argument)));
  }
}

void Animator::SetController(AnimatorControllerPtr machine) {
  if (machine == controller) return;
  const std::vector<int> oldHashes = std::exchange(hashes, {});
  const std::vector<double> oldValues = std::exchange(values, {});
  controller = std::move(machine);
  for (const AnimatorParameter& parameter : Parameters()) {
    hashes.push_back(parameter.hash);
    values.push_back(parameter.start);
  }
  for (std::size_t i = 0; i < oldHashes.size(); ++i) valueOf(oldHashes[i]) = oldValues[i];
  state = nullptr;
  moving.clear();
  if (ActiveAndEnabled()) begin();
}

// Parameters.

const std::vector<AnimatorParameter>& Animator::Parameters() const {
  static const std::vector<AnimatorParameter> none;
  return controller ? controller->parameters : none;
}

const AnimatorParameter* Animator::FindParameter(int parameter) const {
  const auto found = std::ranges::find(Parameters(), parameter, &AnimatorParameter::hash);
  return found == Parameters().end() ? nullptr : &*found;
}

int Animator::hashOf(const std::string& parameter) const {
  const int hash = ParameterHash(parameter);
  if (!FindParameter(hash)) tellUnknown(hash, parameter);
  return hash;
}

void Animator::tellUnknown(int parameter, const std::string& name) const {
  if (!controller || controller->Missing() || std::ranges::count(controller->unknownParameters, parameter)) return;
  controller->unknownParameters.push_back(parameter);
  LogWarning("The animation \"{}\" has no parameter {}", controller->Path(), name);
}

double& Animator::valueOf(int parameter) {
  const auto found = std::ranges::find(hashes, parameter);
  if (found != hashes.end()) return values[found - hashes.begin()];
  hashes.push_back(parameter);
  return values.emplace_back(0);
}

void Animator::set(int parameter, double value) {
  double& current = valueOf(parameter);
  if (current == value) return;
  current = value;
  if (FindParameter(parameter)) {
    wake();
  } else {
    tellUnknown(parameter, fmt::format("with the number {}", parameter));
  }
}

double Animator::get(int parameter) const {
  const auto found = std::ranges::find(hashes, parameter);
  return found == hashes.end() ? 0 : values[found - hashes.begin()];
}

// States.

const std::string& Animator::State() const {
  static const std::string none;
  return state ? state->name : none;
}

bool Animator::Reached(std::string_view wanted) const {
  return State() == wanted || !comes([&](const Machine::State& next, auto, float) { return next.name == wanted; });
}

void Animator::onAwake() { initialized = true; }

void Animator::onEnable() {
  if (!state) {
    begin();
  } else {
    wake();
  }
}

void Animator::onDisable() {
  frames = nullptr;
  if (!Object().ActiveInHierarchy() && !keepsState) {
    state = nullptr;
    moving.clear();
    std::ranges::fill(values, 0);
    std::ranges::transform(Parameters(), values.begin(), &AnimatorParameter::start);
  }
  for (Awaited& call : std::exchange(awaited, {}))
    EnsureCall(Object(), std::move(call.operation), std::move(call.argument));
}

// Enters the first state. This frame shows the beginning of its clip, which only advances from the next frame on.
void Animator::begin() {
  const AnimatorControllerPtr playing = controller;
  if (!playing || playing->states.empty()) return;
  enter(playing->states[0]);
  begunIn = Clock::Main().FrameCount();
  wake();
}

void Animator::wake() {
  changed = true;
  if (!frames && ActiveAndEnabled()) frames = Loop::Main().OnAnimation.Listen([this] { step(); });
}

void Animator::step() {
  // A destroyed animator gets this call until the end of the frame. It must not move anything then, because the objects
  // that it moves may be destroyed, too.
  if (Destroyed()) return;
  // Keeps the controller alive, because the operations and setters that a clip calls may replace it.
  const AnimatorControllerPtr playing = controller;
  const Clock& clock = Clock::Main();
  bool ended = false;
  if (state) {
    const double passed = playing->unscaledTime ? clock.UnscaledDeltaTime() : clock.DeltaTime();
    ended = play(begunIn == clock.FrameCount() ? 0 : static_cast<float>(passed));
  }
  if (!ActiveAndEnabled()) return;
  if (changed || ended) {
    changed = false;
    goOn(ended);
    releaseForgotten();
  }
  const bool runs = state && state->progressParameter == Machine::none && (state->loop || time < state->length);
  if (!runs && !changed) frames = nullptr;
}

// Advances the clip. Returns whether it has reached its end; a loop does so in each round.
bool Animator::play(float seconds) {
  const Machine::State& current = *state;
  if (current.progressParameter != Machine::none) {
    time = std::clamp(static_cast<float>(values[current.progressParameter]), 0.0f, 1.0f) * current.length;
    show();
    return false;
  }
  if (current.speedParameter != Machine::none) seconds *= static_cast<float>(values[current.speedParameter]);
  time += seconds * std::max(speed, 0.0f) * current.speed;
  const bool ended = time >= current.length;
  if (ended && current.loop) {
    if (!makeCalls(current.length)) return false;
    time = std::fmod(time, current.length);
    nextCall = 0;
  }
  time = std::min(time, current.length);
  show();
  return state == &current && makeCalls(time) && ended;
}

// Enters the state that follows, then the one after it, and so on, until none follows with the current parameters.
// `ended` is whether the current clip is over.
void Animator::goOn(bool ended) {
  for (std::size_t hops = 0; state; ++hops) {
    const Machine::State* next = controller->Next(*state, ended, values);
    if (!next) return;
    if (hops > controller->states.size()) {
      LogError("The animation \"{}\" goes in circles at \"{}\"", controller->Path(), state->name);
      return;
    }
    enter(*next);
    if (state != next || !makeCalls(0)) return;
    ended = state->length <= 0;
  }
}

void Animator::enter(const Machine::State& next) {
  state = &next;
  time = 0;
  nextCall = 0;
  moving.clear();
  for (const MemberTrack& track : next.tracks) tryToMove(track, [&] { moving.emplace_back(track, Object()); });
  show();
  for (const auto& behaviour : next.behaviours) CatchAndLog([&] { behaviour->OnStateEnter(*this); }, this);
}

void Animator::show() {
  const Machine::State* const current = state;
  std::vector<MovingMember> members = std::exchange(moving, {});
  for (MovingMember& member : members) tryToMove(member.Track(), [&] { member.Show(time); });
  if (state == current) moving = std::move(members);
}

// Calls `move`. If it throws, the error is logged, but only once for each track.
template <class Move>
void Animator::tryToMove(const MemberTrack& track, Move&& move) {
  const Machine& playing = *controller;
  try {
    move();
  } catch (const std::exception& error) {
    if (!std::exchange(track.told, true))
      LogError("The animation \"{}\" can't move \"{}\": {}", playing.Path(), track.path, error.what());
  }
}

// Calls the operations that the clip has to call up to this time. Returns false if one of them changed the state or
// disabled the animator.
bool Animator::makeCalls(float until) {
  const Machine::State* const current = state;
  while (nextCall < current->calls.size() && current->calls[nextCall].time <= until) {
    const Machine::Call& call = current->calls[nextCall++];
    std::erase_if(awaited, [&](const Awaited& wanted) { return wanted.IsMadeBy(call); });
    if (!callEverywhere(Object(), call.operation, call.argument) && !std::exchange(call.told, true))
      LogError("The animation of {} calls {}, which nobody there has", Name(), call.operation);
    if (state != current || !ActiveAndEnabled()) return false;
  }
  return true;
}

// Calls the operations that were passed to EnsureCall() and that no animation clip is going to call.
void Animator::releaseForgotten() {
  std::vector<Awaited> forgotten;
  for (Awaited& each : std::exchange(awaited, {})) {
    const bool coming = comes([&](const Machine::State& next, std::size_t firstCall, float until) {
      return std::ranges::any_of(next.calls | std::views::drop(firstCall),
                                 [&](const auto& call) { return call.time <= until && each.IsMadeBy(call); });
    });
    (coming ? awaited : forgotten).push_back(std::move(each));
  }
  for (const Awaited& each : forgotten) callEverywhere(Object(), each.operation, each.argument);
}

// Returns whether `wanted` is true for the current state, or for one of the states that will follow if no parameter
// changes.
//
// `wanted` is called with a state, the index of the next operation that the state's clip will call, and the time up to
// which the clip will play.
bool Animator::comes(
    const std::function<bool(const Machine::State&, std::size_t firstCall, float until)>& wanted) const {
  if (!state || !ActiveAndEnabled()) return false;
  std::vector<double> later = values;
  std::vector<const Machine::State*> seen;
  const Machine::State* at = state;
  std::size_t firstCall = nextCall;
  while (std::ranges::count(seen, at) < 2) {
    seen.push_back(at);
    const Machine::State* next = controller->Next(*at, false, later);
    if (wanted(*at, firstCall, next ? 0 : at->length)) return true;
    if (!next && at->progressParameter != Machine::none) return false;
    if (!next && at->loop && wanted(*at, 0, at->length)) return true;
    if (!next) next = controller->Next(*at, true, later);
    if (!next) return false;
    at = next;
    firstCall = 0;
  }
  return false;
}

DESCRIBE_RECORD(Animator, void, PROPERTY(Controller, SetController, "controller"), MEMBER(speed, "speed"),
                MEMBER(keepsState, "keepsState"))

}  // namespace platform
