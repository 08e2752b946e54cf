#pragma once

#include <set>
#include <utility>

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "foundation/messages/game_flow.h"
#include "runtime/component.h"

namespace client::match {

// The service that remembers which notices of games played turn by turn have come, for the same one may come again.
// It outlives the scenes.
class PlayQueue final : public Component {
 public:
  // Each answers whether the notice is new.
  bool ReceivedPBMMatchFound(const PBMMatchFound& notice) { return received.emplace(notice.gameID, 0).second; }
  bool ReceivedPBMTurnReady(const PBMTurnReady& notice) {
    return received.emplace(notice.gameID, notice.turnNumber).second;
  }
  // All of this game's count as new again.
  void Forget(GameID game) {
    std::erase_if(received, [game](const auto& notice) { return notice.first == game; });
  }

  RECORD(PlayQueue);

 private:
  std::set<std::pair<GameID, int>> received;  // with the turn, which is 0 for the beginning
};

}  // namespace client::match
