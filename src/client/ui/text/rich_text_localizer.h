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

// Beside a RichTextLocalizer: chooses another key in place of its own.
class AbstractLocalizationSubstitutor : public Component {
 public:
  virtual std::string Substitute(const std::string& key) const = 0;
};

// Has the label on its object show the text of a localization key. It is looked up anew each time it is enabled.
class RichTextLocalizer final : public Component {
 public:
  const std::string& LocKey() const { return locKey; }
  // The label changes at once.
  void SetLocKey(std::string key);
  // The texts are others now: the label follows, unless its own hasn't changed.
  void Refresh();

  RECORD(RichTextLocalizer);

 private:
  void onEnable() override { localize(); }
  void localize();
  std::string wording() const;

  std::string locKey;
  std::string shown;
};

// Beside the event system: has texts name what the person has used last. Keys may have other texts with the endings
// ".touch", ".mouse" and ".gamepad"; the last one is for keys, too.
class InputTypeLocalizationSubstitutor final : public Component {
 public:
  RECORD(InputTypeLocalizationSubstitutor);

 private:
  void onUpdate() override;
  void onDisable() override;

  std::string_view inUse;
  bool usesFingers = false;
};

// Has a label say something before any texts are loaded: in the device's language, or else what comes first.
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
