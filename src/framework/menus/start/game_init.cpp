/*
 * Runs the start of the main scene as one routine: first the services, then the end of the intro
 * and the update check, and at last the home screen. IntroLoader and this routine wait for each
 * other: `initialized` lets the intro end, and the intro's Over() lets this routine go on.
 */
#include "framework/menus/start/game_init.h"

#include <memory>

#include "client/core/scene/scene_objects.h"
#include "client/menus/landing/landing.h"
#include "client/menus/startup/game_init.h"
#include "client/menus/updates/update_check.h"
#include "client/shell/scenes/change_scene.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/menus/service/expansion_installer.h"
#include "framework/menus/service/server_news.h"
#include "framework/menus/service/server_words.h"
#include "framework/menus/start/bootstrap.h"
#include "framework/menus/start/intro_loader.h"
#include "framework/menus/start/rating_prompt.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {

void GameInit::onStart() { Execute(startUp(this)); }

Steps<Wait> GameInit::startUp(Ref<GameInit> self) {
  co_yield Each(Finder::FindOrThrow<ExpansionInstaller>().Install());
  co_yield Each(BringUpServices());
  FindOrCreateComponentObject<ServerWords>("/Console/Game Server");
  Finder::FindOrThrow<GameServerNews>().TakeOverNotifications();
  self->initialized = true;
  // Without an intro, the loop ends at once.
  for (const Ref<IntroLoader> intro = Finder::TryFind<IntroLoader>(); intro && !intro->Over();) co_yield NextFrame{};

  const auto updateCheck = std::make_shared<PromptForUpdateCheck>();
  co_yield updateCheck;
  // No screen is opened any more if the update check ends the program.
  if (updateCheck->Quits) co_return;
  co_yield KavonChangeScene(KavonSceneNames::Menus, /*forced=*/true);
  co_yield Each(RunLandingFlow());
  // Continue() needs an open dialog, so it comes after the menus and the landing flow.
  Bootstrap::Read().Continue();
  RatingPromptHandler::SetupRatingPromptText();
  RatingPromptHandler::UpdateSignificantEventCount();
}

DESCRIBE_RECORD(GameInit, void)

}  // namespace framework::menus
