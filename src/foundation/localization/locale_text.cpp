#include "foundation/localization/locale_text.h"

#include "foundation/util/text.h"
#include "runtime/log.h"

namespace foundation {
namespace {

std::string_view trimmed(std::string_view text) {
  constexpr std::string_view spaces = " \t\r";
  const std::size_t first = text.find_first_not_of(spaces);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(spaces) + 1 - first);
}

}  // namespace

std::vector<std::pair<std::string, std::string>> ParseLocaleText(std::string_view file) {
  std::vector<std::pair<std::string, std::string>> texts;
  for (const std::string_view line : Split(file, '\n')) {
    if (const std::size_t equals = line.find('='); equals != line.npos) {
      texts.emplace_back(LowerCase(trimmed(line.substr(0, equals))),
                         Replace(trimmed(line.substr(equals + 1)), "\\n", "\n"));
    } else if (!trimmed(line).empty()) {
      LogError("Malformed loc entry: '{}'", line);
    }
  }
  return texts;
}

}  // namespace foundation
