/*
 * Makes the animation helpers known to the platform's registries through one function, so that a
 * caller needs a single call for the whole group.
 */
#include "client/ui/animation/animator_parameters.h"
#include "client/ui/animation/blocking_animation.h"
#include "client/ui/animation/random_animation.h"
#include "client/ui/animation/scene_helpers.h"
#include "platform/scene/components.h"

namespace client::ui {

void RegisterAnimationHelpers() {
  components::Register<BlockingAnimation, BoolBlockingAnimation, TriggeredBlockingAnimation, AnimationSignal,
                       SetAnimParam, ToggleParameterBehaviour, AnimationRandomizer, AspectRatioAnimator,
                       PlayParticleFromAnimationEvent, RandomAnimatorSpeed>();
  components::Register<SetAnyAnimParam, ClickCounter, SetImageAlphaOnDisable, AnimateFogSettings, DestroyAfter,
                       DestroyAt, DetachTarget, MaterialRandomizer, AnimatedFaceSheetController, RotateLock,
                       AnimParamDependencies, ExposeImageProperty>();
  // These two go to the class registry instead of the component registry, so moving them into the
  // lists above would change how they are registered.
  classes::Register<RandomStateSpeed, RandomStateTransition>();
}

}  // namespace client::ui
