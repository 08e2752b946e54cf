#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/core/localization/locale.h"
#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"
#include "runtime/component.h"

namespace client::ui {

// Replaces the key of the RichTextLocalizer on the same object with another one.
class AbstractLocalizationSubstitutor : public Component {
 public:
  virtual std::string Substitute(const std::string& key) const = 0;
};

// Makes the label on its object show the text of a localization key. The text is looked up each time this is enabled.
class RichTextLocalizer final : public Component {
 public:
  const std::string& LocKey() const { return locKey; }
  // The label changes at once.
  void SetLocKey(std::string key);
  // Call this when texts have changed. Updates the label if its own text is among them.
  void Refresh();

  RECORD(RichTextLocalizer);

 private:
  void onEnable() override { localize(); }
  void localize();
  std::string wording() const;

  std::string locKey;
  std::string shown;
};

// Lets texts depend on the kind of input that the person has used last, so that they can say "tap" instead of "click".
// For example, after a touch, the key "menu.hint" stands for the text of "menu.hint.touch", if there is one. The other
// endings are ".mouse" and ".gamepad", which is also for the keyboard. This is on the event system's object.
class InputTypeLocalizationSubstitutor final : public Component {
 public:
  RECORD(InputTypeLocalizationSubstitutor);

 private:
  void onUpdate() override;
  void onDisable() override;

  std::string_view inUse;
  bool usesFingers = false;
};

// Makes a label show a text before the language files are loaded. The text is in the device's language if
// this is French, German, Italian or Spanish, otherwise in English. If `translations` has no such text, its first one
// is shown.
class PreLocalizationRichTextLocalizer final : public Component {
 public:
  OrderedMap<Locale, std::string> translations;

  RECORD(PreLocalizationRichTextLocalizer);

 private:
  void onEnable() override;
};

// Gives the dropdown on its object one option for each key.
class RichTextDropdownLocalizer final : public Component {
 public:
  std::vector<std::string> dropdownKeys;

  RECORD(RichTextDropdownLocalizer);

 private:
  void onAwake() override;
};

}  // namespace client::ui
