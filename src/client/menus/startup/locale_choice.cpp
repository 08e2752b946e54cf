/*
 * Lets the user change the language, and shows pictures that depend on it. LocaleDropdown hands a
 * choice to RunChangeLocale(), which loads the texts, saves the locale and loads the menus again.
 * LocalizedImage reads the saved locale only when it starts, so it depends on that reload.
 */
#include "client/menus/startup/locale_choice.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/menus/landing/landing.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/init_localization.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/image.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::menus {

Steps<Wait> RunChangeLocale(Locale locale) {
  co_yield std::make_shared<InitLocalization>(locale);
  // Saved before the menus load, because their dropdown and images read this preference.
  Prefs().SavedLocale.Set(locale);
  co_yield KavonChangeScene(KavonSceneNames::EmptyScene) | Then(KavonChangeScene(KavonSceneNames::Menus)) |
      WithSpinner(KavonModalScope::Curtain, std::make_shared<FlavoredSpinner>(PromptFlavors::MobileLoading));
  co_yield RunLandingFlow();
}

void LocaleDropdown::onEnable() {
  offered.clear();
  std::vector<std::string> names;
  int chosen = 0;  // English, which also stands in for a language without texts
  for (const Locale locale : KavonConstants::supportedLocales) {
    // Skipped locales take no index, so `offered` and `names` stay in step. If the second of three
    // has no texts, the third gets index 1.
    if (!HasTexts(locale)) continue;
    if (locale == Prefs().SavedLocale.Get()) chosen = static_cast<int>(offered.size());
    offered.push_back(locale);
    names.push_back(L::LT("locale.name." + EnumUtil::ToString(locale)));
  }
  Dropdown& dropdown = OrThrow(Object().Find<Dropdown>());
  dropdown.SetOptions(std::move(names));
  dropdown.SetValue(chosen);
  // Listening starts after SetValue, so that showing the current language doesn't count as a
  // choice.
  choosing = dropdown.OnChanged.Listen([this](int index) { Event_SetLocale(index); });
}

void LocaleDropdown::Event_SetLocale(int localeIndex) {
  if (localeIndex < 0 || localeIndex >= std::ssize(offered)) {
    return LogError(
        "Attempting to select a locale that is not supported. Please ensure selected locale is in the supported "
        "locales list.");
  }
  // Choosing the current language must not reload the menus.
  if (offered[localeIndex] == Prefs().SavedLocale.Get()) return;
  Execute(RunChangeLocale(offered[localeIndex]));
  onLocaleChanged.Raise();
}

void LocalizedImage::onStart() {
  const Locale saved = Prefs().SavedLocale.Get();
  // A saved language without texts is shown in English, so its picture is the English one too.
  const Locale locale = HasTexts(saved) ? saved : Locale::en_US;
  const auto found = std::ranges::find(localeSprites, locale, &LocaleSprite::locale);
  if (found == localeSprites.end()) return LogError("No sprite found for locale {}", EnumUtil::ToString(locale));
  OrThrow(Object().Find<Image>()).SetShown(found->sprite);
}

DESCRIBE_RECORD(LocalizedImage::LocaleSprite, void, MEMBER(locale, "locale"), MEMBER(sprite, "sprite"))
DESCRIBE_RECORD(LocalizedImage, void, MEMBER(localeSprites, "localeSprites"))
DESCRIBE_RECORD(LocaleDropdown, void, MEMBER(onLocaleChanged, "onLocaleChanged"))

}  // namespace client::menus
