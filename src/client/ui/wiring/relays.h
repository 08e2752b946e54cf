#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "client/ui/ui.h"
#include "foundation/util/ordered_map.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/event_handlers.h"

// Small components with which a scene file connects one component's event to another's operation, without code.

namespace client::ui {

class LifecycleEvents final : public Component {
 public:
  SceneEvent<> OnAwakeEvent, OnEnableEvent, OnStartEvent, OnDisableEvent, OnDestroyEvent;

  RECORD(LifecycleEvents);

 private:
  void onAwake() override { OnAwakeEvent.Raise(); }
  void onEnable() override { OnEnableEvent.Raise(); }
  void onStart() override { OnStartEvent.Raise(); }
  void onDisable() override { OnDisableEvent.Raise(); }
  void onDestroy() override { OnDestroyEvent.Raise(); }
};

// Input_BoolValue() raises one event for true and another for false. It also raises Output_InverseValue with the
// opposite value.
class BoolEvents final : public Component {
 public:
  SceneEvent<> Output_OnInputTrue, Output_OnInputFalse;
  SceneEvent<bool> Output_InverseValue;

  void Input_BoolValue(bool value);

  RECORD(BoolEvents);
};

// Raises events when the pointer presses, releases, drags, enters or leaves its object, which must be on a canvas or
// have a collider.
class EventsForMouseOnCollider final : public Component,
                                       public PressHandler,
                                       public ReleaseHandler,
                                       public DragHandler,
                                       public EnterHandler,
                                       public ExitHandler {
 public:
  SceneEvent<> onMouseDown, onMouseUp, onMouseDrag, onMouseEnter, onMouseExit;

  void PointerPressed(PointerData&) override { onMouseDown.Raise(); }
  void PointerReleased(PointerData&) override { onMouseUp.Raise(); }
  void Dragged(PointerData&) override { onMouseDrag.Raise(); }
  void PointerEntered(PointerData&) override { onMouseEnter.Raise(); }
  void PointerExited(PointerData&) override { onMouseExit.Raise(); }

  RECORD(EventsForMouseOnCollider);
};

// Events that animation clips can raise by name.
class TriggeredEvents final : public Component {
 public:
  OrderedMap<std::string, SceneEvent<>> triggeredEvents;

  void FireEvents(std::string name);

  RECORD(TriggeredEvents);
};

// Raises a single event at the end of the frame, however often it was called.
class EventAtEndOfFrameCircuit final : public Component {
 public:
  SceneEvent<> Output_OnEndOfFrame;

  void Input_BeginEndOfFrameWait();

  RECORD(EventAtEndOfFrameCircuit);

 private:
  Steps<Wait> raiseAtEnd();

  RoutineHandle waiting;
};

// Thins out the values of an axis, which come in each frame while it is held: one passes, and then none for `cooldown`
// seconds.
class InputCooldownPassThrough final : public Component {
 public:
  float cooldown = 0.5f;
  // Values nearer to 0 never pass.
  float minInputThreshold = 0;
  // If this is true, the cooldown only applies while the axis is held in the same direction. A new press passes at
  // once, and so does a change to the opposite direction.
  bool eachPressPasses = false;
  SceneEvent<float> inputAction;

  void PassThrough(float value);

  RECORD(InputCooldownPassThrough);

 private:
  std::optional<double> lastTime;  // when `inputAction` was last raised
  float lastValue = 0;
  std::int64_t lastFrame = -1;  // the frame of the last call of PassThrough()
};

}  // namespace client::ui
