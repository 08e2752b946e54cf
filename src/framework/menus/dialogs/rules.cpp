/*
 * Shows the rule book as a prompt above the menus, opened at a chosen chapter. RulesChoiceDialog
 * turns a click into an index, stores that part's chapter in RulesDialog and goes there. The flow
 * of RulesDialog then takes the chapter out, hands it to the prompt and lasts until the prompt has
 * ended.
 */
#include "framework/menus/dialogs/rules.h"

#include <utility>

#include "client/core/data/text_data.h"
#include "client/menus/settings/rule_book.h"
#include "client/shell/prompts/display_prompt.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace framework::menus {
namespace {

Steps<Wait> read(std::string chapter) {
  const auto book = std::make_shared<FlavoredDismissablePrompt>(
      Compose(BasicName(L::LT("rules.title"))),
      std::vector<std::string>{PromptFlavors::Rules, PromptFlavors::Frontend});
  const RoutineHandle reading = Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, book));
  while (!Scenes::Main().Find<RulesPromptBehaviour>() && !reading.Ended()) co_yield NextFrame{};
  // The lookup gives null if the prompt ended before its behaviour appeared.
  if (auto* pages = Scenes::Main().Find<RulesPromptBehaviour>()) pages->Event_SwapPage(chapter);
  while (!reading.Ended()) co_yield NextFrame{};
}

}  // namespace

// Emptying the field keeps this choice from applying to the next opening as well.
CommandPtr RulesDialog::flow() { return AsCommand(read(std::exchange(chapter, {}))); }

void RulesChoiceDialog::onAwake() {
  for (int index = 0; const RulesCollection& collection : rulesCollections)
    clicks.push_back(collection.Button->OnClick.Listen([this, index = index++] { SelectRules(index); }));
}

void RulesChoiceDialog::SelectRules(int index) {
  // Set the chapter before Goto, since flow() takes it from there. An index outside the list makes
  // at() throw.
  Finder::FindOrThrow<RulesDialog>().chapter = rulesCollections.at(index).Chapter;
  Goto<RulesDialog>();
}

DESCRIBE_RECORD(RulesDialog, DialogRenderer)
DESCRIBE_RECORD(RulesCollection, void, MEMBER(Chapter, "Chapter"), MEMBER(Button, "Button"))
DESCRIBE_RECORD(RulesChoiceDialog, DialogRenderer, MEMBER(rulesCollections, "rulesCollections"))

}  // namespace framework::menus
