#include "client/match/online/game_chat.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "client/match/online/online_host.h"
#include "client/match/pump/match_hub.h"
#include "client/shell/chat/lines_on_their_way.h"
#include "foundation/messages/chat.h"
#include "platform/scene/scene_json.h"

namespace client::match {
namespace {

// The chat messages that the user has sent, and that the service hasn't sent back yet. They must survive when the
// match's scene is loaded again, which happens if the connection can't be repaired.
struct LinesOfMatch : LinesOnTheirWay {
  GameID game;
};

LinesOfMatch& onTheirWay() {
  static LinesOfMatch lines;
  return lines;
}

// Returns the time stamp up to which the user has read the chat of this match since the program was started. So whoever
// comes back to a match isn't told of lines that they have read.
std::int64_t& readUpTo(AccountID user) {
  static std::map<std::pair<AccountID, GameID>, std::int64_t> timestamps;
  return timestamps[{user, KavonMatchHub::Get().Game()}];
}

ClientChatMessage chatLineOf(const GameChatMessage& line) {
  return {line.timestamp, line.accountID, line.screenName, line.message};
}

}  // namespace

void GameChatProvider::onStart() {
  host = Object().Find<VarneOnlineMatch>();
  if (!host) return;
  const GameID game = KavonMatchHub::Get().Game();
  lastViewed = readUpTo(host->User());
  if (onTheirWay().game != game || onTheirWay().user != host->User()) onTheirWay() = {{host->User()}, game};
  listening.push_back(host->AddListener<GameChatMessages>([this](const GameChatMessages& history) {
    std::vector<ClientChatMessage> lines;
    std::ranges::transform(history.messages, std::back_inserter(lines), chatLineOf);
    for (const ClientChatMessage& line : lines) onTheirWay().Hear(line);
    receiveHistory(std::move(lines));
    if (!CanPost()) return;
    for (std::string& text : onTheirWay().TakeLost()) AddChatMessage(std::move(text));
    // Forgets the lines that were just posted again, so that they aren't posted a third time. One of them may have made
    // the host close the connection, and would do so again.
    onTheirWay().lines.clear();
  }));
  listening.push_back(host->AddListener<GameChatAdded>([this](const GameChatAdded& added) {
    receive(chatLineOf(added.message));
    onTheirWay().Hear(chatLineOf(added.message));
  }));
  askForLines();
}

void GameChatProvider::onUpdate() {
  const bool isInterrupted = host && host->Interrupted();
  if (std::exchange(wasInterrupted, isInterrupted) && !isInterrupted && !onTheirWay().lines.empty()) askForLines();
}

void GameChatProvider::askForLines() {
  onTheirWay().Doubt();
  host->Write(std::make_shared<GetGameChat>());
}

bool GameChatProvider::CanPost() const { return host && !host->Leaving() && !host->Interrupted(); }

void GameChatProvider::post(const ClientChatMessage& line) {
  onTheirWay().Post(line.Message);
  const auto request = std::make_shared<AddGameChat>();
  request->message = {line.Timestamp, line.Sender, line.ScreenName, {}, line.Message};
  host->Write(request);
}

void GameChatProvider::storeLastViewed() { readUpTo(host->User()) = lastViewed; }

DESCRIBE_RECORD(GameChatProvider, void)

}  // namespace client::match
