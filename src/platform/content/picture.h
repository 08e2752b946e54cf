#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/content/content.h"
#include "platform/geometry.h"

namespace platform {

class ImageSource;

// A picture of content/: a file (SVG, PNG or JPEG) or a part of one. SVG files are drawn anew for each size at which
// they are needed, so their pictures are sharp at any.
//
// A folder may hold a sheet.json, which names parts of files and says more about whole ones:
//
//   {"torch": {"file": "items.svg", "crop": [0, 0, 64, 64]},          left, top, width, height
//    "frame": {"border": [12, 12, 12, 12], "pivot": [0.5, 0]}}        left, right, top, bottom
//
// Each is then a picture of that folder: "icons/torch".
class Picture final : public Resource {
 public:
  std::shared_ptr<const ImageSource> source;
  // Its part of the source, in the source's own units, from the upper left corner.
  Rect crop;
  // How wide the edges are that keep their size when the picture is stretched as a frame: in the order left, right,
  // top, bottom.
  vec4 border{0};
  // The point of it that stands at the origin of its object, as a fraction from the lower left corner.
  vec2 pivot{0.5f};
  // How many of its units make one unit of the world.
  float unitsPerWorldUnit = 100;

  // In units of a canvas.
  vec2 Size() const { return crop.Size(); }

  // A picture that was downloaded, from the bytes of a PNG or JPEG file. Throws when they are no such picture, or one
  // of absurd size.
  static std::shared_ptr<const Picture> FromBytes(std::string bytes);
  // The bytes of a PNG file that shows it: a pixel for each unit, and less than that where a side is longer than 2048.
  std::string ToPng() const;
};
using PicturePtr = std::shared_ptr<const Picture>;

// The pictures of a folder, by their names in it. Load<PictureSheet>("icons") knows "torch".
class PictureSheet final : public Resource {
 public:
  std::vector<PicturePtr> pictures;

  // None when there is none of this name.
  PicturePtr Find(std::string_view name) const;
};

template <>
struct ContentType<Picture> {
  static constexpr std::string_view name = "picture";
  static std::shared_ptr<Picture> Read(Content& content, const std::string& path);
  static std::shared_ptr<Picture> Fallback();
};
template <>
struct ContentType<PictureSheet> {
  static constexpr std::string_view name = "picture sheet";
  static std::shared_ptr<PictureSheet> Read(Content& content, const std::string& path);
  static std::shared_ptr<PictureSheet> Fallback();
};

}  // namespace platform
