#pragma once

#include <string>
#include <vector>

#include "platform/ui/event_handlers.h"
#include "platform/ui/live.h"

namespace platform {

class Selectable;

VORN_ENUM(NavigationMode, None, Horizontal, Vertical, Automatic, Explicit);

// Where keys and gamepads lead from a control. Automatic: to the nearest one that lies that way.
struct Navigation {
  NavigationMode mode = NavigationMode::Automatic;
  Ref<Selectable> left, up, right, down;  // for Explicit

  RECORD(Navigation);
};

// How a control shows that it can be used. The first that applies counts.
VORN_ENUM(ControlState, Disabled, Pressed, Selected, Highlighted, Normal);

// A control that the person can use: what all buttons, toggles, sliders and text fields have in common.
//
// A subclass that overrides onDisable() calls this one.
class Selectable : public Component,
                   public EnterHandler,
                   public ExitHandler,
                   public PressHandler,
                   public ReleaseHandler,
                   public SelectHandler,
                   public DeselectHandler,
                   public MoveHandler {
 public:
  // All that are live now, in the order of their creation.
  static std::vector<Selectable*> All();

  Navigation navigation;

  // Its own switch; and whether it can be used, which the groups above it have a say in.
  bool Interactable() const { return interactable; }
  void SetInteractable(bool on);
  bool IsInteractable() const;

  ControlState State() const;

  // The control that a direction leads to, or none.
  Selectable* Neighbour(MoveDirection direction) const;
  // The nearest control that can be navigated to and lies in this direction in the world.
  Selectable* Search(vec3 direction) const;

  void PointerEntered(PointerData&) override { hovered = true; }
  void PointerExited(PointerData&) override { hovered = false; }
  void PointerPressed(PointerData& pointer) override;
  void PointerReleased(PointerData& pointer) override;
  void Selected(EventData&) override {}
  void Deselected(EventData&) override {}
  // Selects the neighbour.
  void Moved(MoveData& move) override;

  RECORD(Selectable);

 protected:
  void onDisable() override;
  // Looks pressed for a moment, for a press that came from a key.
  void showPress();

 private:
  Steps<Wait> pressForMoment();

  const Listed<Selectable> listed{*this};
  bool interactable = true;
  bool hovered = false;
  bool pressed = false;
};

}  // namespace platform
