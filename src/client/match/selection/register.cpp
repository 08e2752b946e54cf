#include "client/match/selection/register.h"

#include "client/match/selection/entity_list_command.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/responder.h"
#include "client/match/selection/selection_validators.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterSelection() {
  components::Register<KavonSelectionResponder, KavonHintManager, KavonHinter, ClearingHinter, DominanceHinter>();
  components::Register<AvailableSelectionValidator, SelectableChildValidator, SelectionFilterValidator,
                       selectionKindValidator, InBattleValidator>();
  SelectionCommands::Register<BasicEntityListSelectionCommand>("BasicEntityList");
}

}  // namespace client::match
