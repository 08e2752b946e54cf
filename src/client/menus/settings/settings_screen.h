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

// Shows what is set, and keeps each change as it is made. Opening it changes nothing.
class SettingsPromptBehaviour final : public TabulatedPromptBehavior<SettingsPrompt> {
 public:
  // In the order of the pages.
  Ref<SceneObject> tabToggles;
  Ref<Slider> musicVolume, effectsVolume;
  Ref<Dropdown> resolutionDropdown, qualityDropdown, uiScaleDropdown;
  Ref<Toggle> musicMuted, effectsMuted, windowedToggle, vsyncToggle, quickBattleToggle, allowUndoToggle, cosmeticToggle;
  Ref<Toggle> enableGamepadToggle;
  // Only in a match.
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
  // The window as it is, whoever has made it so.
  void showScreen();
  Steps<Wait> changeScreen(ScreenSettings wanted);

  // The options of the dropdown.
  std::vector<ScreenResolution> resolutions;
  // While this is set, a change of a control isn't the person's.
  bool showing = false;
  std::vector<Subscription> listening;
};

}  // namespace client::menus
