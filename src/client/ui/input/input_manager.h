#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "client/ui/input/press.h"
#include "runtime/component.h"

namespace client::ui {

// Beside the InputManager: says what the buttons of the mouse do, in place of the mouse.
class IMousePressProvider {
 public:
  virtual ~IMousePressProvider() = default;
  // How often the button went down or up since the last frame. It was `down` then.
  virtual int GetMouseActions(MouseButton button, bool down) = 0;
};

// On a Mac, whose mouse may have a single button, that is the right one while a Control key is held.
class MacControlClick final : public Component, public IMousePressProvider {
 public:
  int GetMouseActions(MouseButton button, bool down) override;

  RECORD(MacControlClick);
};

// What a person looks at, for whatever opens by itself beside it, such as a tooltip or an enlarged card.
struct Attention {
  enum class Means { None, Mouse, Finger, Selection };

  // A finger, the mouse, or keys and gamepads: whatever is in use.
  Means By = Means::None;
  // What lies topmost under the mouse, what the only finger went down on, or the selected control; then all above that,
  // also out of a window to another scene. Nothing that has come to lie under the mouse since that last moved.
  std::vector<Ref<SceneObject>> Objects;
  // Not while it is pressed by a button of the mouse or a key, or once the finger has moved away.
  bool Rests = false;

  bool RestsOn(const SceneObject& object) const;
  // The nearest such component from there upwards; or none.
  template <class T>
  T* RestsOn() const {
    if (!Rests) return nullptr;
    for (const Ref<SceneObject>& object : Objects)
      if (T* found = object ? object->template Find<T>() : nullptr) return found;
    return nullptr;
  }
};

// The service that makes presses of the mouse and the fingers, and tells when they start and end. It does so at the
// start of a frame, or sooner for whoever asks: all readers of a frame see the same.
class InputManager final : public Component {
 public:
  // Fingers count as the mouse, and as nothing else.
  bool simulateMouseWithTouches = false;
  bool disableCursor = false;
  // How many seconds after its last use the mouse loses its cursor to a finger. Negative: never.
  float mouseTimeout = 0;

  static InputManager& Find();

  // Those that are down, the oldest first.
  const std::vector<PressPtr>& Presses();
  bool AnyPressStarted();
  bool AnyPressEnded();
  // Where the mouse points. None before it was used, while a finger, keys or a gamepad have taken over, and while the
  // window has no focus.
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
