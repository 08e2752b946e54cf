#include "framework/menus/home/home.h"

#include "client/menus/lobby/online_matches.h"
#include "client/menus/local_play/local_play.h"
#include "client/menus/settings/settings_flow.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
void HomePromptBehaviour::initialize() {
  auto& home = Finder::FindOrThrow<DefaultDialogRenderer>();
  home.Start(home.Show());
}

void HomeDialog::PlayAlone() { Execute(RunLocalPlayFlow()); }

void HomeDialog::PlayOnline() { open(RunOnlineMatchesFlow()); }

void HomeDialog::OpenOptions() { open(RunSettingsFlow()); }

void HomeDialog::Quit() { open(AskToQuit()); }

void HomeDialog::open(Steps<Wait> flow) {
  if (opened.Ended()) opened = Execute(std::move(flow));
}

DESCRIBE_RECORD(HomePromptBehaviour, void)
DESCRIBE_RECORD(HomeDialog, DialogRenderer, OPERATION(PlayAlone, "PlayAlone"), OPERATION(PlayOnline, "PlayOnline"),
                OPERATION(OpenOptions, "OpenOptions"), OPERATION(Quit, "Quit"))
DESCRIBE_RECORD(HomeFlows, MenuFlows)

}  // namespace framework::menus
