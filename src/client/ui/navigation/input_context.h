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

// The component of this kind that stands beside the event system; none when either is missing.
template <class T>
T* FindOnEventSystem() {
  const EventSystem* events = EventSystem::Current();
  return events ? events->Object().Find<T>() : nullptr;
}

// The control that keys and gamepads act on, or none.
Selectable* SelectedControl();
// Whether a control is there, switched on, and can be used.
bool IsUsable(const Selectable* control);
// Whether the keys go into a text just now.
bool IsTyping();

// Beside a control: how much it wants to be selected first. Several add up.
class InitialSelectionPriority : public Component {
 public:
  int Priority() const { return getPriority(); }

 protected:
  virtual int getPriority() const = 0;
};

// Beside a control.
class IHarmlessPress {
 public:
  virtual ~IHarmlessPress() = default;
  // Whether a press would lose nothing now. Then it counts at once, whatever has just come.
  virtual bool LosesNothing() const = 0;
};

// Tab leads from group to group. One has the controls below its object, down to the next of its kind; all others form
// one together.
class SelectionGroup final : public Component {
 public:
  // It is also one of the groups of every context that doesn't suppress global input, so that Tab always leads there.
  bool inEveryContext = false;

  RECORD(SelectionGroup);

 private:
  const Listed<SelectionGroup> listed{*this};
};

// What keys and gamepads can reach while a screen, a panel or a prompt has the say.
struct InputContext {
  static constexpr int TopLayer = std::numeric_limits<int>::max();

  // It must not change while the context is stacked.
  int Layer = 0;
  bool SuppressGlobalInput = false;
  // Lists the controls whenever somebody asks, so those that come and go need tell nobody. Without it there are none.
  std::function<std::vector<Selectable*>()> listSelectables;
  // Those that are to be selected first, whatever the priorities of the others are.
  std::vector<Ref<Selectable>> initialSelectionPriority;
  // Directions are those that this camera sees; without one, those of the world.
  Ref<Camera> contextCamera;
  InputActions Actions;

  // Those that directions lead to.
  std::vector<Selectable*> AvailableSelectables() const;
  // Also those of the groups that are in every context.
  bool Contains(const Selectable* control) const;
  // The first usable one of those preferred, else the one with the highest priority; none when none can be used.
  Selectable* GetInitialSelection() const;
  // The one with the highest priority in the group after that of a control, or before it; none where all are of one
  // group.
  Selectable* GetSelectionInNextGroup(const Selectable* current, bool backwards) const;

 private:
  std::vector<Selectable*> allSelectables() const;
};
using InputContextPtr = std::shared_ptr<InputContext>;

// Stacks the input contexts: the newest of the highest layer is the active one. It stands beside the event system.
//
// A new context selects its initial selection, and takes no "Submit" until a person can have seen it. In one that comes
// back, the selection is where the person left it, and takes that at once.
class InputContextManager final : public Component {
 public:
  // An empty one while none is stacked.
  InputContext& ActiveContext() const { return *stack.back().context; }
  // It is stacked for as long as the answer is held. Throws for one that is stacked already.
  [[nodiscard]] Subscription AddContext(InputContextPtr context);
  // For when the selection goes, because another context comes or a pointer has the say.
  void RememberSelection();
  // Selects in the active context what was remembered there, or else its initial selection.
  void ReturnToSelection();
  // Selects the initial selection of the active context again, and forgets the one that was remembered there.
  void RefreshSelection();

  // For what comes in another way than with a context of its own.
  EarlyPressGuard PressGuard;
  // Asked for each "Submit", wherever it goes: whether it is meant for this control, or for none.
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

  // By layer, then by age. The first is the empty one.
  std::vector<Entry> stack{{std::make_shared<InputContext>(std::numeric_limits<int>::min()), nullptr, /*isSeen=*/true}};
  InputContextPtr shown;  // the active one but for blocks

  // Where and when the person last wrote. The field may be gone, and they may go on.
  static constexpr double never = -std::numeric_limits<double>::infinity();
  Ref<Selectable> wroteInto;
  double wroteAt = never;
};

// The one rule for selecting: only a control of the active context, and while the person uses a pointer only a text
// field. Selecting nothing is always allowed.
bool IsSelectionAllowed(const Selectable* control);
// Answers whether it was.
bool SelectIfAllowed(Selectable* control);

// For as long as the answer is held nothing can be selected, and no input action runs.
[[nodiscard]] Subscription BlockInput();
bool InputIsBlocked();
// A moment of such a block, and the press guard after it: for what nobody gets back who taps it away unseen.
Steps<Wait> BlockAccidentalTaps();
// Runs steps under such a block, however they end.
Steps<Wait> WithBlockingInputContext(Wait steps);

}  // namespace client::ui
