/*
 * Shows the intro while the main scene loads and its GameInit starts the services, and then tells
 * GameInit that it may go on.
 */
#include "framework/menus/start/intro_loader.h"

#include "foundation/commands/finder.h"
#include "framework/menus/start/game_init.h"
#include "platform/scene/scene_file.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace framework::menus {

Steps<Wait> IntroLoader::play() {
  anim->SetTrigger("In");
  // Keeps this object when the main scene replaces the first one, because the routine goes on
  // after LoadScene().
  Scenes::Main().Persist(Object());
  // Let the intro appear first, because loading the main scene blocks the program.
  co_yield NextFrame{};
  co_yield NextFrame{};
  LoadScene("framework/main");
  const auto isUp = [] {
    // GameInit isn't there before the main scene is.
    const auto* init = Finder::TryFind<GameInit>();
    return init && init->Initialized();
  };
  while (!isUp() || splashing) co_yield NextFrame{};
  anim->SetTrigger("Out");
  over = true;
}

DESCRIBE_RECORD(IntroLoader, void, MEMBER(anim, "anim"), OPERATION(waitForSplash, "waitForSplash"),
                OPERATION(splashComplete, "splashComplete"), OPERATION(transitionComplete, "transitionComplete"))

}  // namespace framework::menus
