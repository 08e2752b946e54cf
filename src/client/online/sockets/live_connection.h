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

// How a match goes on whose connection is beyond repair.
enum class ReconnectBehaviour { None, ReturnToMainMenu, ReloadPlaymat };

// The conversation with the host of an online match, made reliable: the messages of either side reach the other one in
// order and once, however often the socket breaks in between.
//
// A frame of the service begins with eight digits: the number of its message, which is acknowledged, or one of three
// reserved ones for a pong, an acknowledgement and an error. The client numbers what must not be lost in the same way,
// and keeps it until it is acknowledged.
class LiveConnection {
 public:
  // In milliseconds.
  static constexpr int PING_DELAY = 2000;
  static constexpr int RECONNECT_LATENCY_THRESHOLD = 18000;
  static constexpr int MAX_RECONNECT_MILLISECONDS = 15000;
  static constexpr int NetworkLostTimeout = 5000;
  static constexpr int ReconnectPause = 3000;
  // So long the message that is due may stay away when later ones have come.
  static constexpr int GapTimeout = 45000;
  // All frames between two answers of the player.
  static constexpr std::size_t MostBytes = std::size_t{16} << 20;
  // So many connections in a row may bring no frame.
  static constexpr int MaxReconnects = 3;
  // The error when the account sits here on another device now. All others tell that it isn't let in.
  static constexpr char Duplicate[] = "Duplicate connection";

  // Takes over a socket on which the seat has been joined, and the frames that wait in it.
  LiveConnection(std::unique_ptr<KVLWebSocket> socket, KVLPlayerSession seat);
  ~LiveConnection();

  // What is written while the connection is down goes out once it is joined again. Nothing does after Dispose().
  void Write(const Value& message);

  // To be called in each frame: pings, and replaces a connection that has broken or fallen silent.
  void Update(bool networkAvailable);
  // The service's next message, or none.
  ObjectPtr TakeMessage();

  // For a program that is put aside, and comes back.
  void Pause();
  void Resume();
  // For a client that can't make sense of what it has got, which is no fault of the network.
  void AskForReload();
  bool HasAskedForReload() const { return hasAskedForReload; }
  // Closes it for good.
  void Dispose();

  // Whether the service has acknowledged all that may not be lost.
  bool AllArrived() const { return unacknowledged.empty(); }
  // Whether what is written goes out at once.
  bool Joined() const;
  bool Reconnecting() const { return reconnectingSince.has_value(); }
  // The time that the last ping took, or has taken so far.
  int LatencyAverage() const { return latencyAverage; }

  // Once it is not None, it stays. The error is in the service's own words, or empty.
  ReconnectBehaviour Behaviour() const { return behaviour; }
  const std::string& GameErrorMessage() const { return gameErrorMessage; }

  // The match has ended, so that a connection which is lost from now on is no matter.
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

  int currentCounter = 0;  // the number of the message that the service owes next
  std::map<int, ObjectPtr> outOfOrderMessages;
  std::size_t bytes = 0;  // since the player's last answer
  std::int32_t gapSince = 0;
  std::deque<ObjectPtr> arrived;

  int clientCounter = 0;
  std::map<int, std::string> unacknowledged;  // whole frames
  std::vector<std::string> heldBack;          // those without a number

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
