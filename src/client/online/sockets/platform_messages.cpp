/*
 * Translates between the platform service's JSON frames and typed messages. Both directions use an
 * object with the type under "c" and the content under "v". An incoming frame passes through
 * DecodePlatformFrame(), which looks up the class by its type and fills a new object from the
 * descriptions below. Outgoing messages are built by the functions in the outgoing namespace,
 * which prepare the content as JSON text, and Frame() puts the type around it.
 */
#include "client/online/sockets/platform_messages.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>

#include "client/online/account/account_provider.h"
#include "foundation/util/text.h"
#include "runtime/clock.h"

namespace client::online {
namespace {

// Removes the friend code, which is a "+" and four digits. A name that is too short to have one is returned unchanged.
std::string withoutFriendCode(const std::string& username) {
  // The code is cut off by length: "Alice+1234" has 10 characters, so the first 5 remain. A name
  // of exactly 5 characters becomes empty.
  constexpr std::size_t codeLength = 5;
  return username.size() < codeLength ? username : username.substr(0, username.size() - codeLength);
}

// Finds the class whose described name equals the type in the frame, including upper and lower
// case. Returns nullptr for other types, which makes DecodePlatformFrame() pass over the frame.
const ClassInfo* findIncoming(std::string_view type) {
  using namespace incoming;
  // A new incoming message must be added here as well as described, or its frames are ignored. It
  // must derive from TypedMessage, because DecodePlatformFrame() casts to that without a check.
  // SocketConnected and SocketDisconnected aren't listed, so no frame can produce them.
  static const std::array known{&AccountNotFound::Description(), &AccountOffline::Description(),
                                &Authenticated::Description(),   &BlockedAccountEntry::Description(),
                                &BlockedAccounts::Description(), &BlockedRemoval::Description(),
                                &ChatReceived::Description(),    &InvitationEntry::Description(),
                                &Invitations::Description(),     &InvitationRemoval::Description(),
                                &incoming::Pong::Description(),  &Profile::Description(),
                                &Roster::Description(),          &RosterEntry::Description(),
                                &RosterRemoval::Description(),   &ServerError::Description()};
  const auto found = std::ranges::find(known, type, &ClassInfo::name);
  return found == known.end() ? nullptr : *found;
}

// Builds a message whose content is an object of strings. ToJSON() escapes them, so a quotation
// mark in a chat text can't end the string early.
OutgoingWebSocketMessage withTexts(std::string type, const OrderedMap<std::string, std::string>& members) {
  return {std::move(type), JSON::ToJSON(members)};
}

}  // namespace

// clang-format off
DESCRIBE(TypedMessage, void)
DESCRIBE(SocketConnected, TypedMessage)
DESCRIBE(SocketDisconnected, TypedMessage)
DESCRIBE_RECORD(UserStatus, void,
                MEMBER(client, "client"),
                MEMBER(status, "status"))
DESCRIBE(RosterEntry, TypedMessage,
         MEMBER(accountID, "accountId"),
         MEMBER(username, "username"),
         MEMBER(created, "created"),
         MEMBER(online, "online"),
         MEMBER(statuses, "statuses"),
         MEMBER(playsThisGame, "clientActivity"))
DESCRIBE(InvitationEntry, TypedMessage,
         MEMBER(from, "from"),
         MEMBER(fromUsername, "fromUsername"),
         MEMBER(to, "to"),
         MEMBER(toUsername, "toUsername"),
         MEMBER(created, "created"))
DESCRIBE(BlockedAccountEntry, TypedMessage,
         MEMBER(accountID, "accountId"),
         MEMBER(username, "username"),
         MEMBER(created, "created"))

namespace incoming {

// The quoted names are the keys in the service's JSON and must match it exactly, while the C++
// names may differ. For example, Invitations reads "from" into received and "to" into sent, and
// the ID of an account is "accountID", "accountId", "blockId" or "id", depending on the message.
DESCRIBE(Authenticated, TypedMessage,
         MEMBER(accountID, "accountID"),
         MEMBER(username, "username"))
DESCRIBE(ServerError, TypedMessage,
         MEMBER(message, "msg"))
DESCRIBE(Pong, TypedMessage,
         MEMBER(time, "time"))
DESCRIBE(Roster, TypedMessage,
         MEMBER(friends, "entries"))
DESCRIBE(RosterRemoval, TypedMessage,
         MEMBER(accountID, "accountId"))
DESCRIBE(Invitations, TypedMessage,
         MEMBER(received, "from"),
         MEMBER(sent, "to"))
DESCRIBE(InvitationRemoval, TypedMessage,
         MEMBER(to, "to"),
         MEMBER(from, "from"))
DESCRIBE(BlockedAccounts, TypedMessage,
         MEMBER(blocked, "blocks"))
DESCRIBE(BlockedRemoval, TypedMessage,
         MEMBER(accountID, "blockId"))
DESCRIBE(Profile, TypedMessage,
         MEMBER(friends, "roster"),
         MEMBER(invitations, "invitations"),
         MEMBER(blockedUsers, "blocks"),
         MEMBER(maxRosterLimit, "maxRosterLimit"))
DESCRIBE(AccountNotFound, TypedMessage,
         MEMBER(username, "username"))
DESCRIBE(AccountOffline, TypedMessage,
         MEMBER(accountID, "id"))
DESCRIBE(ChatReceived, TypedMessage,
         MEMBER(from, "from"),
         MEMBER(fromUsername, "fromUsername"),
         MEMBER(to, "to"),
         MEMBER(toUsername, "toUsername"),
         MEMBER(message, "msg"),
         MEMBER(timestamp, "ts"))
// clang-format on

const std::string& ChatReceived::GetOtherUserID() const {
  // Both directions of a conversation give the same ID. If the local account is A, a message from
  // A to B and one from B to A both return B.
  return from == AccountProvider::LocalAccountID() ? to : from;
}

const std::string& ChatReceived::GetOtherUsername() const {
  // Decides by the ID and not by the name, so that the result belongs to the same account as
  // GetOtherUserID().
  return from == AccountProvider::LocalAccountID() ? toUsername : fromUsername;
}

}  // namespace incoming

std::string RosterEntry::ScreenName() const { return withoutFriendCode(username); }

// Changes the entry in place, so references to it stay valid. The account IDs aren't compared: the
// caller must pass an entry of the same account.
void RosterEntry::Update(const RosterEntry& newer) {
  username = newer.username;
  created = newer.created;
  online = newer.online;
  statuses = newer.statuses;
}

std::string RosterEntry::ToString() const {
  std::vector<std::string> doing;
  for (const UserStatus& each : statuses) doing.push_back(each.status);
  return fmt::format("[RosterEntry({}, online:{}, status:{}, playsThisGame:{})]", username, TrueOrFalse(online),
                     JoinString(doing, ", "), TrueOrFalse(playsThisGame));
}

std::string InvitationEntry::ScreenName() const { return withoutFriendCode(fromUsername); }

std::string InvitationEntry::ToString() const {
  return fmt::format("From {} FromUserName {} To {} ToUserName {} Created {}", from, fromUsername, to, toUsername,
                     created);
}

std::shared_ptr<TypedMessage> DecodePlatformFrame(std::string_view frame) {
  JsonReader reader(frame);
  std::string_view type;
  // The type is needed first, because it decides which class the content is read into. A frame
  // without a type is an error, but one with an unknown type just returns nullptr.
  if (!reader.FindText("c", type)) reader.Fail("This is no frame: it names no type");
  const ClassInfo* info = findIncoming(type);
  if (!info) return nullptr;

  const auto message = std::static_pointer_cast<TypedMessage>(info->create());
  reader.BeginObject();
  for (std::string_view member; reader.NextMember(member);) {
    // Members other than the content are skipped, including "c", which has been read already. If
    // "v" is null or absent, the message keeps the values it was created with.
    if (member != "v")
      reader.Skip();
    else if (!reader.TryNull())
      ReadObject(reader, *info, dynamic_cast<void*>(message.get()));
  }
  return message;
}

// Doubled braces stand for single ones. The content is inserted as it is, so Body must already be
// valid JSON: type "Chat" with the body {"to":"B"} gives {"c":"Chat","v":{"to":"B"}}.
std::string OutgoingWebSocketMessage::Frame() const { return fmt::format(R"({{"c":"{}","v":{}}})", Type, Body); }

namespace outgoing {

OutgoingWebSocketMessage Authenticate(const std::string& client, const PlatformToken& token) {
  // Marked as not requiring authentication, because this is the message that authenticates. The
  // client's name goes through ToJSON(), which adds the quotation marks that the format string
  // leaves out.
  return {"Authenticate", fmt::format(R"({{"client":{},"token":{}}})", JSON::ToJSON(client), JSON::ToJSON(token)),
          /*RequiresAuthentication=*/false};
}

OutgoingWebSocketMessage Ping() {
  // The time is written as a number without quotation marks. Like Authenticate(), a ping is
  // allowed before signing in.
  return {"Ping", fmt::format(R"({{"time":{}}})", Clock::Main().UtcMilliseconds()), /*RequiresAuthentication=*/false};
}

OutgoingWebSocketMessage GetProfile() { return {"GetProfile"}; }
OutgoingWebSocketMessage GetRoster() { return {"GetRoster"}; }
OutgoingWebSocketMessage GetInvitations() { return {"GetInvitations"}; }
OutgoingWebSocketMessage GetBlockedAccounts() { return {"GetBlockedAccounts"}; }

// The service spells the ID of an account in three ways, and each type of message accepts only its own spelling.

OutgoingWebSocketMessage CreateInvitation(const std::string& username) {
  return withTexts("CreateInvitation", {{"username", username}});
}
OutgoingWebSocketMessage CreateInvitationByAccountID(const std::string& accountID) {
  return withTexts("CreateInvitationByAccountID", {{"acctID", accountID}});
}
OutgoingWebSocketMessage RemoveInvitation(const std::string& username, const std::string& accountID) {
  return withTexts("RemoveInvitation", {{"username", username}, {"account_id", accountID}});
}
OutgoingWebSocketMessage AcceptInvitation(const std::string& accountID) {
  return withTexts("AcceptInvitation", {{"accountId", accountID}});
}
OutgoingWebSocketMessage DeclineInvitation(const std::string& accountID) {
  return withTexts("DeclineInvitation", {{"accountId", accountID}});
}
OutgoingWebSocketMessage RemoveRelationship(const std::string& accountID) {
  return withTexts("RemoveRelationship", {{"accountId", accountID}});
}
OutgoingWebSocketMessage Block(const std::string& username) { return withTexts("Block", {{"username", username}}); }
// Takes an account ID, although Block() takes a username. A BlockedAccountEntry has both.
OutgoingWebSocketMessage RemoveBlocked(const std::string& accountID) {
  return withTexts("RemoveBlocked", {{"accountId", accountID}});
}
OutgoingWebSocketMessage SetStatus(const std::string& status) { return withTexts("SetStatus", {{"status", status}}); }
OutgoingWebSocketMessage Chat(const std::string& to, const std::string& text) {
  return withTexts("Chat", {{"to", to}, {"msg", text}});
}

}  // namespace outgoing
}  // namespace client::online
