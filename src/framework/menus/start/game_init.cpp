#include "framework/menus/start/game_init.h"

#include "client/menus/landing/landing.h"
#include "client/menus/startup/game_init.h"
#include "client/shell/scenes/change_scene.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/menus/service/expansion_installer.h"
#include "framework/menus/service/server_news.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
namespace {

Steps<Wait> startUp() {
  co_yield Each(Finder::FindOrThrow<ExpansionInstaller>().Install());
  co_yield Each(BringUpServices());
  Finder::FindOrThrow<GameServerNews>().TakeOverNotifications();
  co_yield KavonChangeScene(KavonSceneNames::Menus, /*forced=*/true);
  co_yield Each(RunLandingFlow());
}

}  // namespace

void GameInit::onStart() { Execute(startUp()); }

DESCRIBE_RECORD(GameInit, void)

}  // namespace framework::menus
