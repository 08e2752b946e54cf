#include "client/match/online/game_chat.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "client/match/online/online_host.h"
#include "foundation/messages/chat.h"
#include "platform/scene/scene_json.h"

namespace client::match {
namespace {

ClientChatMessage chatLineOf(const GameChatMessage& line) {
  return {line.timestamp, line.accountID, line.screenName, line.message};
}

}  // namespace

void GameChatProvider::onStart() {
  host = Object().Find<VarneOnlineMatch>();
  if (!host) return;
  listening.push_back(host->AddListener<GameChatMessages>([this](const GameChatMessages& history) {
    std::vector<ClientChatMessage> lines;
    std::ranges::transform(history.messages, std::back_inserter(lines), chatLineOf);
    receiveHistory(std::move(lines));
  }));
  listening.push_back(
      host->AddListener<GameChatAdded>([this](const GameChatAdded& added) { receive(chatLineOf(added.message)); }));
  host->Write(std::make_shared<GetGameChat>());
}

// A line that waited for the connection would be lost if the match had to be reloaded.
bool GameChatProvider::CanPost() const { return host && !host->Leaving() && !host->Interrupted(); }

void GameChatProvider::post(const ClientChatMessage& line) {
  const auto request = std::make_shared<AddGameChat>();
  request->message = {line.Timestamp, line.Sender, line.ScreenName, {}, line.Message};
  host->Write(request);
}

DESCRIBE_RECORD(GameChatProvider, void)

}  // namespace client::match
