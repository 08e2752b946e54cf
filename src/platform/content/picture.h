#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/content/content.h"
#include "platform/geometry.h"

namespace platform {

class ImageSource;

// A picture of content/: a file (SVG, PNG or JPEG) or a part of one. SVG files are drawn again for each size at which
// they are needed, so their pictures are sharp.
//
// A folder may hold a sheet.json, which names parts of files and says more about whole ones:
//
//   {"torch": {"file": "items.svg", "crop": [0, 0, 64, 64]},          left, top, width, height
//    "frame": {"border": [12, 12, 12, 12], "pivot": [0.5, 0]}}        left, right, top, bottom
//
// Each entry is then a picture of that folder: "icons/torch".
class Picture final : public Resource {
 public:
  std::shared_ptr<const ImageSource> source;
  // The part of the source that the picture shows, in the source's own units, from the upper left corner.
  Rect crop;
  // The widths of the borders that keep their size when the picture is stretched as a frame: left, right, top, bottom.
  vec4 border{0};
  // The point of the picture that is placed at the origin of its object, as a fraction from the lower left corner.
  vec2 pivot{0.5f};
  // How many units of the picture are as long as one unit of the world.
  float unitsPerWorldUnit = 100;

  // In the source's own units, such as the pixels of a PNG file.
  vec2 Size() const { return crop.Size(); }

  // Returns a downloaded picture from the bytes of a PNG or JPEG file. Throws if they are anything else, or if the
  // picture is too large.
  static std::shared_ptr<const Picture> FromBytes(std::string bytes);
  // Returns the picture as a PNG file, with one pixel for each unit, or fewer if a side would be longer than 2048
  // pixels.
  std::string ToPng() const;
};
using PicturePtr = std::shared_ptr<const Picture>;

// All pictures of a folder. Load<PictureSheet>("icons")->Find("torch") returns the picture "icons/torch".
class PictureSheet final : public Resource {
 public:
  std::vector<PicturePtr> pictures;

  // Returns nullptr if there is no picture of this name.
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
