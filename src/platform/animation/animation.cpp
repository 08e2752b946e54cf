#include "platform/animation/animation.h"

#include "platform/animation/animator.h"
#include "platform/components.h"

namespace platform {

void RegisterAnimation() { components::Register<Animator>(); }

}  // namespace platform
