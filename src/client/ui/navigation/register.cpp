/*
 * Passes the component types of UI navigation to components::Register in one function, grouped
 * into contexts and input modules, input actions, and selection with scrolling.
 */
#include "client/ui/navigation/axial_navigator.h"
#include "client/ui/navigation/composite_input_module.h"
#include "client/ui/navigation/create_input_context.h"
#include "client/ui/navigation/input_detector.h"
#include "client/ui/navigation/input_functions.h"
#include "client/ui/navigation/scrolling.h"
#include "client/ui/navigation/selection_helpers.h"
#include "client/ui/navigation/selection_trail.h"
#include "platform/scene/components.h"

namespace client::ui {

void RegisterNavigation() {
  components::Register<InputContextManager, GlobalInputDispatcher, InputDetector, AxialSelectionNavigator,
                       AdvancedSelectableNavigation, MouseOrTouchInputModule, GamepadInputModule,
                       CreateHeirarchicalInputContext, CreateMultiHeirarchyInputContext, CreateExplicitInputContext,
                       CreateBlockingInputContextForCanvasGroup, TerminateHeirarchicalContextTree,
                       RegisterTransformWithInputContext, SelectionGroup, SelectionRow>();
  // RegisterInputFunction isn't listed because it is abstract: executeFunction() is pure virtual.
  // Its three concrete subclasses are listed instead.
  components::Register<RegisterInputActions, TryClickButtonOnInput, TryFlipToggleOnInput, ScrollOnAxisInput,
                       ImageInputCue>();
  // The last two work as a pair: SelectionTrailStop looks for a SelectionTrail on the event system
  // when it starts, and does nothing if there is none.
  components::Register<SelectInHierarchy, SetSelectedOnEnable, TabNavigation, EventsForSelectionState,
                       EventsForButtonPressInput, SubmitOnEnter, ScrollToSelection, ScrollRectElementSnap,
                       QuibContinueAutoScrollOnSelect, SelectionTrail, SelectionTrailStop>();
}

}  // namespace client::ui
