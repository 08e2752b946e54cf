/*
 * Turns a call on a component into events of the same component, raised at once, after a wait, or
 * not at all. Only the end-of-frame relay and the cooldown filter carry state from one call to the
 * next. The descriptions at the end name the events, settings and operations.
 */
#include "client/ui/wiring/relays.h"

#include <cmath>
#include <utility>

#include "platform/scene/scene_json.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::ui {

void BoolEvents::Input_BoolValue(bool value) {
  (value ? Output_OnInputTrue : Output_OnInputFalse).Raise();
  Output_InverseValue.Raise(!value);
}

void TriggeredEvents::FireEvents(std::string name) {
  if (const auto* event = triggeredEvents.Find(name))
    event->Raise();
  else
    LogWarning("No events found for trigger name: {}", name);
}

void EventAtEndOfFrameCircuit::Input_BeginEndOfFrameWait() {
  // While a wait is pending, further calls start nothing, so three calls before the end of a frame
  // raise one event.
  if (waiting.Ended()) waiting = Start(raiseAtEnd());
}

Steps<Wait> EventAtEndOfFrameCircuit::raiseAtEnd() {
  co_yield EndOfFrame{};
  Output_OnEndOfFrame.Raise();
}

void InputCooldownPassThrough::PassThrough(float value) {
  const double now = Clock::Main().UnscaledTime();
  const std::int64_t frame = Clock::Main().FrameCount();
  // The exchange comes first so that it runs even in calls that are rejected below. Calls in
  // frames 7 and 8 differ by 1 and count as holding; 7 and 9 differ by 2 and count as a new press.
  // The product is negative if the sign differs from that of the last value that passed.
  const bool isPress = frame - std::exchange(lastFrame, frame) > 1 || value * lastValue < 0;
  const bool rested = !lastTime || now > *lastTime + cooldown || (eachPressPasses && isPress);
  if (!rested || std::abs(value) < minInputThreshold) return;
  // Only values that pass get here, so one below the threshold doesn't start the cooldown.
  lastTime = now;
  lastValue = value;
  inputAction.Raise(value);
}

DESCRIBE_RECORD(EventsForMouseOnCollider, void, MEMBER(onMouseDown, "onMouseDown"), MEMBER(onMouseUp, "onMouseUp"),
                MEMBER(onMouseDrag, "onMouseDrag"), MEMBER(onMouseEnter, "onMouseEnter"),
                MEMBER(onMouseExit, "onMouseExit"))
DESCRIBE_RECORD(LifecycleEvents, void, MEMBER(OnAwakeEvent, "onAwake"), MEMBER(OnEnableEvent, "onEnable"),
                MEMBER(OnStartEvent, "onStart"), MEMBER(OnDisableEvent, "onDisable"),
                MEMBER(OnDestroyEvent, "onDestroy"))
DESCRIBE_RECORD(BoolEvents, void, MEMBER(Output_OnInputTrue, "onTrue"), MEMBER(Output_OnInputFalse, "onFalse"),
                MEMBER(Output_InverseValue, "inverse"), OPERATION(Input_BoolValue, "Input_BoolValue"))
DESCRIBE_RECORD(TriggeredEvents, void, MEMBER(triggeredEvents, "triggeredEvents"), OPERATION(FireEvents, "FireEvents"))
DESCRIBE_RECORD(EventAtEndOfFrameCircuit, void, MEMBER(Output_OnEndOfFrame, "onEndOfFrame"),
                OPERATION(Input_BeginEndOfFrameWait, "Input_BeginEndOfFrameWait"))
DESCRIBE_RECORD(InputCooldownPassThrough, void, MEMBER(cooldown, "cooldown"),
                MEMBER(minInputThreshold, "minInputThreshold"), MEMBER(eachPressPasses, "eachPressPasses"),
                MEMBER(inputAction, "inputAction"), OPERATION(PassThrough, "PassThrough"))

}  // namespace client::ui
