#pragma once

#include <string>
#include <vector>

#include "client/core/localization/locale.h"
#include "client/shell/shell.h"
#include "foundation/commands/command.h"

namespace client::shell {

// The folders of content/ whose texts the program shows, in files such as "en_US.txt".
std::vector<std::string>& TextFolders();

// Whether the content has a file of texts in this language.
bool HasTexts(Locale locale);

// Makes a language that of all texts: within its first step, unless broadcast texts are on their way, which it waits a
// few seconds for. What the language lacks is English. In debug mode every text shows as its key.
class InitLocalization final : public Command {
 public:
  explicit InitLocalization(Locale locale, bool debugMode = false) : locale(locale), debugMode(debugMode) {}

 private:
  Steps<Wait> execute() override;

  const Locale locale;
  const bool debugMode;
};

}  // namespace client::shell
