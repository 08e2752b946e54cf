/*
 * Implements three ways to move an enlarged view: by a fixed offset, by the offset of the screen
 * part that the source overlaps most, and sideways off the source. They add to the position they
 * are given, so their effects build on one another in the order of the calls. The last one also
 * asks the content for its area at the position reached so far, and therefore needs active
 * content.
 */
#include "framework/ui/magnifier/offsets.h"

#include "client/core/scene/or_throw.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/layout/canvas_space.h"
#include "platform/scene/scene_json.h"

namespace framework::ui {
namespace {

// A factored offset of (0.5, 0) and a source of 200 by 100 pixels give (100, 0). Otherwise, the
// component must be on a canvas, whose units are converted to pixels.
vec2 offsetInPixels(const Component& component, vec2 offset, bool isFactored, const IZarqSource& source) {
  return isFactored ? offset * source.GetCurrentScreenRect().Size()
                    : UGUIUtil::CanvasVectorToScreenVector(offset, OrThrow(CanvasOf(component.Object())));
}

// Returns true if the caller should do nothing: its offset is limited to touch, but there is a
// cursor.
bool isForFingersOnly(bool forTouchModeOnly) { return forTouchModeOnly && InputManager::Find().Cursor(); }

}  // namespace

void ZarqOffsetSimple::OffsetContentScreenPosition(const IZarqContent&, const IZarqSource& source,
                                                   vec2& screenPosition) const {
  screenPosition += offsetInPixels(*this, zarqPositionOffset, offsetIsFactored, source);
}

void ZarqOffsetPositionByScreenSegment::OffsetContentScreenPosition(const IZarqContent&, const IZarqSource& source,
                                                                    vec2& screenPosition) const {
  if (isForFingersOnly(forTouchModeOnly)) return;
  const ScreenRect about = source.GetCurrentScreenRect();
  const OffsetByScreenSegment* best = nullptr;
  float most = 0;
  for (const OffsetByScreenSegment& segment : offsetsByScreenSegments) {
    if (!segment.screenSegmentRect) continue;
    const vec2 common = ScreenAreaOf(*segment.screenSegmentRect).Intersection(about).Size();
    // Starting from 0, this rules out segments that don't overlap the source, and keeps the
    // earlier one on a tie. With overlaps of 0, 300 and 300 pixels, the second segment is used.
    if (common.x * common.y <= most) continue;
    most = common.x * common.y;
    best = &segment;
  }
  if (best) screenPosition += offsetInPixels(*this, best->offset, best->offsetIsFactored, source);
}

void ZarqOffsetToAvoidSourceOverlap::OffsetContentScreenPosition(const IZarqContent& content, const IZarqSource& source,
                                                                 vec2& screenPosition) const {
  if (isForFingersOnly(forTouchModeOnly)) return;
  const ScreenRect about = source.GetCurrentScreenRect();
  const bool isLeft = about.Center().x < OrThrow(CanvasOf(Object())).Root().PixelRect().Center().x;
  for (int attempt = 0; attempt < maxAttempts; ++attempt) {
    const ScreenRect own = content.GetScreenAreaOccupiedAtRootPosition(screenPosition);
    const ScreenRect common = own.Intersection(about);
    if (common.Width <= 0) return;
    // Moves the view's near edge to the far end of the overlap. With a source on the left from x =
    // 0 to 100 and a view from 40 to 160, the overlap ends at 100, so the view moves by 60 and
    // starts at 100. On the right, the shift is negative.
    screenPosition.x += isLeft ? common.Right() - own.Left() : common.Left() - own.Right();
  }
}

DESCRIBE_RECORD(ZarqOffsetSimple, void, MEMBER(zarqPositionOffset, "zarqPositionOffset"),
                MEMBER(offsetIsFactored, "offsetIsFactored"))
DESCRIBE_RECORD(OffsetByScreenSegment, void, MEMBER(screenSegmentRect, "screenSegmentRect"), MEMBER(offset, "offset"),
                MEMBER(offsetIsFactored, "offsetIsFactored"))
DESCRIBE_RECORD(ZarqOffsetPositionByScreenSegment, void, MEMBER(forTouchModeOnly, "forTouchModeOnly"),
                MEMBER(offsetsByScreenSegments, "offsetsByScreenSegments"))
DESCRIBE_RECORD(ZarqOffsetToAvoidSourceOverlap, void, MEMBER(forTouchModeOnly, "forTouchModeOnly"),
                MEMBER(maxAttempts, "maxAttempts"))

}  // namespace framework::ui
