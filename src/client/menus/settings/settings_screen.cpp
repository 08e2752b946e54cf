#include "client/menus/settings/settings_screen.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "client/core/screen/set_resolution.h"
#include "client/match/data/game_options_data.h"
#include "client/match/pump/match_hub.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/audio_controller.h"
#include "client/shell/settings/constants.h"
#include "client/ui/layout/platform_layout.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/slider.h"
#include "platform/window/window.h"

namespace client::menus {
namespace {

// In the order of the dropdown's options.
constexpr int offeredQualities[] = {static_cast<int>(KavonConstants::QualityLevel::High),
                                    static_cast<int>(KavonConstants::QualityLevel::Low)};

Subscription bindToggle(Toggle& toggle, PrefDefinition<bool>& preference) {
  toggle.SetOnQuietly(preference.Get());
  return toggle.OnChanged.Listen([&preference](bool on) { preference.Set(on); });
}

}  // namespace

void SettingsPromptBehaviour::initialize() {
  bindSound();
  bindScreen();
  bindQuality();
  bindPlay();
}

void SettingsPromptBehaviour::bindSound() {
  auto& audio = Finder::FindOrThrow<VaskoAudioController>();
  musicVolume->SetValueQuietly(audio.Model.MusicVolume());
  effectsVolume->SetValueQuietly(audio.Model.SFXVolume());
  listening.push_back(musicVolume->OnChanged.Listen([&audio](float volume) {
    audio.Model.SetMusicVolume(volume);
    audio.SaveSoon();
  }));
  listening.push_back(effectsVolume->OnChanged.Listen([&audio](float volume) {
    audio.Model.SetSFXVolume(volume);
    audio.SaveSoon();
  }));
}

void SettingsPromptBehaviour::bindScreen() {
  showScreen();
  listening.push_back(Window::Main().OnResized.Listen([this] { showScreen(); }));
  listening.push_back(windowedToggle->OnChanged.Listen(
      [this](bool windowed) { Start(changeScreen({ScreenResolution::Current(), windowed})); }));
  listening.push_back(resolutionDropdown->OnChanged.Listen([this](int option) {
    if (!showing) Start(changeScreen({resolutions[option], /*IsWindowed=*/true}));
  }));

  listening.push_back(bindToggle(*vsyncToggle, Prefs().VSync));
  listening.push_back(vsyncToggle->OnChanged.Listen([](bool on) { Window::Main().SetVerticalSync(on); }));

  showScale();
  listening.push_back(uiScaleDropdown->OnChanged.Listen([this](int option) {
    if (!showing) Start(changeScale(option));
  }));
}

void SettingsPromptBehaviour::bindQuality() {
  qualityDropdown->SetValue(Window::Main().qualityLevel == offeredQualities[1] ? 1 : 0);
  listening.push_back(qualityDropdown->OnChanged.Listen([](int option) {
    if (QualityUtil::Apply(offeredQualities[option])) Prefs().QualityPreference.Set(offeredQualities[option]);
  }));
}

void SettingsPromptBehaviour::bindPlay() {
  listening.push_back(bindToggle(*quickBattleToggle, KavonPrefs().QuickBattle));
  listening.push_back(bindToggle(*allowUndoToggle, KavonPrefs().AllowUndo));
  if (saveAndExitButton) saveAndExitButton->SetActive(KavonMatchHub::Get().Options().MaySaveAndExit());
}

void SettingsPromptBehaviour::showScreen() {
  const ScreenSettings now = ScreenSettings::Current();
  resolutions = ScreenResolution::FullScreens();
  std::erase_if(resolutions, std::not_fn(ScreenResolutionUtil::DefaultFilterWithNative));
  auto current = std::ranges::lower_bound(resolutions, now.Resolution);
  if (current == resolutions.end() || *current != now.Resolution) current = resolutions.insert(current, now.Resolution);

  std::vector<std::string> options;
  for (const auto [width, height] : resolutions) options.push_back(fmt::format("{} x {}", width, height));
  showing = true;
  resolutionDropdown->SetOptions(std::move(options));
  resolutionDropdown->SetValue(static_cast<int>(current - resolutions.begin()));
  showing = false;
  // The full screen always has its own resolution.
  resolutionDropdown->SetInteractable(now.IsWindowed);
  windowedToggle->SetOnQuietly(now.IsWindowed);
}

// A window that fills the screen at the size that it had tells nobody of it.
Steps<Wait> SettingsPromptBehaviour::changeScreen(ScreenSettings wanted) {
  co_yield std::make_shared<SetResolutionCommand>(wanted.Resolution.Width, wanted.Resolution.Height,
                                                  !wanted.IsWindowed);
  Prefs().Screen.Set(ScreenSettings::Current());
  showScreen();
}

void SettingsPromptBehaviour::showScale() {
  const auto scale = KavonConstants::PlatformToUIScale(static_cast<int>(PlatformUtil::CurrentPlatform()));
  showing = true;
  uiScaleDropdown->SetValue(static_cast<int>(scale));
  showing = false;
}

Steps<Wait> SettingsPromptBehaviour::changeScale(int option) {
  const int chosen = KavonConstants::UIScaleToPlatform(static_cast<KavonConstants::UIScale>(option));
  if (chosen != static_cast<int>(PlatformUtil::NaturalPlatform())) {
    const auto warning = std::make_shared<ConfirmOrDenyPrompt>("prompt.platform.warning");
    co_yield DisplayKavonPrompt(KavonModalScope::Application, warning);
    if (!warning->Result) {
      showScale();
      co_return;
    }
  }
  PlatformUtil::SetCurrentPlatform(static_cast<LayoutPlatform>(chosen));
  KavonPrefs().PlatformOverride.Set(chosen);
}

DESCRIBE_RECORD(SettingsPromptBehaviour, void, MEMBER(musicVolume, "musicVolume"),
                MEMBER(effectsVolume, "effectsVolume"), MEMBER(resolutionDropdown, "resolutionDropdown"),
                MEMBER(qualityDropdown, "qualityDropdown"), MEMBER(uiScaleDropdown, "uiScaleDropdown"),
                MEMBER(windowedToggle, "windowedToggle"), MEMBER(vsyncToggle, "vsyncToggle"),
                MEMBER(quickBattleToggle, "quickBattleToggle"), MEMBER(allowUndoToggle, "allowUndoToggle"),
                MEMBER(saveAndExitButton, "saveAndExitButton"), OPERATION(Event_Resolve, "Event_Resolve"))

}  // namespace client::menus
