#include "framework/menus/start/bootstrap.h"

#include <string_view>

#include "foundation/commands/finder.h"
#include "framework/menus/home/play_alone.h"
#include "platform/app.h"
#include "runtime/log.h"
#include "runtime/object_path.h"

namespace framework::menus {

Bootstrap Bootstrap::Read() {
  constexpr std::string_view option = "--from=";
  for (const std::string& argument : Platform::Main().Settings().arguments) {
    if (!argument.starts_with(option)) continue;
    const std::string place = argument.substr(option.size());
    return {place == "Playmat" ? BootstrapDestination::Playmat : BootstrapDestination::Other, place};
  }
  return {};
}

void Bootstrap::Continue() const {
  DialogRenderer* home = DialogRenderer::Top();
  if (Destination == BootstrapDestination::MainMenu || !home) return;
  if (Destination == BootstrapDestination::Playmat) return Finder::FindOrThrow<SoloGameTypeSelectMenu>().PlayComputer();

  SceneObject* object = FindChild(*home->Object().Parent(), dialog);
  if (auto* there = object ? object->FindBelow<DialogRenderer>() : nullptr) {
    home->Goto(*there);
  } else {
    LogError("There is no dialog \"{}\" to start from.", dialog);
  }
}

}  // namespace framework::menus
