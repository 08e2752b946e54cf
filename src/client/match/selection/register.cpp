#include "client/match/selection/register.h"

#include "client/match/selection/common_commands.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/responder.h"
#include "client/match/selection/selection_validators.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterSelection() {
  components::Register<KavonSelectionResponder, KavonHintManager, KavonHinter, ClearingHinter, DominanceHinter>();
  components::Register<AvailableSelectionValidator, SelectableChildValidator, SelectionFilterValidator,
                       selectionKindValidator, InBattleValidator>();
  RegisterCommonCommands();
}

}  // namespace client::match
