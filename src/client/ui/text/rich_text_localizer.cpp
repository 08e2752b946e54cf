/*
 * Puts localized texts into labels and dropdowns. When the kind of input changes,
 * InputTypeLocalizationSubstitutor sets a new key ending in the localizer and then refreshes the
 * RichTextLocalizers, which look their wording up again and touch their label only if it differs.
 * PreLocalizationRichTextLocalizer bypasses the localizer and uses its own translations. The
 * dropdown's options are looked up once, in onAwake(), and don't follow later changes.
 */
#include "client/ui/text/rich_text_localizer.h"

#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/ui/validation/scene_versions.h"
#include "foundation/localization/key_ending.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/trimmed.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"
#include "runtime/scene.h"

namespace client::ui {

void RichTextLocalizer::SetLocKey(std::string key) {
  locKey = std::move(key);
  localize();
}

std::string RichTextLocalizer::wording() const {
  const auto* substitutor = Object().Find<AbstractLocalizationSubstitutor>();
  return L::LT(substitutor ? substitutor->Substitute(std::string(Trimmed(locKey))) : locKey);
}

void RichTextLocalizer::localize() {
  // Refresh() compares with this copy and not with the label, so it doesn't notice a text that
  // other code has put there.
  shown = wording();
  OrThrow(Object().Find<Label>()).SetText(shown);
}

void RichTextLocalizer::Refresh() {
  if (wording() != shown) localize();
}

void InputTypeLocalizationSubstitutor::onUpdate() {
  const auto* type = Object().Find<CurrentInputModuleType>();
  const InputState& input = Platform::Main().Input();
  // A laptop with a touch screen has a mouse, too. After a touch, it only counts once it is used again.
  if (input.FirstFinger())
    usesFingers = true;
  else if (input.mouseMovement != vec2(0) || input.mouseButtons.pressed.any() || input.wheel != vec2(0))
    usesFingers = false;
  const bool isTouch = usesFingers || !input.mousePresent;
  // A gamepad comes first, whatever was touched before. On a laptop, a touch gives ".touch" until
  // the mouse moves, clicks or scrolls, which gives ".mouse". Without a mouse, it is ".touch" even
  // before the first touch.
  const std::string_view ending = type && type->IsGamepad() ? ".gamepad" : isTouch ? ".touch" : ".mouse";
  // Without this check, every localizer would be refreshed in each frame. `inUse` is only a view,
  // which is fine as long as the endings are string literals.
  if (std::exchange(inUse, ending) == ending) return;
  // Must come before the loop, because Refresh() looks texts up with the ending that is set.
  L::SetKeyEnding(std::string(ending));
  for (RichTextLocalizer* localizer : Scenes::Main().FindAll<RichTextLocalizer>()) localizer->Refresh();
}

void InputTypeLocalizationSubstitutor::onDisable() {
  // Forgetting the ending makes the next onUpdate() see a change and set it again.
  inUse = {};
  L::SetKeyEnding({});
}

void PreLocalizationRichTextLocalizer::onEnable() {
  const std::string& language = Device::Main().facts.language;
  const Locale wanted = language == "fr"   ? Locale::fr_FR
                        : language == "de" ? Locale::de_DE
                        : language == "it" ? Locale::it_IT
                        : language == "es" ? Locale::es_ES
                                           : Locale::en_US;
  const std::string* text = translations.Find(wanted);
  // If the device is Italian and `translations` holds French and then German, the French text is
  // shown. Without any translations, the label becomes empty.
  if (!text && !translations.empty()) text = &translations.begin()->second;
  OrThrow(Object().Find<Label>()).SetText(text ? *text : "");
}

void RichTextDropdownLocalizer::onAwake() {
  std::vector<std::string> texts;
  for (const std::string& key : dropdownKeys) texts.push_back(L::LT(key));
  OrThrow(Object().Find<Dropdown>()).SetOptions(std::move(texts));
}

DESCRIBE_RECORD(RichTextLocalizer, void, MEMBER(locKey, "locKey"))
DESCRIBE_RECORD(InputTypeLocalizationSubstitutor, void)
DESCRIBE_RECORD(PreLocalizationRichTextLocalizer, void, MEMBER(translations, "translations"))
DESCRIBE_RECORD(RichTextDropdownLocalizer, void, MEMBER(dropdownKeys, "dropdownKeys"))

}  // namespace client::ui
