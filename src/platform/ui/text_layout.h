#pragma once

#include <string>
#include <vector>

#include "platform/ui/alignment.h"
#include "platform/ui/rich_text.h"

namespace platform {

// A text in lines, with a position for each part of it. Positions are relative to the upper left corner of the area
// that the text was laid out for. Since y points upward, it is negative within the area.
class TextLayout {
 public:
  struct Options {
    float width = 0;   // of the area for the text
    float height = 0;  // of the area for the text
    bool wraps = true;
    Alignment alignment = Alignment::TopLeft;
    float lineSpacing = 1;
    bool ellipsis = false;  // three dots take the place of what doesn't fit the area
  };

  // A part of a line that is drawn in one go: text with the same look, or a picture.
  struct Run {
    std::size_t begin;  // its position in the original text, with tags like <b>
    std::string text;
    TextLook look;
    PicturePtr picture;
    std::string link;
    vec2 baseline{0};  // the left end of the baseline
    float width = 0;
  };
  struct Line {
    std::size_t firstRun = 0, endRun = 0;
    std::size_t begin = 0;  // position in the original text, with tags like <b>
    std::size_t end = 0;    // after the last character of the line
    vec2 baseline{0};
    float width = 0;
    float ascent = 0, descent = 0;
  };

  TextLayout() = default;
  TextLayout(const std::vector<TextPiece>& pieces, const TextLook& look, const Options& options);

  std::vector<Line> lines;
  std::vector<Run> runs;
  // The width and height of the text itself.
  vec2 size{0};
  // Whether a word was wider than the area, and continues on the next line.
  bool breaksWord = false;

  // The height of a picture in a text, and how far it reaches below the baseline, for letters of size 1.
  static constexpr float PictureHeight = 1.2f;
  static constexpr float PictureDescent = 0.25f;
};

}  // namespace platform
