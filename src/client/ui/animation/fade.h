#pragma once

#include "client/ui/ui.h"
#include "platform/scene/canvas.h"

namespace client::ui {

// Changes the opacity of a group linearly from one value to another, in game time.
Steps<Wait> FadeCanvasGroup(Ref<CanvasGroup> group, float from, float to, double seconds);

}  // namespace client::ui
