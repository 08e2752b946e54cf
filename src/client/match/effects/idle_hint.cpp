#include "client/match/effects/idle_hint.h"

#include "client/core/scene/or_throw.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"

namespace client::match {

void HintOnIdleTurn::dirtyUpdate() {
  isIdle = false;
  int choices = -1;
  const bool hasUndo = Model()->HasUndo(&choices);
  if (choices != (hasUndo ? 1 : 0)) {
    counter.Stop();
  } else if (counter.Ended()) {
    counter = Start(showLater());
  }
}

Steps<Wait> HintOnIdleTurn::showLater() {
  co_yield Seconds{inactiveDelay};
  isIdle = true;
}

// Hides the hint while the phase button is disabled, for example because the player has put aside a question in a
// battle.
void HintOnIdleTurn::update() {
  if (hint) hint->SetActive(isIdle && OrThrow(Object().Find<Button>()).IsInteractable());
}

DESCRIBE_RECORD(HintOnIdleTurn, void, MEMBER(inactiveDelay, "inactiveDelay"), MEMBER(hint, "hint"))

}  // namespace client::match
