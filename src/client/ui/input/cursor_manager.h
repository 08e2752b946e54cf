#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "platform/content/picture.h"
#include "runtime/component.h"

namespace client::ui {

// A cursor for the mouse, and the point of it that clicks, from its upper left corner.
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
  // Of two with one name the later counts.
  std::vector<CursorRecord> cursors;
  // Shows the arrow meanwhile.
  bool Hide = false;

  // Throws where there is none.
  static CursorManager& Find();

  const CursorDefinition* Current() const { return current.Get(); }
  // None for a name that isn't known.
  CursorDefinition* GetCursor(std::string_view name) const;
  // No name gives the arrow back. An unknown one is told in the log and changes nothing.
  void SetCursor(const std::string& name);

  RECORD(CursorManager);

 private:
  void onUpdate() override;
  void onDisable() override;

  Ref<CursorDefinition> current;
};

}  // namespace client::ui
