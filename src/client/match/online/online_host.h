#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/core/logging/error_reporter.h"
#include "client/match/host/varne_match.h"
#include "foundation/messages/game_session.h"

namespace client::online {
class KVLWebSocket;
class LiveConnection;
}  // namespace client::online

namespace client::match {

// The host of a match whose rules run at the game service. When its connection is beyond repair, it has the match
// reloaded, or left with a sentence: also when reloading doesn't help.
class VarneOnlineMatch final : public VarneMatch, public INetworkLatency {
 public:
  VarneOnlineMatch();
  ~VarneOnlineMatch() override;

  // Takes over a socket on which the seat has been joined. Messages flow from the next frame on. `reloads` have led
  // here, one right after the other.
  void Configure(KVLPlayerSession seat, std::unique_ptr<KVLWebSocket> socket, int reloads);
  AccountID User() const override { return user; }
  bool IsLive() const override { return live; }
  bool Notified(GameID about) override;

  void WriteAnswer(Value message) override;
  void HandleStuckMatch() override;
  bool IsStuck() const override;
  // Both wait until the service knows, while a broken connection is still repaired, and tell the player if it doesn't.
  // A live match doesn't wait for anybody: to leave it is to resign.
  Steps<Wait> Resign() override;
  Steps<Wait> LeavePlaymatWithoutResigning() override;
  // With the service's own words. Does nothing when somebody is leaving already.
  void LeaveMatchDueToError(std::string error);

  // Whether answers have to wait, for the network or for a new connection.
  bool Interrupted() const;
  // Whether it hasn't yet confirmed what the player has answered.
  bool AwaitsService() const;
  int LatencyAverage() const override;
  // Why it has, in the service's own words; or empty.
  const std::string& Error() const;
  // It is told so for a seat that is lost, and also for a token that has expired.
  bool IsTurnedAway() const;

 private:
  void onUpdate() override;
  void onDestroy() override;
  void hear(const ObjectPtr& message);
  void lookForNetwork();
  void leaveOrReload() override;
  Steps<Wait> returnWhereSeated();
  void reload();

  GameID game;
  AccountID user;
  bool live = false;
  std::unique_ptr<LiveConnection> connection;
  bool networkAvailable = true;
  std::int32_t lookedForNetworkAt = 0;
  RoutineHandle findingSeat;
  int reloadsInARow = 0;
  std::int32_t joinedAt = 0;
  Subscription pausing, answering;
  int entities = 0;  // that have been added so far
  // What a resignation has cost was told.
  bool rated = false;
};

}  // namespace client::match
