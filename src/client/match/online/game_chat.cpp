#include "client/match/online/game_chat.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <string>
#include <utility>
#include <vector>

#include "client/match/online/online_host.h"
#include "client/match/pump/match_hub.h"
#include "foundation/messages/chat.h"
#include "platform/scene/scene_json.h"

namespace client::match {
namespace {

// Those of the user's lines that the service hasn't sent back. They outlive the table, which is set up anew where its
// connection can't be repaired.
struct LinesOnTheirWay {
  struct Line {
    std::string text;
    std::int64_t after;      // the time stamp of the newest line before it
    bool isInDoubt = false;  // the lines so far, which were asked for since, will tell whether it has arrived
  };

  GameID game;
  AccountID user;
  std::vector<Line> lines;
  std::int64_t newest = 0;

  void Hear(const GameChatMessage& heard) {
    const auto isLater = [&](const Line& line) { return line.after < heard.timestamp; };
    const auto isIt = [&](const Line& line) { return line.text == heard.message && isLater(line); };
    if (heard.accountID == user) {
      auto arrived = std::ranges::find_if(lines, isIt);
      // The service may have changed its words.
      if (arrived == lines.end() && heard.timestamp > newest) arrived = std::ranges::find_if(lines, isLater);
      if (arrived != lines.end()) lines.erase(arrived);
    }
    newest = std::max(newest, heard.timestamp);
  }
};

LinesOnTheirWay& onTheirWay() {
  static LinesOnTheirWay lines;
  return lines;
}

ClientChatMessage chatLineOf(const GameChatMessage& line) {
  return {line.timestamp, line.accountID, line.screenName, line.message};
}

}  // namespace

void GameChatProvider::onStart() {
  host = Object().Find<VarneOnlineMatch>();
  if (!host) return;
  const GameID game = KavonMatchHub::Get().Game();
  if (onTheirWay().game != game || onTheirWay().user != host->User()) onTheirWay() = {game, host->User()};
  listening.push_back(host->AddListener<GameChatMessages>([this](const GameChatMessages& history) {
    std::vector<ClientChatMessage> lines;
    std::ranges::transform(history.messages, std::back_inserter(lines), chatLineOf);
    receiveHistory(std::move(lines));
    for (const GameChatMessage& line : history.messages) onTheirWay().Hear(line);
    postLostLines();
  }));
  listening.push_back(host->AddListener<GameChatAdded>([this](const GameChatAdded& added) {
    receive(chatLineOf(added.message));
    onTheirWay().Hear(added.message);
  }));
  askForLines();
}

void GameChatProvider::onUpdate() {
  const bool isInterrupted = host && host->Interrupted();
  if (std::exchange(wasInterrupted, isInterrupted) && !isInterrupted && !onTheirWay().lines.empty()) askForLines();
}

void GameChatProvider::askForLines() {
  for (auto& line : onTheirWay().lines) line.isInDoubt = true;
  host->Write(std::make_shared<GetGameChat>());
}

void GameChatProvider::postLostLines() {
  if (!CanPost()) return;
  std::vector<std::string> lost;
  std::erase_if(onTheirWay().lines, [&](const auto& line) {
    if (line.isInDoubt) lost.push_back(line.text);
    return line.isInDoubt;
  });
  for (std::string& text : lost) AddChatMessage(std::move(text));
}

bool GameChatProvider::CanPost() const { return host && !host->Leaving() && !host->Interrupted(); }

void GameChatProvider::post(const ClientChatMessage& line) {
  onTheirWay().lines.push_back({line.Message, onTheirWay().newest});
  const auto request = std::make_shared<AddGameChat>();
  request->message = {line.Timestamp, line.Sender, line.ScreenName, {}, line.Message};
  host->Write(request);
}

DESCRIBE_RECORD(GameChatProvider, void)

}  // namespace client::match
