#include "framework/menus/home/home.h"

#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/menus/home/way_back.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {

void HomePromptBehaviour::initialize() {
  auto* back = Finder::TryFind<WayBack>();
  if (back && back->LeadsToDialog() && back->RestorePreviousState()) return;
  auto& home = Finder::FindOrThrow<DefaultDialogRenderer>();
  home.Start(home.Show());
}

void HomePromptBehaviour::Event_Back() {
  if (DialogRenderer* top = DialogRenderer::Top()) top->ReactToBackKey();
}

void HomeDialog::Quit() {
  if (asking.Ended()) asking = Execute(AskToQuit());
}

DESCRIBE_RECORD(HomePromptBehaviour, void, OPERATION(Event_Back, "Event_Back"))
DESCRIBE_RECORD(HomeDialog, DialogRenderer, OPERATION(Quit, "Quit"))
DESCRIBE_RECORD(HomeFlows, MenuFlows)

}  // namespace framework::menus
