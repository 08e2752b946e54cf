#pragma once

#include <vector>

#include "client/core/assets/triggered_instantiator.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"

// The tray at a player's side of the table: each level brings another ornament. It is kept for each account.

namespace framework::menus {

// On an image of an ornament: has the color that the player has chosen.
class TrayColor final : public Component {
 public:
  std::vector<Color> colors;

  void Show() const;

  RECORD(TrayColor);

 private:
  void onStart() override { Show(); }
};

struct LevelInstantiator {
  int Level = 1;
  TemplatePtr Target;

  RECORD(LevelInstantiator);
};

// Puts the ornament on the table that the player has chosen, or else that of their level. At a shared device all have
// the same.
class InstantiateByLevel final : public TriggeredInstantiator {
 public:
  std::vector<LevelInstantiator> targetList;
  TemplatePtr defaultTarget;

  RECORD(InstantiateByLevel);

 private:
  void onStart() override;
  void place();

  Subscription arriving;
};

class TraySelectionDialog final : public DialogRenderer {
 public:
  // Of the levels, from the first on; and of the colors.
  std::vector<Ref<Toggle>> trayList, colorList;
  // Tells the player's level.
  Ref<Label> level;

  void SelectTray(int trayIndex);
  void SelectColor(int colorIndex);

  RECORD(TraySelectionDialog);

 private:
  void onAwake() override;
  Steps<Wait> Show() override;

  std::vector<Subscription> choosing;
};

}  // namespace framework::menus
