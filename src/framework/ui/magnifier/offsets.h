#pragma once

#include <vector>

#include "framework/ui/magnifier/contents.h"
#include "framework/ui/magnifier/source.h"

// A content begins in the middle of what it is about. These move it from there, in the order in which they stand on a
// controller's object and below it.

namespace framework::ui {

class ZarqContentPositionOffsetSource : public Component {
 public:
  // Changes the place of the content's root.
  virtual void OffsetContentScreenPosition(const IZarqContent& content, const IZarqSource& source,
                                           vec2& screenPosition) const = 0;
};

// By a part of the source's size, or else by units of the canvas.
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

// As the part of the screen says in which most of the source lies.
class ZarqOffsetPositionByScreenSegment final : public ZarqContentPositionOffsetSource {
 public:
  bool forTouchModeOnly = true;
  std::vector<OffsetByScreenSegment> offsetsByScreenSegments;

  void OffsetContentScreenPosition(const IZarqContent& content, const IZarqSource& source,
                                   vec2& screenPosition) const override;

  RECORD(ZarqOffsetPositionByScreenSegment);
};

// Off the source, towards the middle of the screen. One that is narrower than the source may need several attempts.
class ZarqOffsetToAvoidSourceOverlap final : public ZarqContentPositionOffsetSource {
 public:
  bool forTouchModeOnly = true;
  int maxAttempts = 1;

  void OffsetContentScreenPosition(const IZarqContent& content, const IZarqSource& source,
                                   vec2& screenPosition) const override;

  RECORD(ZarqOffsetToAvoidSourceOverlap);
};

}  // namespace framework::ui
