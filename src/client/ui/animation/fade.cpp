/*
 * Fades a canvas group through a callback for Tween(), which does nothing once the group is gone.
 */
#include "client/ui/animation/fade.h"

#include <cmath>

#include "platform/animation/tween.h"

namespace client::ui {

Steps<Wait> FadeCanvasGroup(Ref<CanvasGroup> group, float from, float to, double seconds) {
  const auto fade = [=](float way) {
    if (group) group->alpha = std::lerp(from, to, way);
  };
  return Tween(seconds, fade, Ease::Linear);
}

}  // namespace client::ui
