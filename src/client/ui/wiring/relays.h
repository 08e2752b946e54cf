#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "client/ui/ui.h"
#include "foundation/util/ordered_map.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/event_handlers.h"

// Small parts with which a scene file leads one component's event to another's operation, without code.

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

// Takes a boolean apart.
class BoolEvents final : public Component {
 public:
  SceneEvent<> Output_OnInputTrue, Output_OnInputFalse;
  SceneEvent<bool> Output_InverseValue;

  void Input_BoolValue(bool value);

  RECORD(BoolEvents);
};

// What the pointer does to its object, on a canvas or with a collider.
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

// Events by name, for clips to fire.
class TriggeredEvents final : public Component {
 public:
  OrderedMap<std::string, SceneEvent<>> triggeredEvents;

  void FireEvents(std::string name);

  RECORD(TriggeredEvents);
};

// Makes one event at the end of the frame of any number of calls.
class EventAtEndOfFrameCircuit final : public Component {
 public:
  SceneEvent<> Output_OnEndOfFrame;

  void Input_BeginEndOfFrameWait();

  RECORD(EventAtEndOfFrameCircuit);

 private:
  Steps<Wait> raiseAtEnd();

  RoutineHandle waiting;
};

// Thins out the values of an axis, which come each frame while it is held: one passes, and then none for a while.
class InputCooldownPassThrough final : public Component {
 public:
  float cooldown = 0.5f;
  // Smaller values never pass.
  float minInputThreshold = 0;
  // Only what is held has to wait: each new press passes, and so does a turn to the other side.
  bool eachPressPasses = false;
  SceneEvent<float> inputAction;

  void PassThrough(float value);

  RECORD(InputCooldownPassThrough);

 private:
  std::optional<double> lastTime;  // of a value that has passed
  float lastValue = 0;
  std::int64_t lastFrame = -1;  // with a value
};

}  // namespace client::ui
