#pragma once

#include <vector>

#include "framework/ui/magnifier/contents.h"
#include "framework/ui/magnifier/source.h"

// A magnifier first centers its enlarged view (the content) on the original object (the source). Then the components in
// this file move the view, one after the other. They belong on the ZarqContentHandler's object or below it.

namespace framework::ui {

class ZarqContentPositionOffsetSource : public Component {
 public:
  // Moves the enlarged view by changing `screenPosition`.
  virtual void OffsetContentScreenPosition(const IZarqContent& content, const IZarqSource& source,
                                           vec2& screenPosition) const = 0;
};

// Moves the enlarged view by a multiple of the original object's size or, without `offsetIsFactored`, by units of the
// canvas.
class ZarqOffsetSimple final : public ZarqContentPositionOffsetSource {
 public:
  vec2 zarqPositionOffset{0};
  bool offsetIsFactored = false;

  void OffsetContentScreenPosition(const IZarqContent& content, const IZarqSource& source,
                                   vec2& screenPosition) const override;

  RECORD(ZarqOffsetSimple);
};

struct OffsetByScreenSegment {
  Ref<SceneObject> screenSegmentRect;
  vec2 offset{0};
  bool offsetIsFactored = true;

  RECORD(OffsetByScreenSegment);
};

// Moves the enlarged view by an offset that depends on where the original object is on the screen.
// `offsetsByScreenSegments` has an offset for each part of the screen. The offset of the part that contains most of the
// object is used.
class ZarqOffsetPositionByScreenSegment final : public ZarqContentPositionOffsetSource {
 public:
  bool forTouchModeOnly = true;
  std::vector<OffsetByScreenSegment> offsetsByScreenSegments;

  void OffsetContentScreenPosition(const IZarqContent& content, const IZarqSource& source,
                                   vec2& screenPosition) const override;

  RECORD(ZarqOffsetPositionByScreenSegment);
};

// Moves the enlarged view sideways, towards the middle of the screen, so that it doesn't cover the original object.
// Each attempt moves a narrow view only by its own width, so a wide object may need several attempts.
class ZarqOffsetToAvoidSourceOverlap final : public ZarqContentPositionOffsetSource {
 public:
  bool forTouchModeOnly = true;
  int maxAttempts = 1;

  void OffsetContentScreenPosition(const IZarqContent& content, const IZarqSource& source,
                                   vec2& screenPosition) const override;

  RECORD(ZarqOffsetToAvoidSourceOverlap);
};

}  // namespace framework::ui
