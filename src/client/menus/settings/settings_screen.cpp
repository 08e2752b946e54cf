/*
 * Connects the controls of the settings to the stored preferences, the window and the sound. Each
 * bind method first shows the current value and then attaches its listener, so that opening the
 * screen doesn't count as a change. Most changes take effect directly in the listener, but those
 * of the screen and of gamepads run as coroutines, because they may ask the user first. What the
 * flow needs for opening the settings again, the tab and the selected control, is written into the
 * prompt.
 */
#include "client/menus/settings/settings_screen.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <iterator>
#include <string>
#include <type_traits>

#include "client/core/scene/or_throw.h"
#include "client/core/screen/set_resolution.h"
#include "client/match/data/game_options_data.h"
#include "client/match/pump/match_hub.h"
#include "client/menus/settings/screen_change.h"
#include "client/menus/setup/choice_tile.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/audio_controller.h"
#include "client/shell/settings/constants.h"
#include "client/ui/layout/platform_layout.h"
#include "client/ui/navigation/create_input_context.h"
#include "client/ui/navigation/input_detector.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/event_system.h"
#include "platform/ui/slider.h"
#include "platform/window/window.h"

namespace client::menus {
namespace {

// In the order of the dropdown's options.
constexpr int offeredQualities[] = {static_cast<int>(KavonConstants::QualityLevel::High),
                                    static_cast<int>(KavonConstants::QualityLevel::Low)};

// Returns the resolutions that the user can choose: those for full screen mode, those for a window that fits on the
// screen, and the current one, which may differ from all of them.
std::vector<ScreenResolution> offeredResolutions(ScreenResolution inUse) {
  std::vector<ScreenResolution> all = ScreenResolution::FullScreens();
  std::erase_if(all, std::not_fn(ScreenResolutionUtil::DefaultFilterWithNative));
  const ScreenResolution screen = ScreenResolution::Native();
  // The window has to be smaller than the screen in both directions. On a screen of 1920 x 1080, a
  // window of 1600 x 900 passes this test, but one of 1920 x 1080 or 1920 x 900 doesn't.
  std::ranges::copy_if(ScreenResolution::WindowedScreens(), std::back_inserter(all), [&](ScreenResolution each) {
    return ScreenResolutionUtil::MaxSixteenByNineFilter(each) && each.Width < screen.Width &&
           each.Height < screen.Height;
  });
  // Guarantees that showScreen() finds the current resolution in the list.
  all.push_back(inUse);
  // unique() only removes equal neighbors, so the list has to be sorted first.
  std::ranges::sort(all);
  all.erase(std::ranges::unique(all).begin(), all.end());
  return all;
}

// Gives for example "1280 x 720", followed by the name in parentheses if the resolution has one.
std::string wordsFor(ScreenResolution resolution) {
  const std::string_view name = ScreenResolutionUtil::NameOf(resolution);
  return fmt::format("{} x {}{}", resolution.Width, resolution.Height, name.empty() ? "" : fmt::format(" ({})", name));
}

// If a gamepad is in use, the user has to confirm that gamepads are switched off, because they couldn't switch them on
// again with a gamepad.
Steps<Wait> allowGamepads(bool allowed, Ref<Toggle> toggle) {
  if (!allowed && Finder::FindOrThrow<InputDetector>().GetAnyGamepadButtonPressed()) {
    const auto question = std::make_shared<ConfirmOrDenyPrompt>("settings.gamepad.confirmation");
    question->WithFlavor("Loss");
    co_yield DisplayKavonPrompt(KavonModalScope::Application, question);
    if (!question->Result) {
      // Done quietly, because otherwise the listener would start this coroutine again. The toggle
      // may be gone by now, since the question doesn't depend on the settings staying open.
      if (toggle) toggle->SetOnQuietly(true);
      co_return;
    }
  }
  // The detector makes the choice effective now, and the preference keeps it.
  Finder::FindOrThrow<InputDetector>().GamepadInputEnabled = allowed;
  KavonPrefs().AllowGamePadInput.Set(allowed);
}

// The listener keeps a reference to the preference, which therefore has to outlive the returned
// subscription.
Subscription bindToggle(Toggle& toggle, PrefDefinition<bool>& preference) {
  toggle.SetOnQuietly(preference.Get());
  return toggle.OnChanged.Listen([&preference](bool on) { preference.Set(on); });
}

}  // namespace

void SettingsPromptBehaviour::initialize() {
  bindTabs();
  bindSound();
  bindScreen();
  bindQuality();
  bindPlay();
  // Finds the control that Event_Resolve() noted when the settings were last left, and makes it
  // the first to be selected. If several controls have that name, the last one wins.
  for (Selectable* control : Object().FindAllBelow<Selectable>())
    if (control->Object().Name() == Prompt()->LeftBy)
      OrThrow(Object().Find<CreateHeirarchicalInputContext>()).initialSelectionPriority = {control};
}

void SettingsPromptBehaviour::Event_Resolve(SettingsPromptResult result) {
  // A second press must not replace the result or the control that the first one stored.
  if (Prompt()->Resolved()) return;
  // Has to happen before Resolve(), so that the name is in place when the flow reads it.
  if (const SceneObject* selected = EventSystem::Current()->Selected()) Prompt()->LeftBy = selected->Name();
  Prompt()->Resolve(result);
}

// Relies on the toggles having the same order as SettingsTab: the third toggle has index 2, which
// is stored as SettingsTab::Video.
void SettingsPromptBehaviour::bindTabs() {
  PromptTabs::initialize();
  SetChosenIndex(*tabToggles, CurrentTab());
  for (int tab = 0; Toggle * toggle : TogglesOf(*tabToggles)) {
    // `tab` is captured by value, so each listener keeps its own index while the loop counts on.
    listening.push_back(toggle->OnChanged.Listen([this, tab](bool on) {
      if (!on) return;
      OpenTab(tab);
      Prompt()->StartingTab = static_cast<SettingsTab>(tab);
    }));
    ++tab;
  }
}

void SettingsPromptBehaviour::ChangeTab(int direction) {
  PromptTabs::ChangeTab(direction);
  // Not done quietly: the toggle's listener also stores the new tab in the prompt.
  TogglesOf(*tabToggles).at(CurrentTab())->SetOn(true);
}

void SettingsPromptBehaviour::bindSound() {
  auto& audio = Finder::FindOrThrow<VaskoAudioController>();
  // Serves toggles and sliders alike: a bool goes to SetOnQuietly(), and any other value to
  // SetValueQuietly(). `set` is the model's setter for this one value.
  const auto bind = [&](auto& control, auto value, auto set) {
    if constexpr (std::is_same_v<decltype(value), bool>)
      control.SetOnQuietly(value);
    else
      control.SetValueQuietly(value);
    listening.push_back(control.OnChanged.Listen([&audio, set](auto changed) {
      (audio.Model.*set)(changed);
      // The model has the new value at once, while saving is left to SaveSoon(), since a dragged
      // slider can change many times in a row.
      audio.SaveSoon();
    }));
  };
  bind(*musicVolume, audio.Model.MusicVolume(), &AudioPreferencesModel::SetMusicVolume);
  bind(*musicMuted, audio.Model.MusicMuted(), &AudioPreferencesModel::SetMusicMuted);
  bind(*effectsVolume, audio.Model.SFXVolume(), &AudioPreferencesModel::SetSFXVolume);
  bind(*effectsMuted, audio.Model.SFXMuted(), &AudioPreferencesModel::SetSFXMuted);
}

void SettingsPromptBehaviour::bindScreen() {
  showScreen();
  // Keeps the dropdown and the toggle correct when the window changes by other means than these
  // controls.
  listening.push_back(Window::Main().OnResized.Listen([this] { showScreen(); }));
  listening.push_back(
      windowedToggle->OnChanged.Listen([this](bool windowed) { Start(changeScreen(InWindow(windowed))); }));
  // `option` is an index into `resolutions`, which showScreen() replaces together with the
  // dropdown's options. Without the check of `showing`, filling the dropdown would itself start a
  // change of the screen.
  listening.push_back(resolutionDropdown->OnChanged.Listen([this](int option) {
    if (!showing) Start(changeScreen({resolutions[option], /*IsWindowed=*/true}));
  }));

  // The toggle gets two listeners: this one stores the preference, and the next one switches the
  // window.
  listening.push_back(bindToggle(*vsyncToggle, Prefs().VSync));
  listening.push_back(vsyncToggle->OnChanged.Listen([](bool on) { Window::Main().SetVerticalSync(on); }));

  using namespace KavonConstants;
  // The dropdown shows a scale, but what is applied and stored is the layout platform that belongs
  // to it, so the value is converted in both directions.
  uiScaleDropdown->SetValue(static_cast<int>(PlatformToUIScale(static_cast<int>(PlatformUtil::CurrentPlatform()))));
  listening.push_back(uiScaleDropdown->OnChanged.Listen([](int option) {
    const int chosen = UIScaleToPlatform(static_cast<UIScale>(option));
    PlatformUtil::SetCurrentPlatform(static_cast<LayoutPlatform>(chosen));
    KavonPrefs().PlatformOverride.Set(chosen);
  }));
}

void SettingsPromptBehaviour::bindQuality() {
  // Any level other than the second one offered is shown as the first option.
  qualityDropdown->SetValue(Window::Main().qualityLevel == offeredQualities[1] ? 1 : 0);
  listening.push_back(qualityDropdown->OnChanged.Listen([](int option) {
    // The level is only stored if it could be applied.
    if (QualityUtil::Apply(offeredQualities[option])) Prefs().QualityPreference.Set(offeredQualities[option]);
  }));
}

void SettingsPromptBehaviour::bindPlay() {
  listening.push_back(bindToggle(*quickBattleToggle, KavonPrefs().QuickBattle));
  listening.push_back(bindToggle(*cosmeticToggle, KavonPrefs().UseSkerraZozuzevarezCosmetic));
  listening.push_back(bindToggle(*allowUndoToggle, KavonPrefs().AllowUndo));
  enableGamepadToggle->SetOnQuietly(KavonPrefs().AllowGamePadInput.Get());
  // Doesn't use bindToggle(), because the preference may only change after the user's answer.
  // Execute() lets the question go on if the settings close.
  listening.push_back(
      enableGamepadToggle->OnChanged.Listen([this](bool on) { Execute(allowGamepads(on, enableGamepadToggle)); }));
  // The button only exists in a match, so the hub is not asked for in the menus.
  if (saveAndExitButton) saveAndExitButton->SetActive(KavonMatchHub::Get().Options().MaySaveAndExit());
}

void SettingsPromptBehaviour::showScreen() {
  const ScreenSettings now = ScreenSettings::Current();
  resolutions = offeredResolutions(now.Resolution);
  // Always found, because offeredResolutions() includes the current resolution.
  const auto current = std::ranges::find(resolutions, now.Resolution);
  std::vector<std::string> options;
  std::ranges::transform(resolutions, std::back_inserter(options), wordsFor);
  // SetOptions() and SetValue() may call the dropdown's listener, which ignores the calls while
  // this is set.
  showing = true;
  resolutionDropdown->SetOptions(std::move(options));
  resolutionDropdown->SetValue(static_cast<int>(current - resolutions.begin()));
  showing = false;
  // In full screen, the resolution is always that of the screen.
  resolutionDropdown->SetInteractable(now.IsWindowed);
  windowedToggle->SetOnQuietly(now.IsWindowed);
}

// Calls showScreen() itself, because a window that becomes full-screen without changing its size raises no event.
Steps<Wait> SettingsPromptBehaviour::changeScreen(ScreenSettings wanted) {
  // Start() ties this coroutine to the screen, but Execute() lets the trial finish without it. If
  // another trial is still running, ChangeScreen() ends at once, and showScreen() sets the
  // controls back to what is in effect.
  co_yield Execute(ChangeScreen(wanted));
  showScreen();
}

DESCRIBE_RECORD(SettingsPromptBehaviour, PromptTabs, MEMBER(tabToggles, "tabToggles"),
                MEMBER(musicVolume, "musicVolume"), MEMBER(musicMuted, "musicMuted"),
                MEMBER(effectsVolume, "effectsVolume"), MEMBER(effectsMuted, "effectsMuted"),
                MEMBER(resolutionDropdown, "resolutionDropdown"), MEMBER(qualityDropdown, "qualityDropdown"),
                MEMBER(uiScaleDropdown, "uiScaleDropdown"), MEMBER(windowedToggle, "windowedToggle"),
                MEMBER(vsyncToggle, "vsyncToggle"), MEMBER(quickBattleToggle, "quickBattleToggle"),
                MEMBER(allowUndoToggle, "allowUndoToggle"), MEMBER(cosmeticToggle, "cosmeticToggle"),
                MEMBER(enableGamepadToggle, "enableGamepadToggle"), MEMBER(saveAndExitButton, "saveAndExitButton"),
                OPERATION(Event_Resolve, "Event_Resolve"), OPERATION(Event_TurnPage, "Event_TurnPage"))

}  // namespace client::menus
