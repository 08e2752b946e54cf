#pragma once

#include <optional>
#include <string>

#include "client/menus/account/form.h"
#include "platform/ui/text_input.h"

namespace client::menus {

// Asks for the password of a game. Only the lobby knows whether it is the right one. The result is nullopt if the
// prompt was dismissed.
struct GamePasswordPrompt final : ResolvablePrompt<std::optional<std::string>> {
  GamePasswordPrompt() { PromptData = Titled("waitingforplayers.password.title"); }

  void Dismiss() override { Resolve(std::nullopt); }
};

class GamePasswordPromptBehaviour final : public PromptBehaviour<GamePasswordPrompt, FormBehaviour> {
 public:
  Ref<TextInput> passwordField;

  void Event_Join();

  RECORD(GamePasswordPromptBehaviour);

 private:
  bool review() override { return !passwordField->Text().empty(); }
};

}  // namespace client::menus
