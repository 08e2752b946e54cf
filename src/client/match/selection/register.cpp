#include "client/match/selection/register.h"

#include "client/match/selection/common_commands.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/responder.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterSelection() {
  components::Register<KavonSelectionResponder, KavonHintManager, KavonHinter, ClearingHinter, DominanceHinter>();
  RegisterCommonCommands();
}

}  // namespace client::match
