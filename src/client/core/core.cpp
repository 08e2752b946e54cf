/*
 * Registers the platform's classes first, then those of the app and asset parts, and finally the
 * components for commands, logging and data subscriptions.
 */
#include "client/core/core.h"

#include "client/core/app/app.h"
#include "client/core/assets/assets.h"
#include "client/core/data/subscriber.h"
#include "client/core/logging/log_dispatcher.h"
#include "foundation/commands/command_executor.h"
#include "platform/scene/components.h"

namespace client::core {

void RegisterCore() {
  RegisterPlatform();
  RegisterApp();
  RegisterAssets();
  components::Register<CommandExecutor, LogDispatcher>();
  components::Register<SubscriptionProvider>();
}

}  // namespace client::core
