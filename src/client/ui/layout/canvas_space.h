#pragma once

#include "client/core/scene/placement.h"
#include "client/core/scene/screen_rect.h"
#include "client/ui/ui.h"
#include "platform/scene/canvas.h"

// Converts between the screen, in pixels from its lower left corner, and a canvas, in its units from its center. The
// two directions are only exact inverses for a canvas that covers the whole screen.

namespace client::ui::UGUIUtil {

vec2 ScreenPointToCanvasPoint(vec2 screenPoint, Canvas& canvas);
Rect ScreenRectToCanvasRect(const ScreenRect& screenRect, Canvas& canvas);
ScreenRect CanvasRectToScreenRect(const Rect& canvasRect, Canvas& canvas);
// Converts a length, for which the origins don't matter.
vec2 CanvasVectorToScreenVector(vec2 canvasVector, Canvas& canvas);

// Returns the rectangle on the canvas from the minimum to the maximum corner of `box`, which is in the local space of
// an object at `place`. If the object is rotated, the maximum may be to the left of the minimum or below it. The width
// or height is then negative.
Rect GetBoundsAsCanvasRect(const Bounds& box, const GlobalTransform& place, Canvas& canvas);

// Returns the rectangle on the screen that an object covers. If several cameras show the object, returns the largest of
// the parts that they show. On a canvas without a camera, the rectangle may extend beyond the screen.
ScreenRect GetVisibleScreenRect(const ComponentBounds& bounds);

// Returns where the center of `element` has to be moved, so that `element` lies within `boundary`. The move is as short
// as possible. On an axis on which `element` is too large, it is centered.
vec2 PositionRectWithinRect(const ScreenRect& element, const ScreenRect& boundary);
// Returns how far `element` extends beyond `boundary` on each axis. The value is 0 if it doesn't, and negative if it
// extends beyond the left or the lower side. If `element` is larger than `boundary` on an axis, this throws. With
// `overExtendFailsSilently`, it instead returns the distance from the center of `boundary` to that of `element` on this
// axis.
vec2 GetScreenRectOutOfBoundsDimensions(const ScreenRect& element, const ScreenRect& boundary,
                                        bool overExtendFailsSilently);

}  // namespace client::ui::UGUIUtil
