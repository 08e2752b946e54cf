/*
 * Shows and hides dialogs with routines that run over several frames, and leads from one dialog to
 * another. Every such move hides the current dialog completely, with clicks and keys blocked,
 * before the next one is shown. Each dialog remembers where going back leads and, separately,
 * where it continues when it is done. A common list records the order of the shown dialogs. Since
 * showing and hiding may overlap, both check after each wait whether they have been overtaken.
 */
#include "framework/ui/dialogs/dialog_renderer.h"

#include <algorithm>
#include <vector>

#include "client/core/scene/scene_objects.h"
#include "client/ui/navigation/create_input_context.h"
#include "client/ui/navigation/input_context.h"
#include "framework/ui/dialogs/dialog_stack.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace framework::ui {
namespace {

// The limit for how many interstitial dialogs Lasting() skips, in case they lead back to one another.
constexpr int mostPassedOver = 100;

// The front-most dialog is the last one.
std::vector<Ref<DialogRenderer>>& shownDialogs() {
  static std::vector<Ref<DialogRenderer>> dialogs;
  return dialogs;
}

bool isPassedOver(const DialogRenderer& dialog) {
  return dialog.isInterstitial || dynamic_cast<const IInterstitial*>(&dialog);
}

}  // namespace

Subscription ClickShield::DisableClicks() {
  hold(1);
  return Subscription(this, [shield = Ref<ClickShield>(this)](void*) {
    if (shield) shield->hold(-1);
  });
}

void ClickShield::hold(int change) {
  // Counts the holds, so that when two moves overlap, the end of the first doesn't let clicks
  // through during the second.
  holds += change;
  GetComponentForced<CanvasGroup>(Object()).blocksRaycasts = holds > 0;
}

DialogRenderer* DialogRenderer::Top() {
  auto& dialogs = shownDialogs();
  std::erase(dialogs, nullptr);
  return dialogs.empty() ? nullptr : dialogs.back().Get();
}

DialogRendererViewModel& DialogRenderer::GetViewModel() {
  if (!model) {
    // The model is stored before addDataToModel() runs, so a call of GetViewModel() from there
    // returns it instead of starting over.
    model = std::make_shared<DialogRendererViewModel>();
    const DataCompositionPtr data = Compose(model);
    addDataToModel(*data);
    if (auto* provider = Object().Find<ManagedDataProvider>()) provider->SetData(data);
  }
  return *model;
}

Steps<Wait> DialogRenderer::Show() {
  const Ref<DialogRenderer> self = this;
  // Identifies this call. If it is number 5 and another Show() or HideAndWait() raises the counter
  // to 6 during the wait, this routine gives up.
  const int wish = ++wishes;
  if (const SceneObject* parent = Object().Parent()) Object().SetSiblingIndex(parent->Children().size());
  // A HideAndWait() that is just finishing may deactivate the animator's object during the wait.
  // So this repeats until the object has stayed active for a frame.
  do {
    if (animator) animator->Object().SetActive(true);
    co_yield NextFrame{};
    if (!self || wishes != wish) co_return;
  } while (animator && !animator->Object().ActiveSelf());

  GetViewModel().SetShowing(true);
  if (animator) animator->SetBool("Visible", true);
  // Removes this dialog before adding it at the end, so it is listed once and in front: with A, B
  // and C visible, showing A gives B, C, A.
  std::erase_if(shownDialogs(), [this](const auto& each) { return !each || each.Get() == this || !each->Visible(); });
  shownDialogs().push_back(this);
  // Selects a control of this dialog, because the selected one has just disappeared or is behind this dialog. This
  // isn't done for a dialog with an input context of its own, so that the dialog behind it keeps its selection.
  auto* contexts = FindOnEventSystem<InputContextManager>();
  if (contexts && !Object().FindBelow<CreateInputContext>(Inactive::Include)) contexts->RefreshSelection();
  // Comes after the general selection, so that the control from which Goto() left wins. It is
  // taken out of `ledAway`, so it is restored only once.
  if (const Ref<Selectable> before = std::exchange(ledAway, nullptr); IsUsable(before.Get()))
    SelectIfAllowed(before.Get());
  co_yield Each(show());
}

Steps<Wait> DialogRenderer::ShowOnStack() {
  auto* stack = Finder::TryFind<DialogRendererStack>();
  return stack ? stack->ShowOnStack(this) : Show();
}

void DialogRenderer::Hide() {
  auto* stack = Finder::TryFind<DialogRendererStack>();
  Start(stack ? stack->HideOnStack(this) : HideAndWait());
}

Steps<Wait> DialogRenderer::HideAndWait() {
  const Ref<DialogRenderer> self = this;
  // Stops a Show() that is still waiting for its first frame, which would otherwise make the
  // dialog visible after all.
  ++wishes;
  if (animator) animator->SetBool("Visible", false);
  if (animator && animator->Object().ActiveInHierarchy()) {
    while (animator && animator->Object().ActiveInHierarchy() && animator->State() != "Hidden") {
      co_yield NextFrame{};
      // If the dialog is shown again meanwhile, it never reaches the state "Hidden".
      if (!self || (animator && animator->GetBool("Visible"))) co_return;
    }
    if (animator) animator->Object().SetActive(false);
  }
  GetViewModel().SetShowing(false);
  // A dialog that is alone in the list stays there though it is hidden, so Top() can return a
  // hidden dialog. The next Show() of another dialog removes it.
  if (shownDialogs().size() > 1) std::erase(shownDialogs(), this);
}

Steps<Wait> DialogRenderer::WaitUntilHidden() {
  const Ref<DialogRenderer> self = this;
  while (self && Visible()) co_yield NextFrame{};
}

void DialogRenderer::Goto(DialogRenderer& dialog, bool skipOnReturn) {
  if (&dialog == this) return;
  // If A led to B and B now leads to C, going back from C reaches B, or A with `skipOnReturn`. If
  // B has nowhere to return to, it is B in both cases.
  dialog.returnTo = skipOnReturn && returnTo ? returnTo.Get() : this;
  ledAway = SelectedControl();
  leaveFor(dialog);
}

// Follows the return links past interstitial dialogs. A lasting dialog returns itself. The result
// is null if the links end or the limit is reached.
DialogRenderer* DialogRenderer::Lasting() {
  DialogRenderer* dialog = this;
  for (int passed = 0; dialog && isPassedOver(*dialog); ++passed)
    dialog = passed < mostPassedOver ? dialog->returnTo.Get() : nullptr;
  return dialog;
}

void DialogRenderer::GoBack() {
  // The link is used up here, so a later GoBack() doesn't follow it again.
  const Ref<DialogRenderer> origin = std::exchange(returnTo, nullptr);
  DialogRenderer* const target = origin ? origin->Lasting() : nullptr;
  if (target && target != this) return leaveFor(*target);
  // With nowhere to return to, this dialog simply hides if another one is still visible. Otherwise
  // the default dialog is shown, if there is one, so that the screen doesn't stay empty.
  const bool isInFront = std::ranges::any_of(
      shownDialogs(), [this](const auto& each) { return each && each.Get() != this && each->Visible(); });
  auto* const fallback = isInFront ? nullptr : Finder::TryFind<DefaultDialogRenderer>();
  fallback ? Goto(*fallback) : Hide();
  // Must come after Goto(), which sets this field.
  ledAway = nullptr;  // this control may be the back button, so don't select it again later
}

DialogRenderer& DialogRenderer::ThenContinueTo(DialogRenderer& dialog, std::function<void()> then) {
  continueTo = &dialog;
  postContinue = std::move(then);
  // Returns the next dialog, not this one, so calls can be chained:
  // a.ThenContinueTo(b).ThenContinueTo(c) leads from a to b to c.
  return dialog;
}

void DialogRenderer::ContinueOrHide(bool setReturnTo) {
  if (!continueTo) {
    returnTo = nullptr;
    return Hide();
  }
  if (setReturnTo) continueTo->returnTo = this;
  // Takes the callback out of its field, so it runs for this move only.
  leaveFor(*continueTo, std::exchange(postContinue, {}));
}

void DialogRenderer::leaveFor(DialogRenderer& dialog, std::function<void()> then) {
  // Leaving in any direction drops the planned continuation, so it can't take effect when this
  // dialog is shown again later.
  continueTo = nullptr;
  // If this dialog is destroyed, the routine ends, and input is no longer blocked.
  Start(giveWayTo(&dialog, std::move(then)));
}

Steps<Wait> DialogRenderer::giveWayTo(Ref<DialogRenderer> dialog, std::function<void()> then) {
  // Both subscriptions live in the routine and so block input until it ends, across all the frames
  // that hiding takes.
  const Subscription noClicks = Finder::FindOrThrow<ClickShield>().DisableClicks();
  const Subscription noKeys = BlockInput();
  co_yield Each(HideAndWait());
  // The next dialog may have been destroyed while this one was hiding. It runs Show() as its own
  // routine, which isn't awaited, so input returns without waiting for it to finish appearing.
  if (dialog) dialog->Start(dialog->Show());
  if (then) then();
}

DESCRIBE_RECORD(ClickShield, void)
DESCRIBE_RECORD(DialogRenderer, void, MEMBER(animator, "animator"), MEMBER(isInterstitial, "isInterstitial"),
                MEMBER(canBack, "canBack"), OPERATION(Hide, "Hide"), OPERATION(GoBack, "GoBack"),
                OPERATION(ReactToBackKey, "ReactToBackKey"), OPERATION(ToggleCollapsed, "ToggleCollapsed"))

}  // namespace framework::ui
