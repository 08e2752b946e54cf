#pragma once

#include <cstdint>
#include <future>
#include <vector>

#include "platform/content/picture.h"
#include "platform/drawing/texture.h"

namespace platform {

// A picture that takes too long to be drawn within a frame: a map, a landscape. Other threads draw it as large as it is
// needed, and halve it again and again; it is drawn anew only when a close-up needs twice as much.
class LargePicture {
 public:
  // Whether a picture is one of these, whatever size it is shown at: so it never changes its ways before one's eyes.
  static bool Is(const Picture& picture);
  // Whether the last frame went without one, since it is still being drawn.
  static bool IsAwaited();

  // No texture will be wider or higher than `limit`.
  LargePicture(const Picture& picture, int limit);

  // The best that there is for showing all of it on so many pixels; none at first. Starts on a better one where needed,
  // and where it `mayGrow`.
  TexturePtr For(vec2 pixels, bool mayGrow);
  // The least that there is; none at first.
  TexturePtr Coarse() const { return halvings.empty() ? nullptr : halvings.back(); }

  // That it takes, or will take.
  std::int64_t Pixels() const;

  bool UnderWay() const { return next.valid(); }
  // Takes over what has been drawn meanwhile, or waits for it.
  void Collect(bool wait);

 private:
  void start(int side);

  std::shared_ptr<const ImageSource> source;
  Rect crop;
  int limit;
  int longerSide = 0;  // of the largest that is there, or under way
  std::vector<TexturePtr> halvings;
  std::future<std::vector<TexturePtr>> next;
};

}  // namespace platform
