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

// Knows in which queues the user waits. It outlives the scenes, but only knows the queues of the user who is signed in.
class PlayQueue final : public DataProvider {
 public:
  // Raised after each change of the queues.
  Event<> OnQueueUpdated;

  // Returns whether anything is known about the queues of the user who is signed in.
  bool KnowsUser() const;
  bool ContainsQueue(const std::string& name) const { return KnowsUser() && queues.contains(name); }
  bool IsWaiting() const { return KnowsUser() && !queues.empty(); }
  void SetInQueue(const std::string& name, bool isIn);

  // Both ask the service to let the user join or leave a queue. A user who joins counts as waiting at once. A user who
  // leaves counts as waiting until the service has confirmed it.
  //
  // If the request fails, it may have taken effect anyway, so the service is asked whether the user is in the queue. If
  // the request hasn't taken effect, or if the service doesn't say, the user's queues are the same as before the
  // request, and the user gets an error message.
  Steps<Wait> RequestQueueMatch(QueueName queue);
  Steps<Wait> RequestLeaveQueue(std::string queue);
  // Asks the service whether the user waits in the queues that the game offers, for two, three and four players. If the
  // service doesn't answer, nothing changes, except that after a match was found (`hasFoundMatch`), the user no longer
  // counts as waiting.
  Steps<Wait> RefreshQueueList(bool hasFoundMatch = false);

  RECORD(PlayQueue);

 private:
  Steps<Wait> lookAgain(std::string queue, bool shouldWait);

  AccountID user;
  std::set<std::string> queues;
};

}  // namespace client::menus
