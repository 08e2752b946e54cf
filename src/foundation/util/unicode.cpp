/*
 * Both functions convert to UTF-16, test each unit by itself against tables, and convert back.
 */
#include "foundation/util/unicode.h"

#include <algorithm>
#include <span>

#include "foundation/util/unicode_tables.h"
#include "foundation/util/utf16.h"

namespace foundation {
namespace {

using namespace unicode_tables;

// The ranges must be sorted and disjoint: only the first one that ends at or after the unit can
// contain it.
bool isIn(std::span<const Range> ranges, char16_t unit) {
  const auto range = std::ranges::lower_bound(ranges, unit, {}, &Range::last);
  return range != ranges.end() && range->first <= unit;
}

char16_t withoutMarks(char16_t unit) {
  // Spaces separate the groups of the table, and each group begins with its plain character. In
  // "eéè aáà", "á" leads back to the space and so to "a". ASCII is left out, or a space would
  // match a separator.
  const std::size_t place = unit < 0x80 ? markedCharacters.npos : markedCharacters.find(unit);
  return place == markedCharacters.npos ? unit : markedCharacters[markedCharacters.rfind(u' ', place) + 1];
}

}  // namespace

std::string RemoveDiacritics(std::string_view text) {
  std::u16string units = ToUtf16(text);
  std::erase_if(units, [](char16_t unit) { return isIn(nonSpacingMarks, unit); });
  std::ranges::transform(units, units.begin(), withoutMarks);
  return ToUtf8(units);
}

std::string RemoveUnicodeFormatting(std::string_view text) {
  std::u16string units = ToUtf16(text);
  units.erase(units.begin(), std::ranges::find_if(units, [](char16_t unit) { return !isIn(formats, unit); }));
  return ToUtf8(units);
}

}  // namespace foundation
