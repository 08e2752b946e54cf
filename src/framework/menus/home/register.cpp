#include "framework/menus/home/register.h"

#include "framework/menus/home/home.h"
#include "platform/scene/components.h"

namespace framework::menus {

void RegisterHome() { components::Register<HomePromptBehaviour, HomeDialog, HomeFlows>(); }

}  // namespace framework::menus
