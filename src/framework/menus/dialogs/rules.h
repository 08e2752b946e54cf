#pragma once

#include <string>
#include <vector>

#include "framework/menus/dialogs/flow_dialog.h"
#include "platform/ui/button.h"

namespace framework::menus {

// The game's rule book.
class RulesDialog final : public FlowDialog {
 public:
  // The topic of the chapter at which the book opens the next time; empty for the first chapter.
  std::string chapter;

  RECORD(RulesDialog);

 private:
  CommandPtr flow() override;
};

// A part of the rules, with the button that opens the rule book at the beginning of this part.
struct RulesCollection {
  std::string Chapter;
  Ref<Button> Button;

  RECORD(RulesCollection);
};

// Lets the user choose which part of the rules to read.
class RulesChoiceDialog final : public DialogRenderer {
 public:
  std::vector<RulesCollection> rulesCollections;

  void SelectRules(int index);

  RECORD(RulesChoiceDialog);

 private:
  void onAwake() override;
  void onDestroy() override { clicks.clear(); }

  std::vector<Subscription> clicks;
};

}  // namespace framework::menus
