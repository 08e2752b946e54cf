#include "client/shell/chat/lobby_chat_provider.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/lobby_session.h"
#include "client/online/social/lobby_chat.h"
#include "client/shell/settings/prefs.h"
#include "foundation/util/text.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"

namespace client::shell {
namespace {

constexpr std::int64_t aDay = 24 * 60 * 60 * 1000;  // in milliseconds
// Chat lines that were lost with a connection are posted again, but only if the user wrote the last one less than this
// many seconds ago. Older lines would no longer fit the conversation.
constexpr double lostLinesMatter = 60;

ClientChatMessage lineOf(const ChatMessage& line) {
  return {line.Timestamp, line.AccountID, line.ScreenName, line.Message, line.Game};
}

}  // namespace

void LobbyChatProvider::onStart() {
  lastViewed = TryParseNumber<std::int64_t>(Prefs().RecentLobbyChatTimestamp.Get()).value_or(-1);
  // Older versions stored even time stamps from the far future.
  if (lastViewed > Clock::Main().UtcMilliseconds() + aDay) lastViewed = -1;
  session = &OrThrow(Object().Find<LobbySessionProvider>());
  listening.push_back(session->AddListener<SessionProvider::Connected>([this] {
    clear();
    const AccountID user = AccountProvider::ID();
    const bool matters = onTheirWay.user == user && Clock::Main().RealTime() < postedAt + lostLinesMatter;
    if (!matters) onTheirWay = {user};
    onTheirWay.Doubt();
    if (CanPost()) session->Write(std::make_shared<GetLobbyChat>());
  }));
  listening.push_back(session->AddListener<LobbyChatMessages>([this](const LobbyChatMessages& history) {
    std::vector<ClientChatMessage> lines;
    std::ranges::transform(history.Messages, std::back_inserter(lines), lineOf);
    for (const ClientChatMessage& line : lines) onTheirWay.Hear(line);
    receiveHistory(std::move(lines));
    for (std::string& text : onTheirWay.TakeLost()) AddChatMessage(std::move(text));
    // Each lost line is posted again only once. Otherwise, if the lobby closes the connection because of a line, the
    // same line would be posted again after every reconnect.
    onTheirWay.lines.clear();
  }));
  listening.push_back(session->AddListener<LobbyChatMessageAdded>([this](const LobbyChatMessageAdded& added) {
    onTheirWay.Hear(lineOf(added.Message));
    receive(lineOf(added.Message));
  }));
}

bool LobbyChatProvider::CanPost() const { return session && session->Initialized(); }

void LobbyChatProvider::post(const ClientChatMessage& line) {
  onTheirWay.Post(line.Message);
  postedAt = Clock::Main().RealTime();
  const auto request = std::make_shared<AddLobbyChat>();
  request->Message = {line.Timestamp, line.Sender, line.ScreenName, {}, line.Message, line.Game};
  session->Write(request);
}

void LobbyChatProvider::storeLastViewed() { Prefs().RecentLobbyChatTimestamp.Set(std::to_string(lastViewed)); }

DESCRIBE_RECORD(LobbyChatProvider, void)

}  // namespace client::shell
