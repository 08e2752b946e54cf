#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/shell/chat/chat_provider.h"

namespace client::shell {

// Those of the user's lines that the service hasn't sent back. What was written on a dead connection never comes back,
// and is posted anew.
struct LinesOnTheirWay {
  struct Line {
    std::string text;
    std::int64_t after;      // the time stamp of the newest line before it
    bool isInDoubt = false;  // the lines so far, which were asked for since, will tell whether it has arrived
  };

  AccountID user;
  std::vector<Line> lines;
  std::int64_t newest = 0;

  void Post(std::string text) { lines.push_back({std::move(text), newest}); }
  // The lines so far are asked for.
  void Doubt();
  void Hear(const ClientChatMessage& heard);
  // Once those have been heard.
  std::vector<std::string> TakeLost();
};

}  // namespace client::shell
