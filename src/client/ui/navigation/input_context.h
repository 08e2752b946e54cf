#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <vector>

#include "client/ui/navigation/early_press_guard.h"
#include "client/ui/navigation/input_action.h"
#include "platform/ui/event_system.h"
#include "platform/ui/live.h"
#include "platform/ui/selectable.h"

namespace client::ui {

// Returns the component of this type on the event system's object, or nullptr if either doesn't exist.
template <class T>
T* FindOnEventSystem() {
  const EventSystem* events = EventSystem::Current();
  return events ? events->Object().Find<T>() : nullptr;
}

// Returns the control that keys and gamepads act on, or nullptr.
Selectable* SelectedControl();
// Returns whether a control exists, is active and enabled, and is interactable.
bool IsUsable(const Selectable* control);
// Returns whether the person is typing into a text field.
bool IsTyping();

// Says how much the control on its object should be preferred for the initial selection. Several of them add up.
class InitialSelectionPriority : public Component {
 public:
  int Priority() const { return getPriority(); }

 protected:
  virtual int getPriority() const = 0;
};

// Lets a component on a control's object say that pressing the control by mistake does no harm.
class IHarmlessPress {
 public:
  virtual ~IHarmlessPress() = default;
  // Returns whether pressing the control by mistake would do no harm now. If so, a press counts even if the control has
  // only just appeared. For other controls, such early presses are ignored.
  virtual bool LosesNothing() const = 0;
};

// A group of the controls on and below its object, except those in a SelectionGroup further down. Tab leads from group
// to group. All controls outside of groups form one together.
class SelectionGroup final : public Component {
 public:
  // If this is true, the group belongs to every input context, except for contexts that suppress global input. So Tab
  // leads to this group from nearly every screen.
  bool inEveryContext = false;

  RECORD(SelectionGroup);

 private:
  const Listed<SelectionGroup> listed{*this};
};

// What keys and gamepads can reach while a certain screen, panel or prompt is in front.
struct InputContext {
  static constexpr int TopLayer = std::numeric_limits<int>::max();

  // Must not change while the context is on the stack of the InputContextManager.
  int Layer = 0;
  bool SuppressGlobalInput = false;
  // Returns the context's controls. It is called whenever they are needed, so they can appear and disappear at any
  // time. Without this function, there are none.
  std::function<std::vector<Selectable*>()> listSelectables;
  // The first usable one of these controls is the initial selection, whatever the priorities of other controls are.
  std::vector<Ref<Selectable>> initialSelectionPriority;
  // Directions such as "left" are meant as this camera sees the controls. Without a camera, the axes of the world are
  // used.
  Ref<Camera> contextCamera;
  InputActions Actions;

  // Returns the controls from `listSelectables`. The arrow keys and a stick search only these.
  std::vector<Selectable*> AvailableSelectables() const;
  // Returns whether a control belongs to this context. Unless SuppressGlobalInput is set, this includes each
  // SelectionGroup with `inEveryContext`.
  bool Contains(const Selectable* control) const;
  // Returns the control that is selected first, or nullptr if keys can't reach any control of this context.
  // - Usually, this is the first usable control in the list `initialSelectionPriority`.
  // - If keys can't reach that control, it is the context's first control that they can reach.
  // - If the list has no usable control, it is the one with the highest value of InitialSelectionPriority.
  Selectable* GetInitialSelection() const;
  // Returns the control to select when the person goes from the SelectionGroup of `current` to the next group, or with
  // `backwards`, to the previous one. This is the control with the highest priority in that group. Returns nullptr if
  // there is only one group.
  Selectable* GetSelectionInNextGroup(const Selectable* current, bool backwards) const;

 private:
  std::vector<Selectable*> allSelectables() const;
};
using InputContextPtr = std::shared_ptr<InputContext>;

// Holds the stack of input contexts, which say what keys and gamepads can reach. It is on the event system's object.
// The newest context of the highest layer is active.
//
// When a new context becomes active, its initial selection is selected, and "Submit" is ignored until a person can have
// seen it. A context that becomes active again has its old selection, and accepts "Submit" at once.
class InputContextManager final : public Component {
 public:
  // Returns an empty context while none is on the stack.
  InputContext& ActiveContext() const { return *stack.back().context; }
  // Keeps a context on the stack while the returned Subscription exists. Throws if it is on the stack already.
  [[nodiscard]] Subscription AddContext(InputContextPtr context);
  // Records the selected control for ReturnToSelection(). Call this before the selection is lost to another context or
  // to the use of a pointer.
  void RememberSelection();
  // Selects the control that RememberSelection() recorded in the active context, or else its initial selection.
  void ReturnToSelection();
  // Selects the initial selection of the active context again, and forgets the control that was recorded there.
  void RefreshSelection();

  // Rejects a press that comes so early that the person can't have seen yet what they are pressing. A new input context
  // starts this automatically. If something appears without a new input context, call Begin() or Follow().
  EarlyPressGuard PressGuard;
  // Returns whether PressGuard accepts a press of "Submit". Must be called for each such press. `control` is what it
  // would press, or nullptr.
  bool TakesPress(const Selectable* control);

  RECORD(InputContextManager);

 private:
  struct Entry {
    InputContextPtr context;
    Ref<SceneObject> lastSelection;
    bool isSeen = false;
  };

  void onUpdate() override;
  void remove(const InputContextPtr& context);
  void showNewest();

  // Sorted by layer, then from old to new. The first entry, a context without controls, always stays.
  std::vector<Entry> stack{{std::make_shared<InputContext>(std::numeric_limits<int>::min()), nullptr, /*isSeen=*/true}};
  InputContextPtr shown;  // the active context, not counting those of BlockInput()

  // The text field that the person last typed into, and when they last typed. If the field is destroyed, the person may
  // not notice it at once, and go on typing: see onUpdate().
  static constexpr double never = -std::numeric_limits<double>::infinity();
  Ref<Selectable> wroteInto;
  double wroteAt = never;
};

// Returns whether a control may be selected. It must belong to the active context. While the person uses a pointer, it
// must also be a text field. Selecting nothing is always allowed.
bool IsSelectionAllowed(const Selectable* control);
// Selects a control if IsSelectionAllowed(), and returns whether it did.
bool SelectIfAllowed(Selectable* control);

// While the returned Subscription exists, keys and gamepads can't select anything, and no input action runs.
[[nodiscard]] Subscription BlockInput();
bool InputIsBlocked();
// Blocks input for a moment. Use this when something appears that won't come back, so that nobody taps it away before
// they have seen it. If "Submit" was pressed while input was blocked, a press right afterwards is also rejected.
Steps<Wait> BlockAccidentalTaps();
// Blocks input until `steps` end, in whatever way they do.
Steps<Wait> WithBlockingInputContext(Wait steps);

}  // namespace client::ui
