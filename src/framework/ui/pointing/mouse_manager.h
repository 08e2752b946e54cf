#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "client/ui/input/press.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

// Events that the mouse causes on the objects that it points at. For events of both the mouse and fingers, see
// client/ui/input/click_dispatcher.h.

namespace framework::ui {

// The base of the events for mouse buttons, which bubble to the top of the tree. A release is sent by the object that
// was pressed, even if the mouse has left it since.
struct MouseButtonEvent : BubbleEvent {
  Ref<SceneObject> OriginalSource;
  MouseButton Button = MouseButton::Left;

  DESCRIBED(MouseButtonEvent);
};
struct MouseDownEvent final : MouseButtonEvent {
  DESCRIBED(MouseDownEvent);
};
// Clicks are releases, too, so listeners for this event also get them.
struct MouseUpEvent : MouseButtonEvent {
  DESCRIBED(MouseUpEvent);
};
struct MouseClickEvent : MouseUpEvent {
  DESCRIBED(MouseClickEvent);
};
struct DoubleClickEvent final : MouseClickEvent {
  DESCRIBED(DoubleClickEvent);
};

// Each object sends its own event when the mouse enters it, leaves it, or moves between objects inside it. An object
// includes everything below it in the hierarchy.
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

// The service that sends the events of the mouse, and chooses its cursor.
class MouseManager final : public Component {
 public:
  // In seconds: how long a button may be held for a click, and how much time may pass between the two releases of a
  // double click.
  static constexpr double TapDuration = 0.3;
  static constexpr double DoubleClickDuration = 0.3;

  // Throws if there is no MouseManager.
  static MouseManager& Instance();

  static bool IsMouseOnScreen();
  // These return nullopt or nullptr while the mouse points at nothing or isn't in use, or the window has no focus.
  static std::optional<InputHit> FirstHit();
  static SceneObject* MouseTarget();

  // Adds a cursor, by its name in the CursorManager. The cursor that was pushed last is shown; if there is none, the
  // system's arrow.
  void PushCursor(const std::string& name);
  // Removes the cursor of this name that was pushed last.
  void PopCursor(const std::string& name);

  RECORD(MouseManager);

 private:
  struct LastUp {
    Ref<SceneObject> target;
    std::optional<double> time;  // nullopt after a double click
  };

  void onStart() override;
  void onUpdate() override;
  void released(const Press& press);
  void showCursor() const;

  std::array<LastUp, 3> lastUps;
  // The object that the mouse points at, then its parent, the parent's parent, and so on.
  std::vector<Ref<SceneObject>> within;
  std::vector<std::string> cursors;
  std::vector<Subscription> listening;
};

}  // namespace framework::ui
