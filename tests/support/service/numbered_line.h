#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "support/service/network.h"

namespace standin {

// The service's end of a player's line to a match. It outlasts a broken connection: messages are numbered and kept
// until they are acknowledged, and the client's counted ones count once.
class NumberedLine {
 public:
  // What stands in place of a number before the frames that have none.
  static constexpr std::string_view Pong = "90000000";
  static constexpr std::string_view Acknowledgement = "91000000";
  static constexpr std::string_view Error = "92000000";

  // Starts at number 0, for a client that knows nothing.
  void Begin(PeerPtr to);
  // Goes on where the last connection broke. False when that was too long ago.
  bool Resume(PeerPtr to);
  void Break();
  // Nothing is kept any more, and it can't be resumed.
  void End();

  const PeerPtr& Connection() const { return peer; }
  // Whether the client has all that it was to be sent.
  bool AllArrived() const { return isOpen && unacknowledged.empty(); }

  void Send(std::string_view message);
  // Answers pings and acknowledges what is counted. Whatever is for the match comes back, without its number.
  std::optional<std::string> Receive(const std::string& frame);
  // Sends again what the client has left unacknowledged for long.
  void Step();

 private:
  void waitAnew();
  void sendUnacknowledged();

  PeerPtr peer;
  bool isOpen = false;
  double brokenAt = 0;
  int next = 0;
  std::map<std::string, std::string> unacknowledged;  // frames by their numbers
  std::set<std::string> counted;
  // Of the last acknowledgement. A client in this process can't answer without frames, however long one of them takes.
  double quietSince = 0;
  int quietSteps = 0;
};

}  // namespace standin
