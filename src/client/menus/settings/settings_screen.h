#pragma once

#include <vector>

#include "client/core/screen/resolution.h"
#include "client/menus/settings/settings_flow.h"
#include "client/ui/prompts/stock_behaviours.h"

namespace platform {
class Dropdown;
class Slider;
class Toggle;
}  // namespace platform

namespace client::menus {

// Shows the current settings, and stores changes by itself. Opening the screen changes nothing.
class SettingsPromptBehaviour final : public TabulatedPromptBehavior<SettingsPrompt> {
 public:
  // Its toggles are in the order of the pages.
  Ref<SceneObject> tabToggles;
  Ref<Slider> musicVolume, effectsVolume;
  Ref<Dropdown> resolutionDropdown, qualityDropdown, uiScaleDropdown;
  Ref<Toggle> musicMuted, effectsMuted, windowedToggle, vsyncToggle, quickBattleToggle, allowUndoToggle, cosmeticToggle;
  Ref<Toggle> enableGamepadToggle;
  // Only exists in a match.
  Ref<SceneObject> saveAndExitButton;

  void Event_Resolve(SettingsPromptResult result);
  void Event_TurnPage(float direction) { ChangeTab(direction > 0 ? 1 : -1); }
  void ChangeTab(int direction) override;

  RECORD(SettingsPromptBehaviour);

 private:
  int startingTabIndex() const override { return static_cast<int>(Prompt()->StartingTab); }
  void initialize() override;
  void onDestroy() override { listening.clear(); }

  void bindTabs();
  void bindSound();
  void bindScreen();
  void bindQuality();
  void bindPlay();
  // Updates the controls to the window's current size and mode. These can also change outside of this screen, for
  // example when the user resizes the window.
  void showScreen();
  Steps<Wait> changeScreen(ScreenSettings wanted);

  // The options of the dropdown.
  std::vector<ScreenResolution> resolutions;
  // Set while the program changes a control, to tell that from a change by the user.
  bool showing = false;
  std::vector<Subscription> listening;
};

}  // namespace client::menus
