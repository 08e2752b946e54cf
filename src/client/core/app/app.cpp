#include "client/core/app/app.h"

#include "client/core/app/game_managers.h"
#include "client/core/logging/log_dispatcher.h"
#include "platform/scene/components.h"

namespace client::core {

void RegisterApp() { components::Register<GameManagers, LogDispatcher>(); }

}  // namespace client::core
