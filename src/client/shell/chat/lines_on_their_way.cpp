#include "client/shell/chat/lines_on_their_way.h"

#include <algorithm>
#include <utility>

namespace client::shell {

void LinesOnTheirWay::Doubt() {
  for (Line& line : lines) line.isInDoubt = true;
}

void LinesOnTheirWay::Hear(const ClientChatMessage& heard) {
  const auto isLater = [&](const Line& line) { return line.after < heard.Timestamp; };
  const auto isIt = [&](const Line& line) { return line.text == heard.Message && isLater(line); };
  if (heard.Sender == user) {
    auto arrived = std::ranges::find_if(lines, isIt);
    // If no line has the same text, the service may have changed the text. The oldest line then counts as the one that
    // has arrived.
    if (arrived == lines.end() && heard.Timestamp > newest) arrived = std::ranges::find_if(lines, isLater);
    if (arrived != lines.end()) lines.erase(arrived);
  }
  newest = std::max(newest, heard.Timestamp);
}

std::vector<std::string> LinesOnTheirWay::TakeLost() {
  std::vector<std::string> lost;
  std::erase_if(lines, [&](Line& line) {
    if (line.isInDoubt) lost.push_back(std::move(line.text));
    return line.isInDoubt;
  });
  return lost;
}

}  // namespace client::shell
