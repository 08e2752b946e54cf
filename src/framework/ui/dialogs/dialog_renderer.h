#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "client/ui/views/managed_data.h"
#include "foundation/commands/finder.h"
#include "framework/ui/ui.h"
#include "platform/animation/animator.h"
#include "platform/ui/selectable.h"

// Dialogs that exist as long as their scene, are found by their class, and lead to one another:
//
//   DialogRenderer::Top()->Goto<LoginForm>().ThenContinueTo<FriendList>();
//
// For a question that is asked once and then forgotten, use a prompt instead.

namespace framework::ui {

// Marks the class of a dialog that is skipped when the user goes back.
class IInterstitial {
 public:
  virtual ~IInterstitial() = default;
};

// Blocks clicks while one dialog replaces another. Every scene with such dialogs needs a ClickShield, on a canvas group
// that covers the screen.
class ClickShield final : public Component {
 public:
  // Blocks all pointers while any of the returned Subscriptions exists.
  [[nodiscard]] Subscription DisableClicks();

  RECORD(ClickShield);

 private:
  void hold(int change);

  int holds = 0;
};

// The state of a dialog. Components on the dialog's object or its descendants can observe it.
class DialogRendererViewModel final : public ManagedDataComponent {
 public:
  // Returns true from the second frame of Show() until the dialog has finished hiding.
  bool IsShowing() const { return isShowing; }
  // Returns whether the user has folded up the dialog.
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
  // Returns the front-most visible dialog. While no dialog is visible, for example because one is replacing another,
  // returns the dialog that was visible last. Returns nullptr before any dialog has been shown.
  static DialogRenderer* Top();
  // Returns the dialog that is shown when the user goes back to this one: this dialog or, if it is skipped, an earlier
  // one. May return nullptr.
  DialogRenderer* Lasting();

  // Shows and hides the dialog, with the parameter "Visible" and a state "Hidden". Belongs on a child, which is
  // inactive while the dialog is hidden. Not needed for a dialog that only opens another screen.
  Ref<Animator> animator;
  // If this is true, the dialog is skipped when the user goes back. Dialogs that implement IInterstitial are always
  // skipped.
  bool isInterstitial = false;
  // Whether the back key does anything.
  bool canBack = true;

  bool Visible() const { return model && model->IsShowing(); }
  template <class T>
  static bool IsOpen() {
    return Finder::FindOrThrow<T>().Visible();
  }
  // Returns the state of the dialog. A ManagedDataProvider on the same object passes it on to observers.
  DialogRendererViewModel& GetViewModel();
  void ToggleCollapsed() { GetViewModel().SetCollapsed(!GetViewModel().IsCollapsed()); }

  // Shows the dialog in front of its siblings.
  virtual Steps<Wait> Show();
  // Like Show(), but also in front of all dialogs on the scene's DialogRendererStack, if there is one.
  Steps<Wait> ShowOnStack();
  virtual void Hide();
  Steps<Wait> HideAndWait();
  Steps<Wait> WaitUntilHidden();

  // Goto(), GoBack() and ContinueOrHide() return at once. This dialog hides, and then the other one shows. Input is
  // blocked meanwhile.

  // Hides this dialog, and shows `dialog`. If the user goes back from there, this dialog is shown again. With
  // `skipOnReturn`, the dialog before this one is shown instead, if there is one.
  void Goto(DialogRenderer& dialog, bool skipOnReturn = false);
  template <class T>
  T& Goto(bool skipOnReturn = false) {
    T& dialog = Finder::FindOrThrow<T>();
    Goto(dialog, skipOnReturn);
    return dialog;
  }
  // Returns to the dialog that led here. Without one, this dialog hides, and the scene's default dialog shows unless
  // another one is visible.
  virtual void GoBack();
  // Does the same as the dialog's own back button.
  void ReactToBackKey() {
    if (canBack) reactToBackKey();
  }

  // ThenContinueTo() sets the dialog that the next ContinueOrHide() shows, and ContinueTo() returns it. `then` is
  // called when that dialog shows.
  DialogRenderer* ContinueTo() const { return continueTo.Get(); }
  DialogRenderer& ThenContinueTo(DialogRenderer& dialog, std::function<void()> then = {});
  template <class T>
  T& ThenContinueTo(std::function<void()> then = {}) {
    T& dialog = Finder::FindOrThrow<T>();
    ThenContinueTo(dialog, std::move(then));
    return dialog;
  }
  void ContinueOrHide(bool setReturnTo);

  // Shows another dialog in front of this one, which stays visible.
  template <class T>
  T& Push() {
    T& dialog = Finder::FindOrThrow<T>();
    dialog.Start(dialog.ShowOnStack());
    return dialog;
  }

  RECORD(DialogRenderer);

 protected:
  // Runs at the end of Show().
  virtual Steps<Wait> show() { co_return; }
  virtual void reactToBackKey() { GoBack(); }
  // Subclasses can add data for the components that observe the dialog.
  virtual void addDataToModel(DataComposition& /*data*/) {}

 private:
  void leaveFor(DialogRenderer& dialog, std::function<void()> then = {});
  Steps<Wait> giveWayTo(Ref<DialogRenderer> dialog, std::function<void()> then);

  Ref<DialogRenderer> returnTo, continueTo;
  // The control that was selected when this dialog led to another one. Coming back selects it again.
  Ref<Selectable> ledAway;
  // Counts the requests to show or hide this dialog, because only the latest one matters.
  int wishes = 0;
  std::function<void()> postContinue;
  std::shared_ptr<DialogRendererViewModel> model;
};

// The default dialog of a scene. GoBack() shows it if there is no dialog to return to and no other dialog is visible.
class DefaultDialogRenderer : public DialogRenderer {};

}  // namespace framework::ui
