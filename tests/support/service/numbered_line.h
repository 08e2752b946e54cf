#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "support/service/network.h"

namespace standin {

// The service's end of a player's connection to a match. It survives a broken socket: messages to the client are
// numbered, and kept until the client acknowledges them. Numbered messages from the client are handled only once, even
// if they arrive again.
class NumberedLine {
 public:
  // Prefixes of frames that have no number.
  static constexpr std::string_view Pong = "90000000";
  static constexpr std::string_view Acknowledgement = "91000000";
  static constexpr std::string_view Error = "92000000";

  // Starts again at number 0, for a client that knows nothing of earlier messages.
  void Begin(PeerPtr to);
  // Continues where the last connection broke. Returns false if that was too long ago.
  bool Resume(PeerPtr to);
  void Break();
  // Drops all unacknowledged messages. After this, Resume() fails.
  void End();

  const PeerPtr& Connection() const { return peer; }
  // Returns whether the client has acknowledged all messages; false after End().
  bool AllArrived() const { return isOpen && unacknowledged.empty(); }

  void Send(std::string_view message);
  // Answers pings, and acknowledges numbered messages. If the frame is a new message for the match, returns it without
  // its number, and otherwise nullopt.
  std::optional<std::string> Receive(const std::string& frame);
  // Sends messages again that the client hasn't acknowledged for a while. Ends the line if it was broken for too long.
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
  // When the wait for an acknowledgment began, and the calls of Step() since then. A client in this process needs
  // several frames to answer, however long each of them takes.
  double quietSince = 0;
  int quietSteps = 0;
};

}  // namespace standin
