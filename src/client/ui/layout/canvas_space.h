#pragma once

#include "client/core/scene/screen_rect.h"
#include "client/ui/ui.h"
#include "platform/scene/canvas.h"

// Between the screen, in pixels from its lower left corner, and a canvas, in its units from its centre. The two ways
// agree only for a canvas that covers the whole screen.

namespace client::ui::UGUIUtil {

vec2 ScreenPointToCanvasPoint(vec2 screenPoint, Canvas& canvas);
Rect ScreenRectToCanvasRect(const ScreenRect& screenRect, Canvas& canvas);
ScreenRect CanvasRectToScreenRect(const Rect& canvasRect, Canvas& canvas);

// The centre nearest to its own at which an element lies within a boundary; the boundary's own on an axis on which it
// doesn't fit.
vec2 PositionRectWithinRect(const ScreenRect& element, const ScreenRect& boundary);

}  // namespace client::ui::UGUIUtil
