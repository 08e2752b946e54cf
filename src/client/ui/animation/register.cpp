#include "client/ui/animation/register.h"

#include "client/ui/animation/animator_parameters.h"
#include "client/ui/animation/blocking_animation.h"
#include "platform/scene/components.h"

namespace client::ui {

void RegisterAnimationHelpers() {
  components::Register<BlockingAnimation, BoolBlockingAnimation, TriggeredBlockingAnimation, AnimationSignal,
                       SetAnimParam, ToggleParameterBehaviour, AnimationRandomizer>();
}

}  // namespace client::ui
