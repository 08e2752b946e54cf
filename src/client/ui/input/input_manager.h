#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "client/ui/input/press.h"
#include "runtime/component.h"

namespace client::ui {

// A component on the InputManager's object may implement this interface. The InputManager then asks this component,
// and not the mouse, how often a button was pressed or released.
class IMousePressProvider {
 public:
  virtual ~IMousePressProvider() = default;
  // Returns how many times the button was pressed or released since the last frame. For example, a quick click counts
  // as 2. `down` is whether the button counted as pressed in the last frame. If `down` is true and the result is 1, the
  // button has been released.
  virtual int GetMouseActions(MouseButton button, bool down) = 0;
};

// Makes the left button count as the right one while a Control key is held on a Mac, whose mouse may have a single
// button.
class MacControlClick final : public Component, public IMousePressProvider {
 public:
  int GetMouseActions(MouseButton button, bool down) override;

  RECORD(MacControlClick);
};

// What a person is looking at. Things that open by themselves, such as tooltips and enlarged cards, appear beside it.
struct Attention {
  enum class Means { None, Mouse, Finger, Selection };

  // The kind of input in use. Selection means keys and gamepads.
  Means By = Means::None;
  // The object that the person is looking at, then all objects above it in the hierarchy. The first object depends on
  // the kind of input:
  // - Mouse: the topmost object under the cursor. An object that has appeared there while the mouse was resting doesn't
  //   count until the mouse moves.
  // - A single finger: the object that the finger went down on.
  // - Keys and gamepads: the selected control.
  //
  // An IMousethroughArea shows the picture of another camera. If the person looks at an object in this picture, the
  // list also contains the object with the IMousethroughArea, and all objects above that.
  std::vector<Ref<SceneObject>> Objects;
  // Whether the person only looks at the objects, without pressing them. This is false while a mouse button is down,
  // and when "Submit" is pressed. A finger can only point by touching, so for a finger, it is true while the finger is
  // near the place where it touched the screen.
  bool Rests = false;

  bool RestsOn(const SceneObject& object) const;
  // Returns the first component of this type on `Objects`. Returns nullptr if there is none, or if `Rests` is false.
  template <class T>
  T* RestsOn() const {
    if (!Rests) return nullptr;
    for (const Ref<SceneObject>& object : Objects)
      if (T* found = object ? object->template Find<T>() : nullptr) return found;
    return nullptr;
  }
};

// The service that turns the mouse and the fingers into presses, and sends events when these start and end. It reads
// the input only once a frame, so that all callers get the same results. This happens in Loop::OnInput, or earlier if a
// function of this class is called before that.
class InputManager final : public Component {
 public:
  // Makes fingers act as the mouse. They then cause no presses of their own.
  bool simulateMouseWithTouches = false;
  bool disableCursor = false;
  // A touch makes Cursor() return nullopt, but only once the mouse hasn't been used for this many seconds. If this is
  // negative, touches don't affect Cursor().
  float mouseTimeout = 0;

  static InputManager& Find();

  // Returns the presses that are down, the oldest first.
  const std::vector<PressPtr>& Presses();
  bool AnyPressStarted();
  bool AnyPressEnded();
  // Returns where the mouse points. Returns nullopt before it was used, while a finger, keys or a gamepad have taken
  // over, and while the window has no focus.
  const std::optional<InputSample>& Cursor();
  bool IsMouseOver(const SceneObject& object) { return Cursor() && Cursor()->Contains(object); }
  const Attention& CurrentAttention();

  RECORD(InputManager);

 private:
  using Contact = std::shared_ptr<Press>;
  struct PressAction {
    bool down;
    PressPtr press;
  };

  void onEnable() override;
  void onDisable() override { listening.clear(); }
  void sample();
  void sampleButton(const InputState& input, MouseButton button);
  int changesOf(MouseButton button, bool down) const;
  void sampleTouches(const InputState& input);
  Contact start(Press press, vec2 position);
  void end(const Contact& press);
  bool hasCursor() const;
  Attention findAttention() const;

  std::vector<Contact> contacts;
  std::vector<PressPtr> presses;
  std::vector<PressAction> actions;
  std::optional<InputSample> cursor;
  Attention attention;
  std::optional<double> lastMouseTime, lastTouchTime;
  std::int64_t sampledIn = -1, cursorFoundIn = -1, attentionFoundIn = -1;
  bool hasFocus = true;
  std::vector<Subscription> listening;
};

}  // namespace client::ui
