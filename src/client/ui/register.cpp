/*
 * Registers the general UI components with the scene system: input, text, console and validation.
 * The work is split into several calls by topic, and each call takes its component types as
 * template arguments. A new component therefore needs both its header above and its name in one of
 * the lists.
 */
#include "client/ui/register.h"

#include "client/ui/action_log.h"
#include "client/ui/console/command_line.h"
#include "client/ui/console/console_opening.h"
#include "client/ui/console/copy_logs.h"
#include "client/ui/console/developer_tools.h"
#include "client/ui/console/log_views.h"
#include "client/ui/validation_resolvers.h"
#include "client/ui/validators.h"
#include "foundation/widgets/constraint_tester.h"
#include "platform/components.h"

namespace client::ui {

void RegisterUi() {
  components::Register<CurrentInputModuleType, VersionedParentTransform, MultitouchInputManager, ClickConfig>();
  components::Register<RichTextLocalizer, ActionLogEntry, DragOrScrollRelay>();
  // console
  components::Register<LogDispatcher, LogToRichText, LogToText, CopyToClipboard, CopyLogsToClipboard, ClearConsole>();
  components::Register<ConsoleInputWatcher, ToggleParameterOnTap, ToggleParameterOnKeyPress>();
  components::Register<ConsoleBuffer, Cheats, SubmitCheatButton, FilterInputWithRegex, SetFocus>();
  // ConstraintTester is declared in foundation/widgets, outside this folder, but is registered
  // along with the console's components.
  components::Register<Timelord, DestroyInRelease, ConstraintTester>();
  // validation
  components::Register<PlatformValidator, InputModuleValidator, ChildIndexValidator, SelectedObjectValidator,
                       WhileActiveValidator, OnScreenValidator>();
  components::Register<EnableValidationResolver, EventsOnValidationResolver, ActiveValidationResolver,
                       SelectableValidationResolver>();
}

}  // namespace client::ui
