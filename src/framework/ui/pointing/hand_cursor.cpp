/*
 * Turns hover and drag events of the component's object into pushes and pops on the MouseManager's
 * cursor stack, with at most one push of each name at a time.
 */
#include "framework/ui/pointing/hand_cursor.h"

#include <algorithm>

#include "foundation/commands/finder.h"
#include "framework/ui/pointing/drag_dispatcher.h"
#include "framework/ui/pointing/mouse_manager.h"
#include "platform/scene/scene_json.h"

namespace framework::ui {

void HandCursor::onEnable() {
  listening = {AddListener<MouseEnteredEvent>(Object(), [this] { show("Hand", true); }),
               AddListener<MouseExitedEvent>(Object(), [this] { show("Hand", false); }),
               AddListener<DragStartedEvent>(Object(), [this] { show("Grip", true); }),
               AddListener<DragEndedEvent>(Object(), [this] { show("Grip", false); })};
}

void HandCursor::onDisable() {
  listening.clear();
  // Iterates over a copy, because show() erases from `shown`.
  for (const std::string& cursor : std::vector(shown)) show(cursor, false);
}

void HandCursor::show(const std::string& cursor, bool on) {
  auto* mouse = Finder::TryFind<MouseManager>();
  const auto found = std::ranges::find(shown, cursor);
  // Ignores a repeated push and a pop without a push, so the stack stays balanced. If the mouse
  // leaves during a drag, "Hand" goes and "Grip" stays.
  if (!mouse || (found != shown.end()) == on) return;
  if (on) {
    shown.push_back(cursor);
    mouse->PushCursor(cursor);
  } else {
    shown.erase(found);
    mouse->PopCursor(cursor);
  }
}

DESCRIBE_RECORD(HandCursor, void)

}  // namespace framework::ui
