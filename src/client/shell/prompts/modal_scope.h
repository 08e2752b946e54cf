#pragma once

#include "client/shell/shell.h"
#include "foundation/util/enum_names.h"

namespace client::shell {

// The layers on which prompts are shown, from back to front. Each of these scopes has its own prompter in
// content/prompts/prompters.json. The sorting order of the prompter's canvas is ten times the number of the scope. The
// number is also added to the `layer` of each input context in a prompt's template.
VORN_ENUM(KavonModalScope, Playmat3D = 10, BehindUI = 12, PlaymatTutorials = 13, PlaymatReveals = 15,
          PlaymatSelections = 16, CombatSelections = 18, PromptTutorials = 19, CombatTutorials = 23, Menus = 25,
          MenusModals = 30, Settings = 35, Curtain = 40, Application = 45);

struct KavonPromptDisplayData {
  // Whether what lies behind the prompt is dimmed. This has no effect if the prompter has no background for it.
  bool ShowModalBG = true;
  // Whether the number of the prompter's `scope` is added to the `layer` of the prompt's input contexts. The prompt
  // then gets keys before the prompts behind it.
  bool SyncInputLayerToScope = true;
};

}  // namespace client::shell
