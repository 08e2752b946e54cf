#include "client/match/effects/idle_hint.h"

#include "client/core/scene/or_throw.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"

namespace client::match {

void HintOnIdleTurn::dirtyUpdate() {
  if (!hint) return;
  hint->SetActive(false);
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
  // In a battle it is off while the question is put aside.
  co_yield Until{[this] { return OrThrow(Object().Find<Button>()).IsInteractable(); }};
  if (hint) hint->SetActive(true);
}

DESCRIBE_RECORD(HintOnIdleTurn, void, MEMBER(inactiveDelay, "inactiveDelay"), MEMBER(hint, "hint"))

}  // namespace client::match
