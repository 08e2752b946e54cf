#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/content/font.h"
#include "platform/content/picture.h"
#include "platform/geometry.h"

namespace platform {

// How a piece of text looks.
struct TextLook {
  FontPtr font;
  float size = 24;
  FontStyle style;
  std::optional<Color> color;  // none: that of the whole text
  friend bool operator==(const TextLook&, const TextLook&) = default;
};

// A piece of text in one look, or a picture in its place.
struct TextPiece {
  std::size_t begin = 0;  // where it stands in the text with its tags
  std::string_view text;
  TextLook look;
  PicturePtr picture;
  std::string_view link;  // what the link around it leads to, or empty
};

// Takes a text with tags apart. The pieces refer to the text.
//
//   <b> <i>                      bold, italic
//   <color=fox> <color=#ff8800>  a colour of the palette, by number, or one of the everyday names: red, yellow ...
//   <size=30> <size=120%>        also relative to the size around it
//   <style=ai>                   a text style
//   <sprite name="torch">        a picture of `icons`, or else of the folder ui/icons
//   <link=battles>               for those who ask what was clicked: Label::LinkAt()
//   <br> <lt>                    a new line; a "<" that begins no tag
//
// All but the last two and the sprite end with </b>, </color> and so on, or with the text. What is no tag stays as it
// is.
std::vector<TextPiece> ParseRichText(std::string_view text, const TextLook& look, const PictureSheet* icons);

// What others have written, such as a name, in the form in which a text with tags shows it letter for letter.
std::string AsPlainText(std::string_view text);

}  // namespace platform
