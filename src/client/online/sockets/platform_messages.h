#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/online/online.h"
#include "foundation/json/json.h"
#include "foundation/messages/platform_token.h"

// The messages between the client and the social service. A frame is {"c": type, "v": body}. An answer doesn't name its
// request: everybody who listens for its type gets it.
namespace client::online {

// The base of all messages that a PlatformWebSocket passes to its handlers.
struct TypedMessage : Object {
  DESCRIBED(TypedMessage);
};

// Events of the socket itself, which are never sent to the service or by it.
struct SocketConnected final : TypedMessage {
  DESCRIBED(SocketConnected);
};
struct SocketDisconnected final : TypedMessage {
  // Whether Disconnect() was called, or the service has closed the connection with the code for a normal end.
  bool Clean = false;

  DESCRIBED(SocketDisconnected);
};

// A JSON array in a message. If an item of the array isn't an object, it is read as an empty entry, and the other items
// are read normally.
template <class Entry>
struct Entries : std::vector<Entry> {
  using std::vector<Entry>::vector;
};

// What a friend is doing in one game.
struct UserStatus {
  std::string client;
  std::string status;

  RECORD(UserStatus);
};

// A friend. A Roster contains all friends. The service also sends a single RosterEntry when the user has a new friend,
// or when something about a friend has changed.
struct RosterEntry final : TypedMessage, IUserEntry {
  std::string accountID;
  std::string username;  // with the friend code: "Bob+1234"
  std::int64_t created = 0;
  bool online = false;
  Entries<UserStatus> statuses;
  bool playsThisGame = false;

  std::string AccountID() const override { return accountID; }
  std::string Username() const override { return username; }
  std::string ScreenName() const override;
  bool Online() const override { return online; }
  // Copies everything from `newer` except the ID and `playsThisGame`.
  void Update(const RosterEntry& newer);
  std::string ToString() const override;
  DESCRIBED(RosterEntry);
};

// An invitation to be friends. Its functions of IUserEntry describe the person who invites.
struct InvitationEntry final : TypedMessage, IUserEntry {
  std::string from;
  std::string fromUsername;
  std::string to;
  std::string toUsername;
  std::int64_t created = 0;

  std::string AccountID() const override { return from; }
  std::string Username() const override { return fromUsername; }
  std::string ScreenName() const override;
  bool Online() const override { return false; }
  std::string ToString() const override;
  DESCRIBED(InvitationEntry);
};

struct BlockedAccountEntry final : TypedMessage {
  std::string accountID;
  std::string username;
  std::int64_t created = 0;

  DESCRIBED(BlockedAccountEntry);
};

namespace incoming {

struct Authenticated final : TypedMessage {
  std::string accountID;
  std::string username;

  DESCRIBED(Authenticated);
};

struct ServerError final : TypedMessage {
  std::string message;

  DESCRIBED(ServerError);
};

struct Pong final : TypedMessage {
  std::int64_t time = 0;

  DESCRIBED(Pong);
};

struct Roster final : TypedMessage {
  Entries<RosterEntry> friends;

  DESCRIBED(Roster);
};

struct RosterRemoval final : TypedMessage {
  std::string accountID;

  DESCRIBED(RosterRemoval);
};

struct Invitations final : TypedMessage {
  Entries<InvitationEntry> received;
  Entries<InvitationEntry> sent;

  DESCRIBED(Invitations);
};

struct InvitationRemoval final : TypedMessage {
  std::string to;
  std::string from;

  DESCRIBED(InvitationRemoval);
};

struct BlockedAccounts final : TypedMessage {
  Entries<BlockedAccountEntry> blocked;

  DESCRIBED(BlockedAccounts);
};

struct BlockedRemoval final : TypedMessage {
  std::string accountID;

  DESCRIBED(BlockedRemoval);
};

// The lists of friends, invitations and blocked accounts in one message.
struct Profile final : TypedMessage {
  Entries<RosterEntry> friends;
  Invitations invitations;
  Entries<BlockedAccountEntry> blockedUsers;
  int maxRosterLimit = 0;

  DESCRIBED(Profile);
};

// Sent when the user has invited somebody whom the service doesn't know.
struct AccountNotFound final : TypedMessage {
  std::string username;

  DESCRIBED(AccountNotFound);
};

struct AccountOffline final : TypedMessage {
  std::string accountID;

  DESCRIBED(AccountOffline);
};

// A line of a private chat, which its author gets as well.
struct ChatReceived final : TypedMessage {
  std::string from;
  std::string fromUsername;
  std::string to;
  std::string toUsername;
  std::string message;
  std::int64_t timestamp = 0;

  // The ID and the name of the other person in the chat, not of the user.
  const std::string& GetOtherUserID() const;
  const std::string& GetOtherUsername() const;
  DESCRIBED(ChatReceived);
};

}  // namespace incoming

// Returns the message in a frame, or nullptr if this client doesn't know its type. Throws JsonError if the text isn't a
// frame, or if a member of its body can't be read.
std::shared_ptr<TypedMessage> DecodePlatformFrame(std::string_view frame);

struct OutgoingWebSocketMessage {
  std::string Type;
  // The JSON text of an object.
  std::string Body = "{}";
  bool RequiresAuthentication = true;

  std::string Frame() const;
};

namespace outgoing {

OutgoingWebSocketMessage Authenticate(const std::string& client, const PlatformToken& token);
OutgoingWebSocketMessage Ping();
OutgoingWebSocketMessage GetProfile();
OutgoingWebSocketMessage GetRoster();
OutgoingWebSocketMessage GetInvitations();
OutgoingWebSocketMessage GetBlockedAccounts();
OutgoingWebSocketMessage CreateInvitation(const std::string& username);
OutgoingWebSocketMessage CreateInvitationByAccountID(const std::string& accountID);
OutgoingWebSocketMessage RemoveInvitation(const std::string& username, const std::string& accountID);
OutgoingWebSocketMessage AcceptInvitation(const std::string& accountID);
OutgoingWebSocketMessage DeclineInvitation(const std::string& accountID);
OutgoingWebSocketMessage RemoveRelationship(const std::string& accountID);
OutgoingWebSocketMessage Block(const std::string& username);
OutgoingWebSocketMessage RemoveBlocked(const std::string& accountID);
OutgoingWebSocketMessage SetStatus(const std::string& status);
OutgoingWebSocketMessage Chat(const std::string& to, const std::string& text);

}  // namespace outgoing
}  // namespace client::online

template <class Entry>
struct foundation::Json<client::online::Entries<Entry>> {
  static void Write(JsonWriter& writer, const std::vector<Entry>& entries) {
    Json<std::vector<Entry>>::Write(writer, entries);
  }
  static void Read(JsonReader& reader, std::vector<Entry>& entries) {
    entries.clear();
    if (reader.TryNull()) return;
    reader.BeginArray();
    while (reader.NextItem()) {
      Entry& entry = entries.emplace_back();
      if (reader.Next() == JsonReader::Kind::ObjectBegin)
        Json<Entry>::Read(reader, entry);
      else
        reader.Skip();
    }
  }
};
