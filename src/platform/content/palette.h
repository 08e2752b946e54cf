#pragma once

#include <string>

#include "foundation/util/ordered_map.h"
#include "platform/content/content.h"
#include "platform/geometry.h"

namespace platform {

// The colours of the whole program by their names: content/ui/palette.json, {"paper": "#f4ead5"}. Every colour in a
// scene file may be such a name, also with an opacity: "ink 0.5".
class Palette final : public Resource {
 public:
  OrderedMap<std::string, Color> colors;
};

template <>
struct ContentType<Palette> {
  static constexpr std::string_view name = "palette";
  static std::shared_ptr<Palette> Read(Content& content, const std::string& path);
  static std::shared_ptr<Palette> Fallback() { return std::make_shared<Palette>(); }
};

// The colour that a text stands for: "#ff8800", "#ff880080", or a name of the palette. None for anything else.
std::optional<Color> ParseColor(std::string_view text);

}  // namespace platform
