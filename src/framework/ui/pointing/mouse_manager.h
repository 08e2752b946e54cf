#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "client/ui/input/press.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

// What the mouse does to the objects that it points at. Fingers do none of this: see client/ui/input/click_dispatcher.h
// for what both do.

namespace framework::ui {

// They climb from the object to the top of the tree. A click and a release belong to the object that was pressed.
struct MouseButtonEvent : BubbleEvent {
  Ref<SceneObject> OriginalSource;
  MouseButton Button = MouseButton::Left;

  DESCRIBED(MouseButtonEvent);
};
struct MouseDownEvent final : MouseButtonEvent {
  DESCRIBED(MouseDownEvent);
};
// Who listens to this one hears the clicks, too.
struct MouseUpEvent : MouseButtonEvent {
  DESCRIBED(MouseUpEvent);
};
struct MouseClickEvent : MouseUpEvent {
  DESCRIBED(MouseClickEvent);
};
struct DoubleClickEvent final : MouseClickEvent {
  DESCRIBED(DoubleClickEvent);
};

// Each object hears for itself that the mouse came over it or something below it, left, or went from one thing below it
// to another.
struct MouseWithinChanged : KVLEvent {
  Ref<SceneObject> OriginalSource;  // what the mouse points at now

  DESCRIBED(MouseWithinChanged);
};
struct MouseEnteredEvent final : MouseWithinChanged {
  DESCRIBED(MouseEnteredEvent);
};
struct MouseExitedEvent final : MouseWithinChanged {
  DESCRIBED(MouseExitedEvent);
};
struct MouseChildChanged final : MouseWithinChanged {
  DESCRIBED(MouseChildChanged);
};

// The service that makes these events, and keeps the mouse's cursor.
class MouseManager final : public Component {
 public:
  // In seconds: the longest click, and the longest time between the ends of two that make a double click.
  static constexpr double TapDuration = 0.3;
  static constexpr double DoubleClickDuration = 0.3;

  // Throws where there is none.
  static MouseManager& Instance();

  static bool IsMouseOnScreen();
  // None while the mouse points at nothing, isn't in use, or the window has no focus.
  static std::optional<InputHit> FirstHit();
  static SceneObject* MouseTarget();

  // A cursor of the CursorManager. The one that was pushed last shows; without any, the system's arrow does.
  void PushCursor(const std::string& name);
  // The last one of that name.
  void PopCursor(const std::string& name);

  RECORD(MouseManager);

 private:
  struct LastUp {
    Ref<SceneObject> target;
    std::optional<double> time;  // none after a double click
  };

  void onStart() override;
  void onUpdate() override;
  void released(const Press& press);
  void showCursor() const;

  std::array<LastUp, 3> lastUps;
  // What the mouse points at, and all above it.
  std::vector<Ref<SceneObject>> within;
  std::vector<std::string> cursors;
  std::vector<Subscription> listening;
};

}  // namespace framework::ui
