/*
 * Turns rich text into plain words in one pass from front to back. Each step takes a group of
 * icons, a tag or a single character off the front of the text, so the loop always ends.
 */
#include "client/terminal/plain_text.h"

#include "foundation/localization/localizable_text.h"
#include "foundation/util/ordered_map.h"

namespace client::terminal {
namespace {

constexpr std::string_view iconBegin = "<sprite name=\"";
constexpr std::string_view iconEnd = "\">";

bool startsWithIcon(std::string_view text) { return text.starts_with(iconBegin) && text.find(iconEnd) != text.npos; }

// Removes the icons at the beginning of the text, with the commas and spaces between them, and counts them.
OrderedMap<std::string, int> takeIcons(std::string_view& text) {
  OrderedMap<std::string, int> counts;
  for (std::string_view rest = text; startsWithIcon(rest);) {
    rest.remove_prefix(iconBegin.size());
    const std::string_view name = rest.substr(0, rest.find(iconEnd));
    ++counts[name];
    // `text` moves past the icon only, while `rest` also skips commas and spaces to look for
    // another one. Separators after the last icon therefore stay in the text.
    text = rest.substr(std::min(name.size() + iconEnd.size(), rest.size()));
    rest = text.substr(std::min(text.find_first_not_of(", "), text.size()));
  }
  return counts;
}

std::string inWords(const OrderedMap<std::string, int>& icons) {
  std::string words;
  std::size_t left = icons.size();
  for (const auto& [name, count] : icons) {
    words += LocalizableTextVariables("icon." + name + (count > 1 ? ".many" : ""), {"[X]", count}).DisplayText();
    // With three icons, `left` is 2 after the first, which adds a comma, then 1, which adds the
    // word for "and", then 0, which adds nothing.
    if (--left > 0) words += left > 1 ? ", " : " " + LocalizableText("story.and").DisplayText() + " ";
  }
  return words;
}

}  // namespace

std::string PlainText(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    if (startsWithIcon(text)) {
      plain += inWords(takeIcons(text));
    } else if (text.front() == '<' && text.find('>') != text.npos) {
      text.remove_prefix(text.find('>') + 1);
    } else {
      plain += text.front();
      text.remove_prefix(1);
    }
  }
  return plain;
}

}  // namespace client::terminal
