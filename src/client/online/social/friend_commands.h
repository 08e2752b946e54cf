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

// A request to the social service that changes the user's list of friends or invitations. The service's responses don't
// say which request they belong to. So a request counts as successful when the lists show its effect.
//
// If no response arrives, this command requests the lists. If the connection was lost, the PlatformProvider requests
// them after it has connected again. If the service sends nothing although the connection is open, the command ends
// after ten seconds at most.
class FriendCommand : public ChangeRequest {
 protected:
  FriendCommand() : ChangeRequest(/*patience=*/7) {}

  // Sends the request. May also listen for particular answers.
  virtual void write(PlatformProvider& provider) = 0;
  // Returns whether the user's lists of friends and invitations already show the effect of the request.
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

// Ends a friendship, or cancels an invitation that the user has sent. If there is neither, no removal is sent. The
// command then succeeds when the lists are next updated, which may take seven seconds or more.
class RemoveFriend final : public FriendCommand {
 public:
  explicit RemoveFriend(std::string accountID) : accountID(std::move(accountID)) {}

 private:
  void write(PlatformProvider& provider) override;
  bool isDone(const PlatformProvider& provider) const override;

  const std::string accountID;
  bool isFriend = false;
};

// Fails with 404 if the service doesn't know the invited person, and with 409 if that person is a friend already.
class SendFriendInvitation final : public FriendCommand {
 public:
  explicit SendFriendInvitation(std::string emailOrScreenname) : emailOrScreenname(std::move(emailOrScreenname)) {}
  explicit SendFriendInvitation(AccountID invitee) : invitee(invitee) {}

  // Returns whether the two are friends at once, because the other person had already invited the user.
  bool HasMadeFriends() const;

 private:
  void write(PlatformProvider& provider) override;
  bool isDone(const PlatformProvider& provider) const override;

  const std::string emailOrScreenname;
  const AccountID invitee;
  std::set<std::string> knownBefore;
};

// Makes the account service send an e-mail to somebody who doesn't play this game yet.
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
  // Without an answer, Status() is -1. If the service refuses, it is the HTTP status, with the answer's body as the
  // message.
  Steps<Wait> send() override;

  const std::string platformAccountURI;
  const std::string client;
  const std::string to;
  const std::string locale;
};

}  // namespace client::online
