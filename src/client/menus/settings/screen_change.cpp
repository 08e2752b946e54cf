/*
 * Applies new screen settings on trial and takes them back unless the user agrees. ChangeScreen()
 * waits for the prompt's answer, and the dialog's countdown gives that answer if the user doesn't.
 * While this runs, `trial` refuses any further change.
 */
#include "client/menus/settings/screen_change.h"

#include <memory>
#include <string>

#include "client/core/screen/set_resolution.h"
#include "client/core/settings/resolution_pref.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/prefs.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"
#include "runtime/clock.h"

namespace client::menus {
namespace {

// Expired unless ChangeScreen() is running.
std::weak_ptr<void> trial;

CommandPtr change(const ScreenSettings& wanted) {
  return std::make_shared<SetResolutionCommand>(wanted.Resolution.Width, wanted.Resolution.Height, !wanted.IsWindowed);
}

}  // namespace

ScreenSettings InWindow(bool windowed) {
  static ScreenResolutionPrefDefinition lastWindow("video.window");
  const ScreenSettings now = ScreenSettings::Current();
  // Notes the size before the window is given up, so that a later return from full screen can
  // restore it.
  if (now.IsWindowed) lastWindow.Set(now.Resolution);
  // A default resolution means that no window size has been stored yet. The current resolution is
  // kept then.
  const bool returns = windowed && lastWindow.Get() != ScreenResolution();
  return {returns ? lastWindow.Get() : now.Resolution, windowed};
}

bool ScreenIsOnTrial() { return !trial.expired(); }

Steps<Wait> ChangeScreen(ScreenSettings wanted) {
  const ScreenSettings before = ScreenSettings::Current();
  if (ScreenIsOnTrial() || wanted == before) co_return;
  // Only this coroutine owns the object, so `trial` expires however the coroutine ends. The value
  // itself is never read.
  const auto running = std::make_shared<bool>();
  trial = running;
  co_yield change(wanted);
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("settings.pc.confirmation.body");
  question->WithFlavor("ScreenChange");
  co_yield DisplayKavonPrompt(KavonModalScope::Application, question);
  if (!question->Result) co_yield change(before);
  // Stores what is in effect now, not `wanted`, which may just have been undone.
  Prefs().Screen.Set(ScreenSettings::Current());
}

Steps<Wait> ConfirmScreenChangeDialogRenderer::countDown() {
  // Uses unscaled time, so that a changed game speed doesn't affect the countdown. The answer
  // comes when less than one second is left: with 10 seconds, the text starts at 10, and the
  // prompt is resolved after a little more than 9.
  for (double left = confirmationTime; !Prompt()->Resolved(); left -= Clock::Main().UnscaledDeltaTime()) {
    const int seconds = static_cast<int>(left);
    timeLeftText->SetText(L::LT("settings.pc.confirmation.body", {std::to_string(seconds)}));
    if (seconds < 1) Prompt()->Resolve(false);
    co_yield NextFrame{};
  }
}

DESCRIBE_RECORD(ConfirmScreenChangeDialogRenderer, void, MEMBER(confirmationTime, "confirmationTime"),
                MEMBER(timeLeftText, "timeLeftText"))

}  // namespace client::menus
