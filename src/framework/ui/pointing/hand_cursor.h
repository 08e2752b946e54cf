#pragma once

#include <string>
#include <vector>

#include "foundation/json/class_info.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace framework::ui {

// Shows that its object can be dragged: the mouse cursor is a hand over the object, and a gripping hand during a drag.
class HandCursor final : public Component {
 public:
  RECORD(HandCursor);

 private:
  void onEnable() override;
  void onDisable() override;
  void show(const std::string& cursor, bool on);

  // The names of the cursors that this component has pushed to the MouseManager.
  std::vector<std::string> shown;
  std::vector<Subscription> listening;
};

}  // namespace framework::ui
