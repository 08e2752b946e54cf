#pragma once

#include <string>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::ui {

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

}  // namespace client::ui
