#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "platform/content/picture.h"
#include "runtime/component.h"

namespace client::ui {

// A cursor for the mouse. `hotSpot` is the point of the picture that clicks, measured from the upper left corner.
class CursorDefinition final : public Component {
 public:
  PicturePtr texture;
  vec2 hotSpot{0};

  RECORD(CursorDefinition);
};

struct CursorRecord {
  std::string name;
  Ref<CursorDefinition> cursor;

  RECORD(CursorRecord);
};

// The service that gives the mouse another cursor than the system's arrow, for as long as it is enabled.
class CursorManager final : public Component {
 public:
  // Of several cursors with the same name, the last one is used.
  std::vector<CursorRecord> cursors;
  // While this is true, the system's arrow is shown.
  bool Hide = false;

  // Throws if no CursorManager exists.
  static CursorManager& Find();

  const CursorDefinition* Current() const { return current.Get(); }
  // Returns nullptr for an unknown name.
  CursorDefinition* GetCursor(std::string_view name) const;
  // An empty name restores the system's arrow. An unknown name is logged, and changes nothing.
  void SetCursor(const std::string& name);

  RECORD(CursorManager);

 private:
  void onUpdate() override;
  void onDisable() override;

  Ref<CursorDefinition> current;
};

}  // namespace client::ui
