/*
 * Plays the intro animations in turn, then changes to the menu scene, runs the landing flow and
 * prompts for the tutorial, in this order. A skip ends the loop but not the routine, so the scene
 * also changes after a skip or with an empty list.
 */
#include "client/menus/startup/splash.h"

#include "client/menus/landing/landing.h"
#include "client/menus/lessons/tutorial_offer.h"
#include "client/shell/scenes/change_scene.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "platform/app.h"
#include "platform/input/input_bindings.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

bool wantsToSkip() {
  const InputState& input = Platform::Main().Input();
  return InputBindings::Main()->Pressed(input, "Fire1") || !input.touches.empty() || !input.strokes.empty();
}

}  // namespace

Steps<Wait> KavonSplashBehaviour::play() {
  // Loops over a copy, so that changes to the member during the waits can't disturb the iteration.
  for (const Ref<TriggeredBlockingAnimation>& animation : std::vector(introAnimations)) {
    animation->Object().SetActive(true);
    animation->Trigger();
    while (animation->Blocking && !wantsToSkip()) co_yield NextFrame{};
    // Still blocking here means that the user has skipped.
    const bool skipped = animation->Blocking;
    animation->Object().SetActive(false);
    if (skipped) break;
  }
  Execute(KavonChangeScene(KavonSceneNames::Menus, /*forced=*/true, /*syncLoad=*/true) | Then(RunLandingFlow()) |
          Then(GameInitTutorialPrompt()));
}

DESCRIBE_RECORD(KavonSplashBehaviour, void, MEMBER(introAnimations, "introAnimations"))

}  // namespace client::menus
