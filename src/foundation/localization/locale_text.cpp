#include "foundation/localization/locale_text.h"

#include "foundation/util/text.h"
#include "foundation/util/trimmed.h"
#include "runtime/log.h"

namespace foundation {

std::vector<std::pair<std::string, std::string>> ParseLocaleText(std::string_view file) {
  std::vector<std::pair<std::string, std::string>> texts;
  const std::string lines = Replace(file, "\r", "\n");
  for (std::string_view line : Split(lines, '\n')) {
    // The text may consist of several files, and each may begin with a byte order mark.
    if (constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF"; line.starts_with(byteOrderMark))
      line.remove_prefix(byteOrderMark.size());
    if (const std::size_t equals = line.find('='); equals != line.npos) {
      texts.emplace_back(LowerCase(Trimmed(line.substr(0, equals))), ParseNewLines(Trimmed(line.substr(equals + 1))));
    } else if (!Trimmed(line).empty()) {
      LogError("Malformed loc entry: '{}'", line);
    }
  }
  return texts;
}

}  // namespace foundation
