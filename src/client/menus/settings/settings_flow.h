#pragma once

#include <string>

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt.h"
#include "foundation/util/enum_names.h"
#include "runtime/wait.h"

namespace client::menus {

// How the settings were left.
VORN_ENUM(SettingsPromptResult, Dismiss, Resign, SaveAndExit, Rules, Account, Feedback, Eula);

VORN_ENUM(SettingsTab, General, Gameplay, Video, Audio);

struct SettingsPrompt final : ResolvablePrompt<SettingsPromptResult> {
  // The tab that opens first. It changes when the user opens another one.
  SettingsTab StartingTab = SettingsTab::General;
  // The name of the control with which the user left the settings. It is selected when they open again, for users of
  // keys or a gamepad.
  std::string LeftBy;

  void Dismiss() override { Resolve(SettingsPromptResult::Dismiss); }
};

// Shows the settings, in the menus or over a match. If the user goes from there to something else, such as the rules,
// the settings open again afterwards. Ends when the user closes the settings or leaves the match. Run it with
// Execute() or ExecuteInScene().
Steps<Wait> RunSettingsFlow();

void RegisterSettingsScreens();

}  // namespace client::menus
