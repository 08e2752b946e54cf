#pragma once

#include <string>
#include <vector>

#include "platform/ui/alignment.h"
#include "platform/ui/rich_text.h"

namespace platform {

// A text in lines, with a place for everything in it. Places count from the upper left corner of the area that the text
// was laid out for, y upwards: all of them are 0 or below.
class TextLayout {
 public:
  struct Options {
    float width = 0;   // of the area
    float height = 0;  // the same
    bool wraps = true;
    Alignment alignment = Alignment::TopLeft;
    float lineSpacing = 1;
    bool ellipsis = false;  // three dots take the place of what doesn't fit the area
  };

  // What is drawn as one.
  struct Run {
    std::size_t begin;  // where it stands in the text with its tags
    std::string text;
    TextLook look;
    PicturePtr picture;
    std::string link;
    vec2 baseline{0};  // its left end
    float width = 0;
  };
  struct Line {
    std::size_t firstRun = 0, endRun = 0;
    std::size_t begin = 0;  // in the text with its tags
    std::size_t end = 0;    // after the last character that belongs to it
    vec2 baseline{0};
    float width = 0;
    float ascent = 0, descent = 0;
  };

  TextLayout() = default;
  TextLayout(const std::vector<TextPiece>& pieces, const TextLook& look, const Options& options);

  std::vector<Line> lines;
  std::vector<Run> runs;
  // What the text covers.
  vec2 size{0};
  // A word was wider than the area, and goes on in the next line.
  bool breaksWord = false;

  // The height of a picture in a text, and how far it reaches below the baseline, for letters of size 1.
  static constexpr float PictureHeight = 1.2f;
  static constexpr float PictureDescent = 0.25f;
};

}  // namespace platform
