#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/online/online.h"
#include "foundation/json/value.h"
#include "foundation/messages/game_session.h"
#include "runtime/event.h"

namespace client::online {

class KVLWebSocket;

// What happens to a match whose connection can't be repaired.
enum class ReconnectBehaviour { None, ReturnToMainMenu, ReloadPlaymat };

// A reliable connection to the host of an online match. The numbered messages of both sides arrive in order and once,
// however often the socket breaks in between.
//
// Each frame from the service begins with eight digits: the number of its message, which the client acknowledges, or
// one of three reserved numbers for a pong, an acknowledgement and an error. The client also puts a number before each
// message that mustn't be lost, and keeps the message until the service has acknowledged it.
class LiveConnection {
 public:
  // In milliseconds.
  static constexpr int PING_DELAY = 2000;
  static constexpr int RECONNECT_LATENCY_THRESHOLD = 18000;
  static constexpr int MAX_RECONNECT_MILLISECONDS = 15000;
  static constexpr int NetworkLostTimeout = 5000;
  static constexpr int ReconnectPause = 3000;
  // How long the next message may be missing when later ones have already arrived.
  static constexpr int GapTimeout = 45000;
  // The maximum size of all frames that arrive between two answers of the player.
  static constexpr std::size_t MostBytes = std::size_t{16} << 20;
  // The connection is given up after this many reconnects in a row if the service sends nothing after any of them.
  static constexpr int MaxReconnects = 3;
  // The error if the account has joined the match on another device. Any other error means that the host refuses the
  // player.
  static constexpr char Duplicate[] = "Duplicate connection";

  // Takes over a socket on which the player has joined the match, with the frames that wait in it.
  LiveConnection(std::unique_ptr<KVLWebSocket> socket, KVLPlayerSession seat);
  ~LiveConnection();

  // Messages that are written while the connection is down are sent once the match is joined again. After Dispose(),
  // nothing is sent.
  void Write(const Value& message);

  // Call this in each frame. It sends pings, and replaces a connection that has broken or doesn't respond.
  void Update(bool networkAvailable);
  // Removes and returns the next message of the service, or returns nullptr.
  ObjectPtr TakeMessage();

  // Closes the connection while the program is in the background, and reconnects afterwards.
  void Pause();
  void Resume();
  // Asks for a reload of the match. Call this if the client can't process what it has received, although the network is
  // fine.
  void AskForReload();
  bool HasAskedForReload() const { return hasAskedForReload; }
  // Closes the connection permanently.
  void Dispose();

  // Returns whether the service has acknowledged all messages that mustn't be lost.
  bool AllArrived() const { return unacknowledged.empty(); }
  // Returns whether the connection is open, so that messages are sent at once.
  bool Joined() const;
  bool Reconnecting() const { return reconnectingSince.has_value(); }
  // Returns the milliseconds that the last ping took, or that the current one has taken so far if that is more.
  int LatencyAverage() const { return latencyAverage; }

  // Returns None while the connection can be repaired. Any other value is final.
  ReconnectBehaviour Behaviour() const { return behaviour; }
  // Returns why the service ended the connection: `Duplicate` if the account has joined the match on another device,
  // else the service's own words. Empty if it hasn't.
  const std::string& GameErrorMessage() const { return gameErrorMessage; }

  // Whether the match has ended or was left, so that a lost connection doesn't matter any more.
  bool gameOver = false;

 private:
  void handleMessage(std::string_view frame);
  void handleNumbered(int number, std::string_view body);
  void handleGameError(const std::string& error);
  void handleOpen();
  void handleClose();

  void watchNetwork(bool available);
  void watchGap();
  void ping();
  void initializeReconnect();
  void reconnect();
  void giveUp(ReconnectBehaviour how);
  void endWithError(std::string error);

  const std::unique_ptr<KVLWebSocket> socket;
  const KVLPlayerSession seat;

  int currentCounter = 0;  // the number of the next message expected from the service
  std::map<int, ObjectPtr> outOfOrderMessages;
  std::size_t bytes = 0;  // received since the player's last answer
  std::int32_t gapSince = 0;
  std::deque<ObjectPtr> arrived;

  int clientCounter = 0;
  std::map<int, std::string> unacknowledged;  // whole frames
  std::vector<std::string> heldBack;          // messages that need no acknowledgment, until the match is joined again

  std::int32_t lastPingTime;
  bool waitingForPong = false;
  int latencyAverage = 0;

  bool paused = false;
  bool startReconnect = false;
  std::optional<std::int32_t> reconnectingSince;
  std::int32_t triedAt = 0;
  std::optional<std::int32_t> networkLostSince;
  int reconnectsWithoutSuccess = 0;

  ReconnectBehaviour behaviour = ReconnectBehaviour::None;
  bool hasAskedForReload = false;
  std::string gameErrorMessage;
  std::vector<Subscription> listening;
};

}  // namespace client::online
