#include "framework/menus/start/register.h"

#include "framework/menus/start/game_init.h"
#include "platform/scene/components.h"

namespace framework::menus {

void RegisterStart() { components::Register<GameInit>(); }

}  // namespace framework::menus
