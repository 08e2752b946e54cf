/*
 * Registers the component classes of the interface by calling one function per area and by listing
 * the text, scene version, console and validation classes directly. RegisterUi() is the single
 * entry point: it starts with the core and the views, then goes through the helper folders, and
 * ends with its own lists.
 */
#include "client/ui/ui.h"

#include "client/ui/console/command_line.h"
#include "client/ui/console/console_opening.h"
#include "client/ui/console/copy_logs.h"
#include "client/ui/console/debug_tools.h"
#include "client/ui/console/developer_tools.h"
#include "client/ui/console/log_views.h"
#include "client/ui/text/rich_text_localizer.h"
#include "client/ui/validation/validation_resolvers.h"
#include "client/ui/validation/validators.h"
#include "client/ui/views/views.h"
#include "foundation/widgets/constraint_tester.h"
#include "platform/scene/components.h"

namespace client::ui {

// Each is defined in the register.cpp of its folder.
void RegisterAnimationHelpers();
void RegisterAudio();
void RegisterPresses();
void RegisterLayoutHelpers();
void RegisterWiring();
void RegisterNavigation();
void RegisterPromptBehaviours();
void RegisterTooltipHelpers();

// There is no guard against repeated calls here: each call runs the whole sequence again, so every
// registration in it has to tolerate being repeated.
void RegisterUi() {
  RegisterCore();
  RegisterViews();
  // InputModuleValidator and ChildIndexValidator, registered further down, take these two as their
  // models. A scene that uses those validators needs these components as well.
  components::Register<CurrentInputModuleType, VersionedParentTransform>();
  components::Register<RichTextLocalizer, RichTextDropdownLocalizer, PreLocalizationRichTextLocalizer,
                       InputTypeLocalizationSubstitutor>();
  // The functions from here to RegisterTooltipHelpers() are declared by hand above, not in a
  // header. If a name there no longer matches its definition, the mistake shows only when the
  // program is linked.
  RegisterAnimationHelpers();
  RegisterAudio();
  RegisterPresses();
  RegisterLayoutHelpers();
  RegisterWiring();
  RegisterNavigation();
  RegisterPromptBehaviours();
  RegisterTooltipHelpers();
  // console
  components::Register<LogToRichText, LogToText, CopyToClipboard, CopyLogsToClipboard, ClearConsole>();
  components::Register<ConsoleInputWatcher, ToggleParameterOnTap, ToggleParameterOnKeyPress>();
  components::Register<ConsoleBuffer, Cheats, SubmitCheatButton, FilterInputWithRegex, SetFocus>();
  components::Register<Timelord, DestroyInRelease, ConstraintTester>();
  components::Register<ScreenLogger, RayCastTester, BoundsRenderer, HierarchyItemRenderer, HierarchyInfoRenderer>();
  // validation
  components::Register<PlatformValidator, InputModuleValidator, ChildIndexValidator, SelectedObjectValidator,
                       WhileActiveValidator, OnScreenValidator>();
  // AbstractValidationResolver isn't in this list: its onValidate() is pure virtual, so no object
  // of that class can be created.
  components::Register<EnableValidationResolver, EventsOnValidationResolver, ActiveValidationResolver,
                       SelectableValidationResolver>();
}

}  // namespace client::ui
