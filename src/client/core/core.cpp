#include "client/core/core.h"

#include "client/core/logging/log_dispatcher.h"
#include "platform/scene/components.h"

namespace client::core {

void RegisterCore() {
  RegisterPlatform();
  components::Register<LogDispatcher>();
}

}  // namespace client::core
