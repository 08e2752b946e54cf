#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/shell/chat/chat_provider.h"

namespace client::shell {

// The lines that the user has posted and the service hasn't sent back. Lines that were written to a dead connection
// never come back, and are posted again.
struct LinesOnTheirWay {
  struct Line {
    std::string text;
    std::int64_t after;      // the time stamp of the newest line that had arrived before it
    bool isInDoubt = false;  // true once the history was requested, which will show whether the service got this line
  };

  AccountID user;
  std::vector<Line> lines;
  std::int64_t newest = 0;

  void Post(std::string text) { lines.push_back({std::move(text), newest}); }
  // Sets `isInDoubt` for all lines. Called when the chat's history is requested.
  void Doubt();
  void Hear(const ClientChatMessage& heard);
  // Removes and returns the lost lines: those that are still in doubt after the whole history was passed to Hear().
  std::vector<std::string> TakeLost();
};

}  // namespace client::shell
