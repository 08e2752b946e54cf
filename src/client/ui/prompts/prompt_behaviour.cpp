/*
 * Passes a button's answer or dismissal on to the prompt, and raises the events of PromptAnims
 * once its animation has finished. BoolResolvablePromptBehaviour also notes when its prompt came,
 * to tell early presses from real answers.
 */
#include "client/ui/prompts/prompt_behaviour.h"

#include "client/ui/animation/blocking_animation.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/pointer_events.h"
#include "runtime/clock.h"

namespace client::ui {

void DismissablePromptBehaviour::Event_Dismiss() {
  if (Enabled() && prompt && !prompt->Resolved()) prompt->Dismiss();
}

void BoolResolvablePromptBehaviour::initialize() { cameAt = Clock::Main().UnscaledTime(); }

void BoolResolvablePromptBehaviour::Event_Resolve(bool result) {
  // The start of the press counts: with `cameAt` 10 and `secondsToSee` 0.5, a press that began at
  // 10.3 is ignored even if it ends at 10.8.
  if (platform::PressStartTime() >= cameAt + secondsToSee) ResolvablePromptBehaviour::Event_Resolve(result);
}

// Takes a Ref, because the object may be destroyed during the animation. Without an animation, the
// event is raised at once.
Steps<Wait> PromptAnims::animate(Ref<PromptAnims> self, bool open) {
  if (auto* animation = self ? self->Object().Find<BoolBlockingAnimation>() : nullptr)
    co_yield Each(animation->SetAndBlock(open));
  if (self) (open ? self->onOpen : self->onClose).Raise();
}

DESCRIBE_RECORD(DismissablePromptBehaviour, void, OPERATION(Event_Dismiss, "Event_Dismiss"))
DESCRIBE_RECORD(BoolResolvablePromptBehaviour, void, MEMBER(secondsToSee, "secondsToSee"),
                OPERATION(Event_Resolve, "Event_Resolve"))
DESCRIBE_RECORD(IntResolvablePromptBehaviour, void, OPERATION(Event_Resolve, "Event_Resolve"))
DESCRIBE_RECORD(StringResolvablePromptBehaviour, void, OPERATION(Event_Resolve, "Event_Resolve"))
DESCRIBE_RECORD(PromptAnims, void, MEMBER(onOpen, "onOpen"), MEMBER(onClose, "onClose"))
DESCRIBE_RECORD(PromptOptions, void, MEMBER(shouldBlockInputContext, "shouldBlockInputContext"))

}  // namespace client::ui
