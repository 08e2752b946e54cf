/*
 * Enters the component types of three folders, and one message class, in the registries that
 * content is resolved against. It keeps no state of its own.
 */
#include "client/core/app/app.h"

#include "client/core/app/diagnostics_display.h"
#include "client/core/app/exit_application_control.h"
#include "client/core/app/game_managers.h"
#include "client/core/app/memory.h"
#include "client/core/app/persist_on_load.h"
#include "client/core/logging/ai_info_message.h"
#include "client/core/logging/device_log.h"
#include "client/core/logging/error_reporter.h"
#include "client/core/logging/log_auto_open.h"
#include "client/core/screen/anchoring.h"
#include "platform/scene/components.h"

namespace client::core {

void RegisterApp() {
  components::Register<GameManagers, PersistOnLoad, ExitApplicationControl, MemoryWatchdog, TextDiagnosticDisplay>();
  components::Register<LogDispatcher, DeviceOutputLogProvider, ClientErrorReporter>();
  components::Register<ComponentScreenBorders>();
  // The message goes into the registry of classes, whereas the types above go into the registry of
  // components.
  classes::Register<AIInfoMessage>();
}

}  // namespace client::core
