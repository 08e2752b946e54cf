#pragma once

#include "client/core/scene/or_throw.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/ui/navigation/client_input_test.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/commands/command_util.h"
#include "runtime/object_path.h"
#include "support/inspection/exhibit.h"

namespace client::shell {

// With the program's own prompters, templates and texts.
class PromptingTest : public ClientInputTest {
 protected:
  static constexpr KavonModalScope modals = KavonModalScope::MenusModals;

  PromptingTest() {
    RegisterShell();
    inspection::LoadEnglishTexts();
    events->Object().Add<Whereabouts>();
    prompters = &Lasting("prompts/prompters");
  }

  template <class T, class... Args>
  std::shared_ptr<T> Show(KavonModalScope scope, Args... args) {
    auto prompt = std::make_shared<T>(std::move(args)...);
    Execute(DisplayKavonPrompt(scope, prompt));
    return prompt;
  }
  // Waits longer than a prompt takes to close, and the next one to open and take a press.
  void Settle() { RunFor(1); }
  void Click(std::string_view path) {
    Script().Click(CenterOf(OrThrow(FindObject(path))));
    Play();
  }
  std::size_t Instances() const { return prompters->FindAllBelow<PromptAnims>().size(); }

  SceneObject* prompters = nullptr;
};

}  // namespace client::shell
