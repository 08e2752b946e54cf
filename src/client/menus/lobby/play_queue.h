#pragma once

#include <set>
#include <string>

#include "client/core/data/data_provider.h"
#include "client/menus/menus.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"

namespace client::menus {

// The queues of the matchmaking service, by the names that it knows. "PBM" stands for games played turn by turn.
VORN_ENUM(QueueName, VaskoSinglePlayer, VaskoOneVsOne, VaskoCasualOneVsOne, PBMTwoPlayer, PBMThreePlayer, PBMFourPlayer,
          PBMTwoPlayerExpansion, PBMThreePlayerExpansion, PBMFourPlayerExpansion);

// The service that knows in which queues the user waits. It outlives the scenes, and forgets who has signed out.
class PlayQueue final : public DataProvider {
 public:
  // After each change of the queues.
  Event<> OnQueueUpdated;

  bool ContainsQueue(const std::string& name) const { return isOfUser() && queues.contains(name); }
  bool IsWaiting() const { return isOfUser() && !queues.empty(); }
  void SetInQueue(const std::string& name, bool isIn);

  // These ask the service. The user counts as waiting from the moment of joining, but not if that fails; and until
  // leaving has succeeded. Of a failure they are told, unless the service says that it has counted.
  Steps<Wait> RequestQueueMatch(QueueName queue);
  Steps<Wait> RequestLeaveQueue(std::string queue);
  // Asks about those queues of games played turn by turn that people are offered.
  Steps<Wait> RefreshQueueList();

  RECORD(PlayQueue);

 private:
  bool isOfUser() const;
  Steps<Wait> lookAgain(std::string queue, bool shouldWait);

  AccountID user;
  std::set<std::string> queues;
};

}  // namespace client::menus
