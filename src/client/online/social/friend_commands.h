#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/online/online.h"
#include "foundation/commands/failable.h"
#include "foundation/ids/typed_id.h"
#include "runtime/event.h"

namespace client::online {

class PlatformProvider;

// A request to the social service. No answer names its request, so the next change of the list that it is about counts
// as its success. It has no limit of time: run it as `command | InterruptAfter(10)`, and read the status of the command
// itself, which is then 408.
class FriendCommand : public IFailable {
 public:
  ErrorInfo Status() const override { return outcome.value_or(408); }

 protected:
  // Listens for the answer, and sends the request.
  virtual void send(PlatformProvider& provider) = 0;
  void succeedOn(Event<>& change);
  void finish(ErrorInfo status);

  std::vector<Subscription> listening;

 private:
  Steps<Wait> execute() final;

  std::optional<ErrorInfo> outcome;
};

class AcceptFriendInvitation final : public FriendCommand {
 public:
  explicit AcceptFriendInvitation(std::string sender) : sender(std::move(sender)) {}

 private:
  void send(PlatformProvider& provider) override;

  const std::string sender;
};

class DeclineFriendInvitation final : public FriendCommand {
 public:
  explicit DeclineFriendInvitation(std::string sender) : sender(std::move(sender)) {}

 private:
  void send(PlatformProvider& provider) override;

  const std::string sender;
};

// Ends a friendship, or takes back the invitation to one. Where there is neither, nothing is sent and nothing answers.
class RemoveFriend final : public FriendCommand {
 public:
  explicit RemoveFriend(std::string accountID) : accountID(std::move(accountID)) {}

 private:
  void send(PlatformProvider& provider) override;

  const std::string accountID;
};

// Fails with 404 when the service knows no such person.
class SendFriendInvitation final : public FriendCommand {
 public:
  explicit SendFriendInvitation(std::string emailOrScreenname) : emailOrScreenname(std::move(emailOrScreenname)) {}
  explicit SendFriendInvitation(AccountID invitee) : invitee(invitee) {}

 private:
  void send(PlatformProvider& provider) override;

  const std::string emailOrScreenname;
  const AccountID invitee;
};

// Has the account service write to somebody who doesn't play this game yet.
class SendInvitationEmail final : public IFailable {
 public:
  // `platformAccountURI` is the base address of the service.
  SendInvitationEmail(std::string platformAccountURI, std::string client, std::string to, std::string locale)
      : platformAccountURI(std::move(platformAccountURI)),
        client(std::move(client)),
        to(std::move(to)),
        locale(std::move(locale)) {}

  // -1 until a whole answer has come. A refusal has the status of the answer, and its body as the message.
  ErrorInfo Status() const override { return status; }

 private:
  Steps<Wait> execute() override;

  const std::string platformAccountURI;
  const std::string client;
  const std::string to;
  const std::string locale;
  ErrorInfo status = CoreErrors::UNEXPECTED_EXCEPTION;
};

}  // namespace client::online
