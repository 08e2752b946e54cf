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

// The shapes of letters. A file of content/ names the font's files, which come from the system's packages, for each
// style a list of which the first that is installed counts:
//
//   {"regular": ["Lato-Regular.ttf", "DejaVuSans.ttf"], "bold": [...], "italic": [...], "boldItalic": [...],
//    "others": "fonts/others"}
//
// All measures are in units of the place where the text stands, and exactly proportional to the size: a layout is the
// same at every resolution.
class Font final : public Resource {
 public:
  Font();
  ~Font() override;

  // How far a piece of one line reaches. Spaces at its end count.
  float Width(std::string_view text, float size, FontStyle style = {}) const;
  // From the baseline to the top and to the bottom of the line; both are positive.
  float Ascent(float size) const;
  float Descent(float size) const;

  // The font for the characters that this one lacks, or none: for other scripts. Whoever lays out a text divides it.
  std::shared_ptr<const Font> others;
  bool Has(char32_t character) const;

  // For those who draw it.
  struct Faces;
  const std::unique_ptr<Faces> faces;
};
using FontPtr = std::shared_ptr<const Font>;

// Whether the system has any that has letters.
bool HasFonts();

template <>
struct ContentType<Font> {
  static constexpr std::string_view name = "font";
  static std::shared_ptr<Font> Read(Content& content, const std::string& path);
  static std::shared_ptr<Font> Fallback();
};

}  // namespace platform
