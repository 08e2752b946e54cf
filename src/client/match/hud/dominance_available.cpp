/*
 * Sets off an animation when the number of children has grown since the last update.
 */
#include "client/match/hud/dominance_available.h"

#include <utility>

#include "platform/scene/scene_json.h"

namespace client::match {

void DominanceAvailable::DirtyUpdate() {
  const std::size_t open = Data() ? Data()->Children().size() : 0;
  // Going from 2 to 3 triggers; going from 3 to 2 only stores the count.
  if (std::exchange(previousChildCount, open) < open) dominanceAnimator->SetTrigger("DomAvailable");
}

DESCRIBE_RECORD(DominanceAvailable, void, MEMBER(dominanceAnimator, "dominanceAnimator"))

}  // namespace client::match
