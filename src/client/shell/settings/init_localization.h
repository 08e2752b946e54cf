#pragma once

#include "client/core/localization/locale.h"
#include "client/shell/shell.h"
#include "foundation/commands/command.h"

namespace client::shell {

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
