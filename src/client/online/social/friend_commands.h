#pragma once

#include <set>
#include <string>
#include <utility>
#include <vector>

#include "client/online/web/change_request.h"
#include "foundation/ids/typed_id.h"
#include "runtime/event.h"

namespace client::online {

class PlatformProvider;

// A request to the social service. No answer names its request, so it has counted once the user's lists show it. They
// are asked for when nothing comes, and come anew after a lost connection. A service that says nothing at all has ten
// seconds.
class FriendCommand : public ChangeRequest {
 protected:
  FriendCommand() : ChangeRequest(/*patience=*/7) {}

  // Sends the request. It may listen for an answer of its own.
  virtual void write(PlatformProvider& provider) = 0;
  // Whether the lists show that it has counted.
  virtual bool isDone(const PlatformProvider& provider) const = 0;

  std::vector<Subscription> listening;

 private:
  Steps<Wait> send() final;
  CommandPtr lookForOutcome() final;
  double patienceForLooks() const final;
  Steps<Wait> readLists();

  double sentAt = 0;
};

class AcceptFriendInvitation final : public FriendCommand {
 public:
  explicit AcceptFriendInvitation(std::string sender) : sender(std::move(sender)) {}

 private:
  void write(PlatformProvider& provider) override;
  bool isDone(const PlatformProvider& provider) const override;

  const std::string sender;
};

class DeclineFriendInvitation final : public FriendCommand {
 public:
  explicit DeclineFriendInvitation(std::string sender) : sender(std::move(sender)) {}

 private:
  void write(PlatformProvider& provider) override;
  bool isDone(const PlatformProvider& provider) const override;

  const std::string sender;
};

// Ends a friendship, or takes back the invitation to one. Where there is neither, nothing is sent and nothing answers.
class RemoveFriend final : public FriendCommand {
 public:
  explicit RemoveFriend(std::string accountID) : accountID(std::move(accountID)) {}

 private:
  void write(PlatformProvider& provider) override;
  bool isDone(const PlatformProvider& provider) const override;

  const std::string accountID;
  bool isFriend = false;
};

// Fails with 404 when the service knows no such person, and with 409 when the two are friends already.
class SendFriendInvitation final : public FriendCommand {
 public:
  explicit SendFriendInvitation(std::string emailOrScreenname) : emailOrScreenname(std::move(emailOrScreenname)) {}
  explicit SendFriendInvitation(AccountID invitee) : invitee(invitee) {}

  // Whoever had invited the user is their friend at once.
  bool HasMadeFriends() const;

 private:
  void write(PlatformProvider& provider) override;
  bool isDone(const PlatformProvider& provider) const override;

  const std::string emailOrScreenname;
  const AccountID invitee;
  std::set<std::string> knownBefore;
};

// Has the account service write to somebody who doesn't play this game yet.
class SendInvitationEmail final : public ChangeRequest {
 public:
  // `platformAccountURI` is the base address of the service.
  SendInvitationEmail(std::string platformAccountURI, std::string client, std::string to, std::string locale)
      : ChangeRequest(/*patience=*/10, CoreErrors::UNEXPECTED_EXCEPTION),
        platformAccountURI(std::move(platformAccountURI)),
        client(std::move(client)),
        to(std::move(to)),
        locale(std::move(locale)) {}

 private:
  // Without an answer the status is -1. A refusal has that of the answer, and its body as the message.
  Steps<Wait> send() override;

  const std::string platformAccountURI;
  const std::string client;
  const std::string to;
  const std::string locale;
};

}  // namespace client::online
