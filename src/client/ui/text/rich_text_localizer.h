#pragma once

#include <string>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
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

  RECORD(RichTextLocalizer);

 private:
  void onEnable() override { localize(); }
  void localize();

  std::string locKey;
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
