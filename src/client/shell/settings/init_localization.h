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

// Switches all texts to a language. Usually, this happens in the command's first step. But if texts that the operator
// has published are still being downloaded, the command first waits for them, for a few seconds at most. Texts that the
// language lacks are shown in English. In debug mode, every text is shown as its key.
class InitLocalization final : public Command {
 public:
  explicit InitLocalization(Locale locale, bool debugMode = false) : locale(locale), debugMode(debugMode) {}

 private:
  Steps<Wait> execute() override;

  const Locale locale;
  const bool debugMode;
};

}  // namespace client::shell
