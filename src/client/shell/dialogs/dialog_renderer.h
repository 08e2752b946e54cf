#pragma once

#include <functional>
#include <utility>

#include "client/shell/shell.h"
#include "foundation/commands/finder.h"
#include "platform/animation/animator.h"

// Dialogs that stand in a scene for good, are found there by their class, and lead to one another:
//
//   DialogRenderer::Top()->Goto<LoginForm>().ThenContinueTo<FriendList>();
//
// What a flow asks once and then forgets is a prompt.

namespace client::shell {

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

class DialogRenderer : public Component {
 public:
  // The one that was shown last, or none.
  static DialogRenderer* Top();

  // On a child, which is switched off while the dialog is hidden. It has the parameter "Visible" and a state "Hidden".
  Ref<Animator> animator;
  // Going back passes over this one, whatever its class.
  bool isInterstitial = false;
  // Whether the back key does anything.
  bool canBack = true;

  // From the second frame of Show() until it has finished hiding.
  bool Visible() const { return showing; }
  // In front of its siblings.
  virtual Steps<Wait> Show();
  virtual void Hide() { Start(HideAndWait()); }
  Steps<Wait> HideAndWait();

  // These return at once. This dialog hides, and then the other one shows; no input gets through meanwhile.

  // Going back from there leads here; with `skipOnReturn`, to where going back from here would.
  void Goto(DialogRenderer& dialog, bool skipOnReturn = false);
  template <class T>
  T& Goto(bool skipOnReturn = false) {
    T& dialog = Finder::FindOrThrow<T>();
    Goto(dialog, skipOnReturn);
    return dialog;
  }
  // To the dialog that led here. Without one, to the scene's default dialog; a modal one only hides.
  virtual void GoBack();
  void ReactToBackKey();

  // Where ContinueOrHide() leads the next time, and what is done once that shows.
  template <class T>
  T& ThenContinueTo(std::function<void()> then = {}) {
    T& dialog = Finder::FindOrThrow<T>();
    continueTo = &dialog;
    postContinue = std::move(then);
    return dialog;
  }
  void ContinueOrHide(bool setReturnTo);

  RECORD(DialogRenderer);

 protected:
  // The end of Show().
  virtual Steps<Wait> show() { co_return; }

  // Show() clears it.
  bool isModal = false;

 private:
  void leaveFor(DialogRenderer& dialog, std::function<void()> then = {});
  Steps<Wait> giveWayTo(Ref<DialogRenderer> dialog, std::function<void()> then);

  Ref<DialogRenderer> returnTo, continueTo;
  std::function<void()> postContinue;
  bool showing = false;
};

// The one of its scene to which going back leads when nothing else does.
class DefaultDialogRenderer : public DialogRenderer {};

}  // namespace client::shell
