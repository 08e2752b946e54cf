#pragma once

#include <set>
#include <string>
#include <utility>

#include "client/core/data/data_provider.h"
#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "foundation/messages/game_flow.h"
#include "foundation/util/enum_names.h"

namespace client::match {

// The queues of the matchmaking service, by the names that it knows. "PBM" stands for games played turn by turn.
VORN_ENUM(QueueName, VaskoSinglePlayer, VaskoOneVsOne, VaskoCasualOneVsOne, PBMTwoPlayer, PBMThreePlayer, PBMFourPlayer,
          PBMTwoPlayerExpansion, PBMThreePlayerExpansion, PBMFourPlayerExpansion);

// The service that knows in which queues the user waits, and which notices of games played turn by turn have come, for
// the same one may come again. It outlives the scenes.
class PlayQueue final : public DataProvider {
 public:
  // After each change of the queues.
  Event<> OnQueueUpdated;

  bool ContainsQueue(const std::string& name) const { return queues.contains(name); }
  void SetInQueue(const std::string& name, bool isIn);

  // These ask the service. The user counts as waiting from the moment of joining, but not if that fails; and until
  // leaving has succeeded. Of a failure they are told.
  Steps<Wait> RequestQueueMatch(QueueName queue);
  Steps<Wait> RequestLeaveQueue(std::string queue);
  // Asks about those queues of games played turn by turn that people are offered.
  Steps<Wait> RefreshQueueList();

  // Each answers whether the notice is new.
  bool ReceivedPBMMatchFound(const PBMMatchFound& notice) { return received.emplace(notice.gameID, 0).second; }
  bool ReceivedPBMTurnReady(const PBMTurnReady& notice) {
    return received.emplace(notice.gameID, notice.turnNumber).second;
  }
  // All notices of this game count as new again.
  void ResetTurnPlayed(GameID game) {
    std::erase_if(received, [game](const auto& notice) { return notice.first == game; });
  }

  RECORD(PlayQueue);

 private:
  std::set<std::string> queues;
  std::set<std::pair<GameID, int>> received;  // with the turn, which is 0 for the beginning
};

}  // namespace client::match
