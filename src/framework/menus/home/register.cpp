#include "framework/menus/home/register.h"

#include "framework/menus/home/home.h"
#include "framework/menus/home/options.h"
#include "framework/menus/home/play_alone.h"
#include "framework/menus/home/way_back.h"
#include "platform/scene/components.h"

namespace framework::menus {

void RegisterHome() {
  components::Register<HomePromptBehaviour, HomeDialog, HomeFlows, OptionsMenuRenderer, SoloGameTypeSelectMenu, WayBack,
                       WayBackButton>();
}

}  // namespace framework::menus
