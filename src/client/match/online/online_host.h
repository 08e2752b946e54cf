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

// The host of a match whose rules run at the game service. If its connection is beyond repair, the match is reloaded,
// or the user waits in the menus until the service responds. If that doesn't help, the match is left, and the user is
// told why.
class VarneOnlineMatch final : public VarneMatch, public INetworkLatency {
 public:
  VarneOnlineMatch();
  ~VarneOnlineMatch() override;

  // Takes over a socket on which the user has joined the match. Messages arrive from the next frame on. `reloads` is
  // how many times in a row the match was reloaded before this.
  void Configure(KVLPlayerSession seat, std::unique_ptr<KVLWebSocket> socket, int reloads);
  AccountID User() const override { return user; }
  bool IsLive() const override { return live; }
  bool Notified(GameID about) override;

  void WriteAnswer(Value message) override;
  void HandleStuckMatch() override;
  bool IsStuck() const override;
  // Resign() and LeavePlaymatWithoutResigning() wait for a limited time until the service has received the resignation,
  // or the player's last answers. If the service hasn't by then, the player gets an error message. Until the answers
  // have arrived, a broken connection is still repaired. In a live match, LeavePlaymatWithoutResigning() also resigns,
  // because such a match goes on without absent players.
  Steps<Wait> Resign() override;
  Steps<Wait> LeavePlaymatWithoutResigning() override;
  // Leaves the match. `error` is a key for DisconnectReason(), such as the error message of the service, or empty if
  // only the connection was lost. Does nothing if the match is being left already.
  void LeaveMatchDueToError(std::string error);

  // Returns whether the player's answers have to wait, for the network or for a new connection.
  bool Interrupted() const;
  // Returns whether the service has yet to confirm an answer of the player.
  bool AwaitsService() const;
  int LatencyAverage() const override;
  // Returns the service's reason for ending the connection, or an empty string.
  const std::string& Error() const;
  // Returns whether the service doesn't let the user in. The seat may be lost, or the token has just expired.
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
  int entities = 0;  // how many the host's messages have added
  // Whether the player has been told what a resignation has cost them.
  bool rated = false;
};

}  // namespace client::match
