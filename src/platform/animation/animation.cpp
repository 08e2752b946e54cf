/*
 * Hands the component types Animator, Body and Particles to the component registry in a single
 * call.
 */
#include "platform/animation/animation.h"

#include "platform/animation/animator.h"
#include "platform/animation/body.h"
#include "platform/animation/particles.h"
#include "platform/scene/components.h"

namespace platform {

void RegisterAnimation() { components::Register<Animator, Body, Particles>(); }

}  // namespace platform
