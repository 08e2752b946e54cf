#pragma once

#include <vector>

#include "client/core/assets/triggered_instantiator.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"

// The tray at a player's side of the table. Each level unlocks another ornament for it. The choice is saved for each
// account.

namespace framework::menus {

// Gives the image of an ornament the color that the player has chosen.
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

// Puts an ornament on the table: the one that the player has chosen, or else the one for their level. Pass-and-play
// matches have `defaultTarget` instead.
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
  // The toggles for the trays, in the order of the levels that unlock them, and those for the colors.
  std::vector<Ref<Toggle>> trayList, colorList;
  // Shows the player's level.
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
