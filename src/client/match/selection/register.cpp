/*
 * Makes the selection components known to the component system by type, first the responder with
 * the hint classes and then the validators, and afterwards calls the registration of the common
 * commands, all through the one function RegisterSelection().
 */
#include "client/match/selection/common_commands.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/responder.h"
#include "client/match/selection/validators.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterSelection() {
  components::Register<KavonSelectionResponder, KavonHintManager, KavonHinter, ClearingHinter, DominanceHinter>();
  components::Register<AlphaValidator, AvailableSelectionValidator, CameraStationaryValidator, InBattleValidator,
                       QuickBattleValidator, SelectableChildValidator, SelectionFilterValidator,
                       TutorialSelectionAvailableValidator, selectionKindValidator>();
  RegisterCommonCommands();
}

}  // namespace client::match
