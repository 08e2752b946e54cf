/*
 * Reads palettes from JSON, and turns texts into colors. Texts with "#" are computed directly,
 * while names are looked up in "ui/palette" of Content::Main(), so a Content has to exist by then.
 */
#include "platform/content/palette.h"

#include <charconv>

#include "platform/scene/scene_json.h"

namespace platform {
namespace {

template <class Number, class... Base>
bool parse(std::string_view text, Number& value, Base... base) {
  const char* const end = text.data() + text.size();
  // The number must fill the whole text: "0.5x" is refused, because `ptr` stops at the "x".
  return std::from_chars(text.data(), end, value, base...).ptr == end && !text.empty();
}

}  // namespace

std::shared_ptr<Palette> ContentType<Palette>::Read(Content& content, const std::string& path) {
  const std::filesystem::path file = content.File(path, {".json"});
  if (file.empty()) return nullptr;
  auto palette = std::make_shared<Palette>();
  palette->colors = JSON::Parse<OrderedMap<std::string, Color>>(Content::ReadFile(file));
  return palette;
}

std::optional<Color> ParseColor(std::string_view text) {
  if (text.starts_with('#')) {
    std::uint32_t value = 0;
    if ((text.size() != 7 && text.size() != 9) || !parse(text.substr(1), value, 16)) return std::nullopt;
    // Without an opacity, the color is opaque: 0xff8800 becomes 0xff8800ff.
    if (text.size() == 7) value = value << 8 | 0xff;
    const auto part = [&](int shift) { return static_cast<float>(value >> shift & 0xff) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
  }
  const std::size_t space = text.find(' ');
  const auto palette = Content::Main().Load<Palette>("ui/palette");
  // Without a space, `space` is npos, so the whole text is the name and the opacity stays 1.
  const Color* color = palette->colors.Find(text.substr(0, space));
  float opacity = 1;
  if (!color || (space != text.npos && !parse(text.substr(space + 1), opacity))) return std::nullopt;
  if (!(opacity >= 0 && opacity <= 1)) return std::nullopt;  // also rejects "nan"
  return color->WithOpacity(opacity);
}

}  // namespace platform
