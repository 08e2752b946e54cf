#include "client/online/social/friend_commands.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "client/online/social/platform_provider.h"

namespace client::online {

Steps<Wait> FriendCommand::execute() {
  send(PlatformProvider::Find());
  co_yield Until{[this] { return outcome.has_value(); }};
}

void FriendCommand::succeedOn(Event<>& change) {
  listening.push_back(change.Listen([this] { finish(ErrorInfo::NONE); }));
}

void FriendCommand::finish(ErrorInfo status) {
  if (!Completed()) outcome = std::move(status);
  listening.clear();
}

void AcceptFriendInvitation::send(PlatformProvider& provider) {
  succeedOn(provider.Invitations.OnUpdated);
  provider.AcceptFriendInvite(sender);
}

void DeclineFriendInvitation::send(PlatformProvider& provider) {
  succeedOn(provider.Invitations.OnUpdated);
  provider.DeclineFriendInvite(sender);
}

void RemoveFriend::send(PlatformProvider& provider) {
  if (provider.Friends.GetEntryByID(accountID)) {
    succeedOn(provider.Friends.OnUpdated);
    provider.RemoveFriend(accountID);
    return;
  }
  const auto& invitations = provider.Invitations.All();
  const auto pending = std::ranges::find(invitations, accountID, &InvitationEntry::to);
  if (pending == invitations.end()) return;
  succeedOn(provider.Invitations.OnUpdated);
  provider.CancelFriendInvite((*pending)->toUsername, accountID);
}

void SendFriendInvitation::send(PlatformProvider& provider) {
  succeedOn(provider.Invitations.OnUpdated);
  listening.push_back(provider.AddHandler<incoming::AccountNotFound>([this](const auto&) { finish(404); }));
  if (invitee)
    provider.AddFriendByAccountID(invitee.ToString());
  else
    provider.AddFriend(emailOrScreenname);
}

Steps<Wait> SendInvitationEmail::execute() {
  const auto post = std::make_shared<HttpPostRequest>(
      platformAccountURI + "/account/v2/sendinvitationemail",
      fmt::format(R"({{"from":{},"to":{},"locale":{},"client":{}}})", JSON::ToJSON(TokenStore::Token()),
                  JSON::ToJSON(to), JSON::ToJSON(locale), JSON::ToJSON(client)),
      "application/json; charset=UTF-8");
  co_yield post;

  const WebResponseData& response = post->Response();
  if (post->Status().Code == KvlWebRequestCommand::NetworkError)
    status = post->Status().Exception;
  else if (response.Code / 100 == 2)
    status = ErrorInfo::NONE;
  else
    status = {response.Code, std::make_exception_ptr(std::runtime_error(response.Text())), response.Text()};
}

}  // namespace client::online
