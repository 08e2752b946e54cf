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
// In seconds. What was said before that is no longer what they talk about.
constexpr double lostLinesMatter = 60;

ClientChatMessage lineOf(const ChatMessage& line) {
  return {line.Timestamp, line.AccountID, line.ScreenName, line.Message, line.Game};
}

}  // namespace

void LobbyChatProvider::onStart() {
  lastViewed = TryParseNumber<std::int64_t>(Prefs().RecentLobbyChatTimestamp.Get()).value_or(-1);
  // Older versions took over what a line from the far future said.
  if (lastViewed > Clock::Main().UtcMilliseconds() + aDay) lastViewed = -1;
  session = &OrThrow(Object().Find<LobbySessionProvider>());
  listening.push_back(session->AddListener<SessionProvider::Connected>([this] {
    clear();
    askedAt = Clock::Main().RealTime();
    if (CanPost()) session->Write(std::make_shared<GetLobbyChat>());
  }));
  listening.push_back(session->AddListener<LobbyChatMessages>([this](const LobbyChatMessages& history) {
    std::vector<ClientChatMessage> lines;
    std::ranges::transform(history.Messages, std::back_inserter(lines), lineOf);
    std::ranges::for_each(lines, [this](const ClientChatMessage& line) { hear(line); });
    receiveHistory(std::move(lines));
    postLostLines();
  }));
  listening.push_back(session->AddListener<LobbyChatMessageAdded>([this](const LobbyChatMessageAdded& added) {
    hear(lineOf(added.Message));
    receive(lineOf(added.Message));
  }));
}

void LobbyChatProvider::hear(const ClientChatMessage& line) {
  const auto isLater = [&](const OwnLine& own) { return own.user == line.Sender && own.after < line.Timestamp; };
  auto arrived =
      std::ranges::find_if(onTheirWay, [&](const OwnLine& own) { return isLater(own) && own.text == line.Message; });
  // The service may have changed its words.
  if (arrived == onTheirWay.end()) arrived = std::ranges::find_if(onTheirWay, isLater);
  if (arrived != onTheirWay.end()) onTheirWay.erase(arrived);
}

// They were written on a connection that was dead already. Of those since, the lines so far can't tell yet.
void LobbyChatProvider::postLostLines() {
  for (OwnLine& own : std::exchange(onTheirWay, {}))
    if (own.postedAt >= askedAt)
      onTheirWay.push_back(std::move(own));
    else if (own.user == AccountProvider::ID() && Clock::Main().RealTime() < own.postedAt + lostLinesMatter)
      AddChatMessage(std::move(own.text));
}

bool LobbyChatProvider::CanPost() const { return session && session->Initialized(); }

void LobbyChatProvider::post(const ClientChatMessage& line) {
  std::int64_t newest = 0;
  for (const ChatMessagePtr& known : Messages()) newest = std::max(newest, known->Timestamp);
  onTheirWay.push_back({line.Sender, line.Message, newest, Clock::Main().RealTime()});
  const auto request = std::make_shared<AddLobbyChat>();
  request->Message = {line.Timestamp, line.Sender, line.ScreenName, {}, line.Message, line.Game};
  session->Write(request);
}

void LobbyChatProvider::storeLastViewed() { Prefs().RecentLobbyChatTimestamp.Set(std::to_string(lastViewed)); }

DESCRIBE_RECORD(LobbyChatProvider, void)

}  // namespace client::shell
