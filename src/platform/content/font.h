#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/content/content.h"

namespace platform {

struct FontStyle {
  bool bold = false;
  bool italic = false;
  friend bool operator==(const FontStyle&, const FontStyle&) = default;
};

// A font with its styles. A file of content/ lists font files by name for each style. The first one that is installed,
// or lies in the same folder, is used:
//
//   {"regular": ["Lato-Regular.ttf", "DejaVuSans.ttf"], "bold": [...], "italic": [...], "boldItalic": [...],
//    "others": "fonts/others"}
//
// All measures have the unit of `size`, and are exactly proportional to it, so a layout is the same at every
// resolution.
class Font final : public Resource {
 public:
  Font();
  ~Font() override;

  // Returns the width of a text of one line, including spaces at its end.
  float Width(std::string_view text, float size, FontStyle style = {}) const;
  // The distances from the baseline to the top and to the bottom of a line; both are positive.
  float Ascent(float size) const;
  float Descent(float size) const;

  // The font for characters that this one lacks, such as those of other scripts, or nullptr. Code that lays out a text
  // has to divide it between both fonts.
  std::shared_ptr<const Font> others;
  bool Has(char32_t character) const;

  // Only for code that draws text.
  struct Faces;
  const std::unique_ptr<Faces> faces;
};
using FontPtr = std::shared_ptr<const Font>;

// Returns whether any font is installed that has letters.
bool HasFonts();

template <>
struct ContentType<Font> {
  static constexpr std::string_view name = "font";
  static std::shared_ptr<Font> Read(Content& content, const std::string& path);
  static std::shared_ptr<Font> Fallback();
};

}  // namespace platform
