#include "client/shell/chat/chat_provider.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <utility>

#include "client/online/account/account_provider.h"
#include "client/online/web/client_version.h"
#include "client/shell/settings/prefs.h"
#include "foundation/util/text.h"
#include "platform/device/local_formats.h"
#include "runtime/clock.h"

namespace client::shell {
namespace {

// Limits for what is kept of the chat. Anybody can post any number of lines of any length, and each one must be laid
// out.
constexpr std::size_t mostChatLines = 500, longestChatLine = 1000, longestSenderName = 100;

}  // namespace

ClientChatMessage::ClientChatMessage(std::int64_t timestamp, AccountID sender, std::string screenName,
                                     std::string message, std::string game)
    : Timestamp(timestamp),
      Sender(sender),
      ScreenName(std::move(screenName)),
      Message(std::move(message)),
      Game(std::move(game)) {}

bool ClientChatMessage::IsOwn() const { return Sender == AccountProvider::ID(); }

std::string ClientChatMessage::ToString() const {
  return fmt::format("[{}] {}, {}, {}", MomentText(Timestamp), ScreenName, Message, Game);
}

std::vector<ChatMessagePtr> ChatProvider::VisibleMessages() const {
  const std::vector<AccountID>& blocked = Prefs().BlockedAccountIDs.Get();
  std::vector<ChatMessagePtr> visible = messages;
  std::erase_if(visible, [&](const ChatMessagePtr& line) { return std::ranges::count(blocked, line->Sender) > 0; });
  std::ranges::stable_sort(visible, {}, &ClientChatMessage::Timestamp);
  return visible;
}

void ChatProvider::AddChatMessage(std::string text) {
  if (!CanPost()) return;
  post({-1, AccountProvider::ID(), AccountProvider::Username(), std::move(text), ClientVersion::Main().Client});
}

void ChatProvider::MarkAllViewed() {
  const std::int64_t before = lastViewed;
  for (const ChatMessagePtr& line : messages) lastViewed = std::max(lastViewed, line->Timestamp);
  if (lastViewed != before) storeLastViewed();
}

void ChatProvider::clear() {
  messages.clear();
  ++version;
}

void ChatProvider::receive(ClientChatMessage line) {
  line.Message = Ellipsify(line.Message, longestChatLine, "…");
  line.ScreenName = Ellipsify(line.ScreenName, longestSenderName, "…");
  // Lowers time stamps that are in the future. Otherwise, once the user has seen such a line, all lines that arrive
  // before that future time would count as read.
  line.Timestamp = std::min(line.Timestamp, std::max(Clock::Main().UtcMilliseconds(), lastViewed + 1));
  if (messages.size() == mostChatLines)
    messages.erase(std::ranges::min_element(messages, {}, &ClientChatMessage::Timestamp));
  messages.push_back(Shared(Compose(std::move(line))->GetOne<ClientChatMessage>()));
  ++version;
}

void ChatProvider::receiveHistory(std::vector<ClientChatMessage> lines) {
  const std::vector<ChatMessagePtr> early = messages;
  for (ClientChatMessage& line : lines) {
    const auto isSame = [&](const ChatMessagePtr& known) {
      // The known line may have a lower time stamp, because receive() lowers those that are in the future.
      return line.Timestamp >= known->Timestamp && line.Sender == known->Sender && line.Message == known->Message;
    };
    if (std::ranges::none_of(early, isSame)) receive(std::move(line));
  }
}

}  // namespace client::shell
