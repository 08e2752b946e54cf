#pragma once

#include <cstdint>
#include <future>
#include <vector>

#include "platform/content/picture.h"
#include "platform/drawing/texture.h"

namespace platform {

// A picture that takes too long to be drawn within a frame, such as a map or a landscape. Other threads draw it as
// large as needed, and make copies, each half the size of the one before. It is drawn again only when a close-up needs
// more pixels.
class LargePicture {
 public:
  // Returns whether this class should draw the picture. The result doesn't depend on the size at which the picture is
  // shown, so zooming never changes how it is drawn.
  static bool Is(const Picture& picture);
  // Returns whether a large picture wasn't ready in the last frame. That frame showed nothing in its place, or only a
  // blur of colors.
  static bool IsAwaited();

  // No texture will be wider or higher than `limit`.
  LargePicture(const Picture& picture, int limit);

  // Returns the best texture so far for showing the whole picture on this many pixels, or nullptr if there is none yet.
  // If a larger texture is needed, starts to draw it. If `mayGrow` is false, this only happens while there is no
  // texture at all, and the new one is small.
  TexturePtr For(vec2 pixels, bool mayGrow);
  // Returns the smallest texture; nullptr at first.
  TexturePtr Coarse() const { return halvings.empty() ? nullptr : halvings.back(); }

  // Returns how many pixels all of its textures have, or will have when the next ones are ready.
  std::int64_t Pixels() const;

  bool UnderWay() const { return next.valid(); }
  // Takes over the textures that other threads have drawn. If `wait` is true, waits until they are ready.
  void Collect(bool wait);

 private:
  void start(int side);

  std::shared_ptr<const ImageSource> source;
  Rect crop;
  int limit;
  int longerSide = 0;  // of the largest texture, even if it is still being drawn
  std::vector<TexturePtr> halvings;
  std::future<std::vector<TexturePtr>> next;
};

}  // namespace platform
