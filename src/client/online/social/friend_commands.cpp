#include "client/online/social/friend_commands.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "client/online/social/platform_provider.h"
#include "runtime/clock.h"

namespace client::online {
namespace {

InvitationEntryPtr invitationTo(const PlatformProvider& provider, const std::string& accountID) {
  return provider.Invitations.GetInvitationByID(AccountProvider::LocalAccountID(), accountID);
}

bool hasInvited(const PlatformProvider& provider, const std::string& accountID) {
  return provider.Invitations.GetInvitationByID(accountID, AccountProvider::LocalAccountID()) != nullptr;
}

std::set<std::string> friendsAndInvited(const PlatformProvider& provider) {
  std::set<std::string> accounts;
  for (const RosterEntryPtr& each : provider.Friends.All()) accounts.insert(each->accountID);
  for (const InvitationEntryPtr& each : provider.Invitations.SentInvitations()) accounts.insert(each->to);
  return accounts;
}

}  // namespace

Steps<Wait> FriendCommand::send() {
  PlatformProvider& provider = PlatformProvider::Find();
  // Wait for the first lists of friends and invitations, which would otherwise look like an answer to the request.
  co_yield Until{[&provider] { return provider.KnowsLists() || !provider.Connected(); }};
  if (!provider.Connected()) co_return settle(Status());
  const auto check = [this, &provider] {
    if (isDone(provider)) settle(ErrorInfo::NONE);
  };
  listening = {provider.Friends.OnUpdated.Listen(check), provider.Invitations.OnUpdated.Listen(check)};
  write(provider);
  sentAt = Clock::Main().RealTime();
  co_yield Until{[this, &provider] { return IsSettled() || !provider.Connected(); }};
}

CommandPtr FriendCommand::lookForOutcome() {
  if (sentAt > 0) return AsCommand(readLists());
  settle(Status());  // nothing was sent, so there is no effect to look for
  // The request had to wait for the user's lists of friends and invitations, but the service hasn't sent them. Asks for
  // them again, so that the user's next attempt can work.
  PlatformProvider::Find().UpdateAll();
  return nullptr;
}

// Returns for how many seconds to wait for the lists that show whether the request has worked. If the connection broke
// right after the request, the PlatformProvider usually restores it about ten seconds later. So without a connection,
// the wait ends 16 seconds after the request, which leaves some time for the lists to arrive.
double FriendCommand::patienceForLooks() const {
  return PlatformProvider::Find().Connected() ? 3 : sentAt + 16 - Clock::Main().RealTime();
}

Steps<Wait> FriendCommand::readLists() {
  PlatformProvider& provider = PlatformProvider::Find();
  const auto judge = [this, &provider](const auto&) { settle(isDone(provider) ? ErrorInfo::NONE : Status()); };
  listening = {provider.AddHandler<incoming::Profile>(judge), provider.AddHandler<incoming::Invitations>(judge)};
  provider.UpdateFriends();
  provider.UpdateInvitations();
  co_yield Until{[this] { return IsSettled(); }};
}

void AcceptFriendInvitation::write(PlatformProvider& provider) { provider.AcceptFriendInvite(sender); }

bool AcceptFriendInvitation::isDone(const PlatformProvider& provider) const { return !hasInvited(provider, sender); }

void DeclineFriendInvitation::write(PlatformProvider& provider) { provider.DeclineFriendInvite(sender); }

bool DeclineFriendInvitation::isDone(const PlatformProvider& provider) const { return !hasInvited(provider, sender); }

void RemoveFriend::write(PlatformProvider& provider) {
  isFriend = provider.Friends.GetEntryByID(accountID) != nullptr;
  if (isFriend) return provider.RemoveFriend(accountID);
  if (const InvitationEntryPtr pending = invitationTo(provider, accountID))
    provider.CancelFriendInvite(pending->toUsername, accountID);
}

bool RemoveFriend::isDone(const PlatformProvider& provider) const {
  return isFriend ? !provider.Friends.GetEntryByID(accountID) : !invitationTo(provider, accountID);
}

void SendFriendInvitation::write(PlatformProvider& provider) {
  knownBefore = friendsAndInvited(provider);
  listening.push_back(provider.AddHandler<incoming::AccountNotFound>([this](const auto&) { settle(404); }));
  // If the person was already invited, the service sends that invitation again, which counts as a success. If the
  // person is already a friend, the service sends the list of all invitations, which is reported as status 409.
  listening.push_back(provider.AddHandler<InvitationEntry>([this](const InvitationEntry& invitation) {
    if (invitation.from == AccountProvider::LocalAccountID()) settle(ErrorInfo::NONE);
  }));
  listening.push_back(provider.AddHandler<incoming::Invitations>([this](const auto&) { settle(409); }));
  if (invitee)
    provider.AddFriendByAccountID(invitee.ToString());
  else
    provider.AddFriend(emailOrScreenname);
}

bool SendFriendInvitation::isDone(const PlatformProvider& provider) const {
  return !std::ranges::includes(knownBefore, friendsAndInvited(provider));
}

bool SendFriendInvitation::HasMadeFriends() const {
  const auto isNew = [this](const RosterEntryPtr& each) { return !knownBefore.contains(each->accountID); };
  return Status().Succeeded() && std::ranges::any_of(PlatformProvider::Find().Friends.All(), isNew);
}

Steps<Wait> SendInvitationEmail::send() {
  const auto post = std::make_shared<HttpPostRequest>(
      platformAccountURI + "/account/v2/sendinvitationemail",
      fmt::format(R"({{"from":{},"to":{},"locale":{},"client":{}}})", JSON::ToJSON(AccountProvider::Token()),
                  JSON::ToJSON(to), JSON::ToJSON(locale), JSON::ToJSON(client)),
      "application/json; charset=UTF-8");
  co_yield post;

  const WebResponseData& response = post->Response();
  ErrorInfo outcome;
  if (post->Status().Code == KvlWebRequestCommand::NetworkError)
    outcome = post->Status().Exception;
  else if (response.Code / 100 != 2)
    outcome = {response.Code, std::make_exception_ptr(std::runtime_error(response.Text())), response.Text()};
  settle(outcome, !response.IsOutcomeUnknown());
}

}  // namespace client::online
