#pragma once

#include "client/shell/shell.h"
#include "foundation/util/enum_names.h"

namespace client::shell {

// The layers in which prompts stand, from the back to the front. Each has a prompter of its own in
// content/prompts/prompters.json. Its number is the layer of its prompts' input contexts, and ten times that is the
// sorting order of its canvas.
VORN_ENUM(KavonModalScope, Playmat3D = 10, BehindUI = 12, PlaymatTutorials = 13, PlaymatReveals = 15,
          PlaymatSelections = 16, CombatSelections = 18, PromptTutorials = 19, CombatTutorials = 23, Menus = 25,
          MenusModals = 30, Settings = 35, Curtain = 40, Application = 45);

struct KavonPromptDisplayData {
  // Whether the prompter dims what lies behind, where it has a background for that.
  bool ShowModalBG = true;
  // Whether the input contexts of the template are lifted by the scope's layer.
  bool SyncInputLayerToScope = true;
};

}  // namespace client::shell
