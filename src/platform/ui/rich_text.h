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
  std::optional<Color> color;  // nullopt for the color of the whole text
  friend bool operator==(const TextLook&, const TextLook&) = default;
};

// A piece of text that has the same look throughout, or a picture.
struct TextPiece {
  std::size_t begin = 0;  // its position in the text with the tags
  std::string_view text;
  TextLook look;
  PicturePtr picture;
  std::string_view link;  // the target of the link that the piece belongs to, or empty
};

// Splits a text with tags into pieces. They refer to `text`, so it must outlive them.
//
//   <b> <i>                      bold, italic
//   <color=fox> <color=#ff8800>  a color of the palette, by number, or one of the everyday names: red, yellow ...
//   <size=30> <size=120%>        also relative to the size around it
//   <style=ai>                   a text style
//   <sprite name="torch">        a picture of `icons`, or else of the folder ui/icons
//   <link=battles>               a link, which Label::LinkAt() finds
//   <br> <lt>                    a new line; a "<" that begins no tag
//
// All but <sprite>, <br> and <lt> apply until their end tag, such as </b>, or to the end of the text. Anything that
// isn't a valid tag is shown as it is.
std::vector<TextPiece> ParseRichText(std::string_view text, const TextLook& look, const PictureSheet* icons);

// Removes the tags for colors, for example because the text is shown on a dark background.
std::string WithoutColors(std::string text);

// Escapes the tags in a text that others have written, such as a name, so that a label shows it letter for letter.
std::string AsPlainText(std::string_view text);

}  // namespace platform
