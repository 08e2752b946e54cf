#pragma once

#include <vector>

#include "client/core/screen/resolution.h"
#include "client/menus/settings/settings_flow.h"
#include "client/ui/prompts/prompt_behaviour.h"

namespace platform {
class Dropdown;
class Slider;
class Toggle;
}  // namespace platform

namespace client::menus {

// Shows what is set, and keeps each change as it is made. Opening it changes nothing.
class SettingsPromptBehaviour final : public ResolvablePromptBehaviour<SettingsPromptResult> {
 public:
  Ref<Slider> musicVolume, effectsVolume;
  Ref<Dropdown> resolutionDropdown, qualityDropdown, uiScaleDropdown;
  Ref<Toggle> windowedToggle, vsyncToggle, quickBattleToggle, allowUndoToggle;
  // Only in a match.
  Ref<SceneObject> saveAndExitButton;

  RECORD(SettingsPromptBehaviour);

 private:
  void initialize() override;
  void onDestroy() override { listening.clear(); }

  void bindSound();
  void bindScreen();
  void bindQuality();
  void bindPlay();
  // The window as it is, whoever has made it so.
  void showScreen();
  void showScale();
  Steps<Wait> changeScreen(ScreenSettings wanted);
  Steps<Wait> changeScale(int option);

  // The options of the dropdown.
  std::vector<ScreenResolution> resolutions;
  // While this is set, a change of a control isn't the person's.
  bool showing = false;
  std::vector<Subscription> listening;
};

}  // namespace client::menus
