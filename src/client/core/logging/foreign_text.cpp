/*
 * Copies foreign text run by run, hides long runs that look like tokens, turns control characters
 * into spaces, and then shortens the result.
 */
#include "client/core/logging/foreign_text.h"

#include <algorithm>
#include <cstddef>

#include "foundation/util/text.h"

namespace client::core {
namespace {

// In characters.
constexpr std::size_t longestLine = 200, longestWord = 20;
constexpr std::size_t mostBytesOfOne = 4;

// Returns whether the character can be part of an identifier or of base64 text.
bool isOfToken(unsigned char letter) {
  return (letter >= '0' && letter <= '9') || (letter >= 'A' && letter <= 'Z') || (letter >= 'a' && letter <= 'z') ||
         std::string_view("+/=-_").find(static_cast<char>(letter)) != std::string_view::npos;
}

}  // namespace

std::string ForLog(std::string_view written) {
  std::string line;
  // More than 800 bytes are more than 200 characters of at most 4 bytes, so stopping there still
  // leaves Ellipsify() a text that is too long.
  while (!written.empty() && line.size() <= longestLine * mostBytesOfOne) {
    const auto end = std::ranges::find_if_not(written, isOfToken);
    const std::string_view word(written.begin(), end);
    // A run of 20 characters is kept, and one of 21 becomes "***" as a whole.
    line += word.size() > longestWord ? "***" : word;
    written.remove_prefix(word.size());
    if (written.empty()) break;
    const auto letter = static_cast<unsigned char>(written.front());
    line += letter < ' ' || letter == 0x7F ? ' ' : written.front();
    written.remove_prefix(1);
  }
  return Ellipsify(line, longestLine, "…");
}

}  // namespace client::core
