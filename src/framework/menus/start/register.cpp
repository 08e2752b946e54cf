/*
 * Registers this folder's components, GameInit and IntroLoader, with the scene system.
 */
#include "framework/menus/start/game_init.h"
#include "framework/menus/start/intro_loader.h"
#include "platform/scene/components.h"

namespace framework::menus {

void RegisterStart() { components::Register<GameInit, IntroLoader>(); }

}  // namespace framework::menus
