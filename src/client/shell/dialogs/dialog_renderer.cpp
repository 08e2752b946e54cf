/*
 * Shows and hides the dialogs of a scene and leads from one to another. Goto(), GoBack() and
 * ContinueOrHide() pick a target, and leaveFor() starts giveWayTo(), which hides this dialog and
 * then starts Show() on the other. Each dialog keeps its way back in returnTo and its next step in
 * continueTo, while topDialog() is shared by them and set in Show(). Clicks and keys stay blocked
 * until giveWayTo() ends.
 */
#include "client/shell/dialogs/dialog_renderer.h"

#include "client/core/scene/scene_objects.h"
#include "client/ui/navigation/input_context.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace client::shell {
namespace {

// Dialogs that lead back to one another would be passed over for ever.
constexpr int mostPassedOver = 100;

Ref<DialogRenderer>& topDialog() {
  static Ref<DialogRenderer> top;
  return top;
}

bool isPassedOver(const DialogRenderer& dialog) {
  return dialog.isInterstitial || dynamic_cast<const IInterstitial*>(&dialog);
}

}  // namespace

Subscription ClickShield::DisableClicks() {
  hold(1);
  // The answer may outlive the shield, so it holds a Ref and checks it before it counts down.
  return Subscription(this, [shield = Ref<ClickShield>(this)](void*) {
    if (shield) shield->hold(-1);
  });
}

void ClickShield::hold(int change) {
  holds += change;
  GetComponentForced<CanvasGroup>(Object()).blocksRaycasts = holds > 0;
}

DialogRenderer* DialogRenderer::Top() { return topDialog().Get(); }

Steps<Wait> DialogRenderer::Show() {
  const Ref<DialogRenderer> self = this;
  if (const SceneObject* parent = Object().Parent()) Object().SetSiblingIndex(parent->Children().size());
  do {
    // A HideAndWait() that is just ending may switch the child off during the frame, so this
    // repeats until it stays on.
    animator->Object().SetActive(true);
    co_yield NextFrame{};
    if (!self) co_return;
  } while (!animator->Object().ActiveSelf());

  showing = true;
  isModal = false;
  animator->SetBool("Visible", true);
  topDialog() = this;
  co_yield Each(show());
}

Steps<Wait> DialogRenderer::HideAndWait() {
  const Ref<DialogRenderer> self = this;
  animator->SetBool("Visible", false);
  if (animator->Object().ActiveInHierarchy()) {
    while (animator->Object().ActiveInHierarchy() && animator->State() != "Hidden") {
      co_yield NextFrame{};
      // A dialog that is shown again meanwhile never gets there.
      if (!self || animator->GetBool("Visible")) co_return;
    }
    animator->Object().SetActive(false);
  }
  showing = false;
}

void DialogRenderer::Goto(DialogRenderer& dialog, bool skipOnReturn) {
  if (&dialog == this) return;
  dialog.isModal = isModal;
  // If A led to B and B calls Goto(C, true), C gets A as its way back and B is left out.
  dialog.returnTo = skipOnReturn && returnTo ? returnTo.Get() : this;
  leaveFor(dialog);
}

void DialogRenderer::GoBack() {
  DialogRenderer* target = std::exchange(returnTo, nullptr).Get();
  for (int passed = 0; target && isPassedOver(*target); ++passed)
    target = passed < mostPassedOver ? target->returnTo.Get() : nullptr;

  // Calls leaveFor() and not Goto(), which would overwrite the target's own returnTo. After A, B,
  // C, going back from C reaches B, which still leads back to A.
  if (target && target != this) return leaveFor(*target);
  auto* const fallback = isModal ? nullptr : Finder::TryFind<DefaultDialogRenderer>();
  fallback ? Goto(*fallback) : Hide();
}

void DialogRenderer::ReactToBackKey() {
  if (canBack) returnTo&& returnTo.Get() != this ? GoBack() : Hide();
}

void DialogRenderer::ContinueOrHide(bool setReturnTo) {
  if (!continueTo) {
    returnTo = nullptr;
    return Hide();
  }
  if (setReturnTo) continueTo->returnTo = this;
  leaveFor(*continueTo, std::exchange(postContinue, {}));
}

void DialogRenderer::leaveFor(DialogRenderer& dialog, std::function<void()> then) {
  continueTo = nullptr;
  // The routine ends with this dialog, and lets go of shield and keys.
  Start(giveWayTo(&dialog, std::move(then)));
}

Steps<Wait> DialogRenderer::giveWayTo(Ref<DialogRenderer> dialog, std::function<void()> then) {
  const Subscription noClicks = Finder::FindOrThrow<ClickShield>().DisableClicks();
  const Subscription noKeys = BlockInput();
  co_yield Each(HideAndWait());
  // Show() runs as a routine of the other dialog, so it goes on when this routine ends, and then()
  // doesn't wait for it to finish.
  if (dialog) dialog->Start(dialog->Show());
  if (then) then();
}

DESCRIBE_RECORD(ClickShield, void)
DESCRIBE_RECORD(DialogRenderer, void, MEMBER(animator, "animator"), MEMBER(isInterstitial, "isInterstitial"),
                MEMBER(canBack, "canBack"), OPERATION(Hide, "Hide"), OPERATION(GoBack, "GoBack"),
                OPERATION(ReactToBackKey, "ReactToBackKey"))

}  // namespace client::shell
