#pragma once

#include <string>
#include <vector>

#include "foundation/json/class_info.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace framework::ui {

// Shows by the mouse's cursor that its object can be dragged, and while it is.
class HandCursor final : public Component {
 public:
  RECORD(HandCursor);

 private:
  void onEnable() override;
  void onDisable() override;
  void show(const std::string& cursor, bool on);

  // Those of the MouseManager that it has pushed.
  std::vector<std::string> shown;
  std::vector<Subscription> listening;
};

}  // namespace framework::ui
