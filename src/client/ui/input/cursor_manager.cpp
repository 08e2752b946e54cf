/*
 * Looks up a mouse cursor by name, remembers it in `current`, and hands its picture to the main
 * window on each update, so that a change of `Hide` needs no call of its own.
 */
#include "client/ui/input/cursor_manager.h"

#include <algorithm>

#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "platform/window/window.h"
#include "runtime/log.h"

namespace client::ui {

CursorManager& CursorManager::Find() { return Finder::FindOrThrow<CursorManager>(); }

// Also returns nullptr if the record was found but has no cursor set. SetCursor then treats the
// name as unknown.
CursorDefinition* CursorManager::GetCursor(std::string_view name) const {
  const auto found =
      std::find_if(cursors.rbegin(), cursors.rend(), [&](const auto& each) { return each.name == name; });
  return found == cursors.rend() ? nullptr : found->cursor.Get();
}

void CursorManager::SetCursor(const std::string& name) {
  CursorDefinition* wanted = GetCursor(name);
  if (!wanted && !name.empty()) return LogWarning("Attempted to set cursor {}, but that cursor isn't known.", name);
  current = wanted;
  // Applies the choice now instead of at the next update.
  onUpdate();
}

void CursorManager::onUpdate() {
  if (current && !Hide)
    Window::Main().SetCursor(current->texture, current->hotSpot);
  else
    Window::Main().SetCursor(nullptr);
}

// `current` is kept, so the first update after enabling shows the same cursor again.
void CursorManager::onDisable() { Window::Main().SetCursor(nullptr); }

DESCRIBE_RECORD(CursorDefinition, void, MEMBER(texture, "texture"), MEMBER(hotSpot, "hotSpot"))
DESCRIBE_RECORD(CursorRecord, void, MEMBER(name, "name"), MEMBER(cursor, "cursor"))
DESCRIBE_RECORD(CursorManager, void, MEMBER(cursors, "cursors"), OPERATION(SetCursor, "SetCursor"))

}  // namespace client::ui
