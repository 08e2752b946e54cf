/*
 * Turns text with tags into pieces that each have one look. The parser scans for tags, closes the
 * current piece before each candidate, and keeps the open tags in a list from which it rebuilds
 * the look when one of them ends. Pieces and tags are views into the caller's text, so nothing is
 * copied while parsing. Two helpers work on the raw text instead: one strips color tags, the other
 * escapes "<" so that the parser gives it back as a letter.
 */
#include "platform/ui/rich_text.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "platform/content/palette.h"
#include "platform/ui/text_styles.h"

namespace platform {
namespace {

constexpr std::pair<std::string_view, std::string_view> everydayColors[] = {
    {"black", "#000000"},  {"white", "#ffffff"},      {"grey", "#808080"},     {"red", "#e5483a"},
    {"green", "#3f9142"},  {"lightgreen", "#8fd67a"}, {"blue", "#3f76c9"},     {"lightblue", "#8cc5e8"},
    {"yellow", "#f2c53d"}, {"orange", "#ee8a2e"},     {"darkblue", "#24418c"}, {"purple", "#7d4a9e"},
};

std::optional<Color> colorNamed(std::string_view name) {
  // The everyday names are tried first, so they win over anything that ParseColor() would make of
  // the same word.
  const auto* everyday = std::ranges::find(everydayColors, name, &std::pair<std::string_view, std::string_view>::first);
  return ParseColor(everyday == std::end(everydayColors) ? name : everyday->second);
}

// The maximum number of tags that may be open at once. The parser goes through all open tags for each piece of the
// text, so too many would make it slow.
constexpr std::size_t mostOpen = 32;

struct Tag {
  std::string_view name;
  std::string_view value;
};

// Applies a tag to `look`. Returns false if the tag is unknown or has an invalid value.
bool apply(const Tag& tag, TextLook& look) {
  if (tag.name == "link") return true;
  if (tag.name == "b") return look.style.bold = true;
  if (tag.name == "i") return look.style.italic = true;
  if (tag.name == "color") return (look.color = colorNamed(tag.value)).has_value();
  if (tag.name == "size") {
    float size = 0;
    const char* const end = tag.value.data() + tag.value.size();
    const auto [rest, error] = std::from_chars(tag.value.data(), end, size);
    // Written this way round, the test also rejects NaN, which from_chars() can parse.
    if (error != std::errc() || !(size > 0)) return false;
    // A percentage refers to the size around the tag: at 24, "120%" gives 28.8, and a second one
    // inside it multiplies again. Any ending other than exactly "%" is ignored, so "30px" means
    // 30.
    look.size = std::min(std::string_view(rest, end) == "%" ? look.size * size / 100 : size, LargestLetters);
    return true;
  }
  if (tag.name == "style") {
    const auto styles = TextStyles::Main();
    const TextStyle* style = styles->styles.Find(tag.value);
    if (!style) return false;
    // A style changes only what it sets. The rest stays as the surrounding tags made it.
    if (style->font) look.font = style->font;
    if (style->color) look.color = style->color;
    look.size = style->size.value_or(look.size);
    look.style.bold = style->bold.value_or(look.style.bold);
    look.style.italic = style->italic.value_or(look.style.italic);
    return true;
  }
  return false;
}

// Splits the inside of a tag, such as `color=#ff8800` or `sprite name="torch"`, into its name and its value.
Tag parseTag(std::string_view text) {
  // The name ends at the first space or "=", but the value starts after the first "=". So `sprite
  // name="torch"` gives "sprite" and "torch", and the word "name" is never looked at.
  const std::size_t end = std::min(text.find_first_of("= "), text.size());
  Tag tag{text.substr(0, end), {}};
  const std::size_t equals = text.find('=');
  if (equals == text.npos) return tag;
  tag.value = text.substr(equals + 1);
  if (tag.value.size() >= 2 && tag.value.front() == '"' && tag.value.back() == '"')
    tag.value = tag.value.substr(1, tag.value.size() - 2);
  return tag;
}

PicturePtr iconNamed(std::string_view name, const PictureSheet* icons) {
  if (PicturePtr icon = icons ? icons->Find(name) : nullptr) return icon;
  return Content::Main().Load<Picture>("ui/icons/" + std::string(name));
}

class Parser {
 public:
  Parser(std::string_view text, const TextLook& look, const PictureSheet* icons)
      : text(text), plain(look), look(look), icons(icons) {}

  std::vector<TextPiece> Parse() {
    std::size_t place = 0;
    while ((place = text.find('<', place)) != text.npos) {
      const std::size_t end = text.find_first_of("<>", place + 1);
      if (end == text.npos) break;
      // A "<" that meets another "<" before any ">" is plain text. In "a < b<b>c", the scan skips
      // from 2 to 5, and "a < b" stays one piece.
      if (text[end] == '<') {
        place = end;
        continue;
      }
      // The text before the tag must become a piece first, while `look` is still the one that
      // applies to it.
      flush(place);
      if (take(parseTag(text.substr(place + 1, end - place - 1)), place)) {
        begin = place = end + 1;
      } else {
        // The rejected "<" stays in the next piece, since `begin` already points to it. Stepping
        // past it keeps the loop from finding it again.
        ++place;
      }
    }
    flush(text.size());
    return std::move(pieces);
  }

 private:
  // Adds the text between `begin` and `end` as a piece, unless it is empty. The next piece begins at `end`.
  void flush(std::size_t end) {
    if (end > begin) add({begin, text.substr(begin, end - begin)});
    begin = end;
  }

  void add(TextPiece piece) {
    piece.look = look;
    // The tags are in the order in which they were opened, so the innermost link wins.
    for (const Tag& tag : open)
      if (tag.name == "link") piece.link = tag.value;
    pieces.push_back(std::move(piece));
  }

  // Handles a tag at this place. Returns false if it isn't a valid tag.
  bool take(const Tag& tag, std::size_t place) {
    if (tag.name == "br") {
      add({place, "\n"});
    } else if (tag.name == "lt") {
      // Takes the "<" of the tag itself, so that this piece is a view into the text too.
      add({place, text.substr(place, 1)});
    } else if (tag.name == "sprite" && !tag.value.empty()) {
      add({.begin = place, .picture = iconNamed(tag.value, icons)});
    } else if (tag.name.starts_with('/')) {
      // Searches backwards, so an end tag closes the innermost open tag of its name, even if
      // others were opened after it.
      const auto last = std::ranges::find(open.rbegin(), open.rend(), tag.name.substr(1), &Tag::name);
      if (last == open.rend()) return false;
      open.erase(std::next(last).base());
      // A relative size can't simply be undone, so the look is built anew from the remaining tags.
      // After "<b><i></b>", the text is still italic.
      look = plain;
      for (const Tag& still : open) apply(still, look);
    } else {
      if (open.size() == mostOpen || !apply(tag, look)) return false;
      open.push_back(tag);
    }
    return true;
  }

  std::string_view text;
  const TextLook plain;
  TextLook look;
  const PictureSheet* const icons;
  std::vector<Tag> open;
  // Where the text begins that isn't in a piece yet.
  std::size_t begin = 0;
  std::vector<TextPiece> pieces;
};

}  // namespace

std::vector<TextPiece> ParseRichText(std::string_view text, const TextLook& look, const PictureSheet* icons) {
  return Parser(text, look, icons).Parse();
}

std::string WithoutColors(std::string text) {
  for (const std::string_view tag : {"<color=", "</color"}) {
    // After an erasure, the rest of the text has moved up to `at`, so the search goes on from the
    // same place.
    for (std::size_t at = text.find(tag); at != std::string::npos; at = text.find(tag, at))
      text.erase(at, std::min(text.find('>', at), text.size()) - at + 1);
  }
  return text;
}

std::string AsPlainText(std::string_view text) {
  std::string escaped;
  for (const char letter : text) {
    escaped += letter;
    // "<b>" becomes "<lt>b>", which the parser shows as "<b>". A ">" needs no escape, because it
    // means nothing without a "<" before it.
    if (letter == '<') escaped += "lt>";
  }
  return escaped;
}

}  // namespace platform
