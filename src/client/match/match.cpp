#include "client/match/match.h"

#include "client/match/log/action_log.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterMatch() {
  RegisterShell();
  components::Register<ActionLogEntry, DragOrScrollRelay>();
}

}  // namespace client::match
