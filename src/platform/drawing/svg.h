#pragma once

#include <memory>
#include <string_view>

#include "platform/geometry.h"

struct SDL_Surface;

namespace platform {

// A parsed SVG file. Only one thread at a time may use it.
class Svg {
 public:
  // Throws std::runtime_error when the text is no SVG file, or one without a size.
  explicit Svg(std::string_view text);

  const vec2& Size() const { return size; }
  // Fills an empty surface with a part of the picture, in units from its upper left corner. The resulting colors are
  // multiplied by their opacity. Throws std::runtime_error if drawing fails.
  void Draw(const Rect& part, SDL_Surface& surface) const;

 private:
  std::shared_ptr<void> handle;
  vec2 size{0};
};

}  // namespace platform
