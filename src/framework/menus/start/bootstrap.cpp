/*
 * Turns the command-line option into a starting place, and later leads there from the home screen.
 * Read() only takes the text apart, so a wrong dialog name isn't noticed until Continue() looks it
 * up.
 */
#include "framework/menus/start/bootstrap.h"

#include "foundation/commands/finder.h"
#include "framework/menus/home/play_alone.h"
#include "framework/ui/dialogs/dialog_stack.h"
#include "platform/app.h"
#include "runtime/log.h"

namespace framework::menus {

Bootstrap Bootstrap::Read() {
  for (const std::string& argument : Platform::Main().Settings().arguments) {
    if (!argument.starts_with(Option)) continue;
    // `--from=Cards` leaves "Cards". The first argument with the option wins.
    const std::string place = argument.substr(Option.size());
    return {place == "Playmat" ? BootstrapDestination::Playmat : BootstrapDestination::Other, place};
  }
  return {};
}

void Bootstrap::Continue() const {
  DialogRenderer* home = DialogRenderer::Top();
  // Goto() is called on the open dialog, so nothing can happen without one.
  if (Destination == BootstrapDestination::MainMenu || !home) return;
  if (Destination == BootstrapDestination::Playmat) return Finder::FindOrThrow<SoloGameTypeSelectMenu>().PlayComputer();

  if (DialogRenderer* there = Finder::FindOrThrow<DialogRendererStack>().Named(dialog)) {
    home->Goto(*there);
  } else {
    LogError("There is no dialog \"{}\" to start from.", dialog);
  }
}

}  // namespace framework::menus
