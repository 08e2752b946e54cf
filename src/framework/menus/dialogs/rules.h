#pragma once

#include <string>
#include <vector>

#include "framework/menus/dialogs/flow_dialog.h"
#include "platform/ui/button.h"

namespace framework::menus {

// The game's rule book.
class RulesDialog final : public FlowDialog {
 public:
  // The topic of the chapter at which it opens the next time; empty for the first.
  std::string chapter;

  RECORD(RulesDialog);

 private:
  CommandPtr flow() override;
};

// One part of the rules, which opens the book at its beginning.
struct RulesCollection {
  std::string Chapter;
  Ref<Button> Button;

  RECORD(RulesCollection);
};

// Asks which rules are wanted.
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
