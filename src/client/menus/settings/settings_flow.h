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
  // The one that shows at first, and from then on the one that was chosen.
  SettingsTab StartingTab = SettingsTab::General;
  // The control by which they were left. Who steers by keys finds it selected when they come back.
  std::string LeftBy;

  void Dismiss() override { Resolve(SettingsPromptResult::Dismiss); }
};

// Shows the settings, in the menus or over a match, and does what they are left for. They come back after all but
// leaving the match. It ends when they stay closed. Run it with Execute().
Steps<Wait> RunSettingsFlow();

void RegisterSettingsScreens();

}  // namespace client::menus
