#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "client/ui/views/managed_data.h"
#include "foundation/commands/finder.h"
#include "framework/ui/ui.h"
#include "platform/animation/animator.h"
#include "platform/ui/selectable.h"

// Dialogs that stand in a scene for good, are found there by their class, and lead to one another:
//
//   DialogRenderer::Top()->Goto<LoginForm>().ThenContinueTo<FriendList>();
//
// What a flow asks once and then forgets is a prompt.

namespace framework::ui {

// Marks the class of a dialog that going back passes over.
class IInterstitial {
 public:
  virtual ~IInterstitial() = default;
};

// On a canvas group that covers the screen. A scene in which dialogs lead to one another has one.
class ClickShield final : public Component {
 public:
  // No pointer gets through while any of the answers is held.
  [[nodiscard]] Subscription DisableClicks();

  RECORD(ClickShield);

 private:
  void hold(int change);

  int holds = 0;
};

// How a dialog stands, for observers below it.
class DialogRendererViewModel final : public ManagedDataComponent {
 public:
  // From the second frame of Show() until it has finished hiding.
  bool IsShowing() const { return isShowing; }
  // The user has folded it up.
  bool IsCollapsed() const { return isCollapsed; }
  void SetShowing(bool value) { set(isShowing, value); }
  void SetCollapsed(bool value) { set(isCollapsed, value); }

 private:
  void set(bool& field, bool value) {
    if (std::exchange(field, value) != value) MarkDirty();
  }

  bool isShowing = false, isCollapsed = false;
};

class DialogRenderer : public Component {
 public:
  // The front-most one that shows. While one gives way to another it is still the first; none before any has shown.
  static DialogRenderer* Top();
  // Itself, or the one behind it that going back doesn't pass over; there may be none.
  DialogRenderer* Lasting();

  // On a child, which is switched off while the dialog is hidden. It has the parameter "Visible" and a state "Hidden".
  // A dialog without one has no looks of its own.
  Ref<Animator> animator;
  // Going back passes over this one, whatever its class.
  bool isInterstitial = false;
  // Whether the back key does anything.
  bool canBack = true;

  bool Visible() const { return model && model->IsShowing(); }
  template <class T>
  static bool IsOpen() {
    return Finder::FindOrThrow<T>().Visible();
  }
  // A ManagedDataProvider beside the dialog hands it on.
  DialogRendererViewModel& GetViewModel();
  void ToggleCollapsed() { GetViewModel().SetCollapsed(!GetViewModel().IsCollapsed()); }

  // In front of its siblings.
  virtual Steps<Wait> Show();
  // The same, in front of all that the scene's DialogRendererStack has, if there is one.
  Steps<Wait> ShowOnStack();
  virtual void Hide();
  Steps<Wait> HideAndWait();
  Steps<Wait> WaitUntilHidden();

  // These return at once. This dialog hides, and then the other one shows; no input gets through meanwhile.

  // Going back from there leads here; with `skipOnReturn`, to where going back from here would.
  void Goto(DialogRenderer& dialog, bool skipOnReturn = false);
  template <class T>
  T& Goto(bool skipOnReturn = false) {
    T& dialog = Finder::FindOrThrow<T>();
    Goto(dialog, skipOnReturn);
    return dialog;
  }
  // To the dialog that led here. Without one it hides, and the scene's default dialog shows unless another does.
  virtual void GoBack();
  // Does what the dialog's own button for going back does.
  void ReactToBackKey() {
    if (canBack) reactToBackKey();
  }

  // Where ContinueOrHide() leads the next time, and what is done once that shows.
  DialogRenderer* ContinueTo() const { return continueTo.Get(); }
  DialogRenderer& ThenContinueTo(DialogRenderer& dialog, std::function<void()> then = {});
  template <class T>
  T& ThenContinueTo(std::function<void()> then = {}) {
    T& dialog = Finder::FindOrThrow<T>();
    ThenContinueTo(dialog, std::move(then));
    return dialog;
  }
  void ContinueOrHide(bool setReturnTo);

  // In front of this one, which stays.
  template <class T>
  T& Push() {
    T& dialog = Finder::FindOrThrow<T>();
    dialog.Start(dialog.ShowOnStack());
    return dialog;
  }

  RECORD(DialogRenderer);

 protected:
  // The end of Show().
  virtual Steps<Wait> show() { co_return; }
  virtual void reactToBackKey() { GoBack(); }
  // More for the observers.
  virtual void addDataToModel(DataComposition& /*data*/) {}

 private:
  void leaveFor(DialogRenderer& dialog, std::function<void()> then = {});
  Steps<Wait> giveWayTo(Ref<DialogRenderer> dialog, std::function<void()> then);

  Ref<DialogRenderer> returnTo, continueTo;
  // What keys had selected here when it led to another dialog: whoever comes back finds it selected again.
  Ref<Selectable> ledAway;
  // How often it was to show or to hide: only the last time counts.
  int wishes = 0;
  std::function<void()> postContinue;
  std::shared_ptr<DialogRendererViewModel> model;
};

// The one of its scene to which going back leads when nothing else does.
class DefaultDialogRenderer : public DialogRenderer {};

}  // namespace framework::ui
