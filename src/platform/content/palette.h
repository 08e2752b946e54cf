#pragma once

#include <string>

#include "foundation/util/ordered_map.h"
#include "platform/content/content.h"
#include "platform/geometry.h"

namespace platform {

// The colors of the whole program by their names: content/ui/palette.json, {"paper": "#f4ead6"}. Every color in a scene
// file may be such a name, also with an opacity: "ink 0.5".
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

// Returns the color for "#ff8800", "#ff880080", a name in the palette, or such a name with an opacity ("ink 0.5").
// Returns nullopt for any other text.
std::optional<Color> ParseColor(std::string_view text);

}  // namespace platform
