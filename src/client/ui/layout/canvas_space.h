#pragma once

#include "client/core/scene/placement.h"
#include "client/core/scene/screen_rect.h"
#include "client/ui/ui.h"
#include "platform/scene/canvas.h"

// Between the screen, in pixels from its lower left corner, and a canvas, in its units from its centre. The two ways
// agree only for a canvas that covers the whole screen.

namespace client::ui::UGUIUtil {

vec2 ScreenPointToCanvasPoint(vec2 screenPoint, Canvas& canvas);
Rect ScreenRectToCanvasRect(const ScreenRect& screenRect, Canvas& canvas);
ScreenRect CanvasRectToScreenRect(const Rect& canvasRect, Canvas& canvas);
// A length has no origin.
vec2 CanvasVectorToScreenVector(vec2 canvasVector, Canvas& canvas);

// A box in the space of `place`, as it lies on the canvas. One that is turned over has a negative size.
Rect GetBoundsAsCanvasRect(const Bounds& box, const GlobalTransform& place, Canvas& canvas);

// What something covers of the screen: on a canvas over everything, or else where a camera shows it largest.
ScreenRect GetVisibleScreenRect(const ComponentBounds& bounds);

// The centre nearest to its own at which an element lies within a boundary; the boundary's own on an axis on which it
// doesn't fit.
vec2 PositionRectWithinRect(const ScreenRect& element, const ScreenRect& boundary);
// How far an element sticks out of a boundary: to the left and downwards it is negative. One that doesn't fit throws,
// or else tells how far the centres are apart.
vec2 GetScreenRectOutOfBoundsDimensions(const ScreenRect& element, const ScreenRect& boundary,
                                        bool overExtendFailsSilently);

}  // namespace client::ui::UGUIUtil
