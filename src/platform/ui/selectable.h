#pragma once

#include <string>
#include <vector>

#include "platform/ui/event_handlers.h"
#include "platform/ui/live.h"

namespace platform {

class Selectable;

VORN_ENUM(NavigationMode, None, Horizontal, Vertical, Automatic, Explicit);

// Determines which control is selected next when the user presses an arrow key or a direction on a gamepad. Automatic
// selects the nearest control in that direction.
struct Navigation {
  NavigationMode mode = NavigationMode::Automatic;
  Ref<Selectable> left, up, right, down;  // for Explicit

  RECORD(Navigation);
};

// The states that a control can show. If several apply, the first one in this list is used.
VORN_ENUM(ControlState, Disabled, Pressed, Selected, Highlighted, Normal);

// The base class of all controls, such as buttons, toggles, sliders and text fields.
//
// A subclass that overrides onDisable() must call Selectable::onDisable().
class Selectable : public Component,
                   public EnterHandler,
                   public ExitHandler,
                   public PressHandler,
                   public ReleaseHandler,
                   public SelectHandler,
                   public DeselectHandler,
                   public MoveHandler {
 public:
  // Returns all live controls, in the order of their creation.
  static std::vector<Selectable*> All();

  Navigation navigation;

  // Whether the control itself is switched on. A canvas group can still disable it: see IsInteractable().
  bool Interactable() const { return interactable; }
  void SetInteractable(bool on);
  // Returns whether the control can be used, which also depends on the canvas groups on it and above it.
  bool IsInteractable() const;

  ControlState State() const;

  // Returns the control that a direction leads to, or nullptr.
  Selectable* Neighbour(MoveDirection direction) const;
  // Returns the control that can be navigated to and lies best in this direction in the world, or nullptr. A control
  // that is farther away, but straight ahead, can be the best one.
  Selectable* Search(vec3 direction) const;

  void PointerEntered(PointerData&) override { hovered = true; }
  void PointerExited(PointerData&) override { hovered = false; }
  void PointerPressed(PointerData& pointer) override;
  void PointerReleased(PointerData& pointer) override;
  void Selected(EventData&) override {}
  void Deselected(EventData&) override {}
  // Selects the neighbor in the direction of the move.
  void Moved(MoveData& move) override;

  RECORD(Selectable);

 protected:
  void onDisable() override;
  // Makes the control look pressed for a moment, after a press with a key.
  void showPress();

 private:
  Steps<Wait> pressForMoment();

  const Listed<Selectable> listed{*this};
  bool interactable = true;
  bool hovered = false;
  bool pressed = false;
};

}  // namespace platform
