#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/online/account/token_requests.h"
#include "client/online/social/social_lists.h"
#include "client/online/sockets/platform_web_socket.h"
#include "runtime/component.h"

namespace client::online {

// Keeps the connection to the social service open, and the user's lists up to date. Sends nothing to the service until
// Connect() is called.
class PlatformProvider final : public Component {
 public:
  // Returns the provider of the current scenes. Throws if there is none.
  static PlatformProvider& Find();

  // ---- The connection ----

  // Connects with the current token. An earlier connection is closed, and Friends, Invitations and Blocked are emptied.
  // A connection that breaks is restored until Disconnect() is called. Does nothing if `platformServer` or `client` is
  // empty. If nobody is signed in, only logs an error.
  void Connect(const std::string& platformServer, const std::string& client);
  // Closes the connection, but keeps the lists below.
  void Disconnect();
  bool Connected() const { return socket && socket->Connected(); }
  // Returns whether the service has sent Friends, Invitations and Blocked over this connection. By then, it also
  // accepts requests.
  bool KnowsLists() const { return Connected() && hasToldLists; }

  // Calls `handler` with each T from the service, after the lists below were updated. The calls end when the returned
  // Subscription is destroyed, or with the next Connect(). Returns nullptr before the first Connect().
  template <class T>
  [[nodiscard]] Subscription AddHandler(std::function<void(const T&)> handler) {
    return socket ? socket->Dispatcher.AddHandler<T>(std::move(handler)) : nullptr;
  }

  // ---- The lists ----

  PlatformFriends Friends;
  PlatformInvitations Invitations;
  PlatformBlockedAccounts Blocked;

  // How many friends a user may have; 0 until the service has sent the number.
  int MaxRosterLimit() const { return maxRosterLimit; }
  // Returns whether the account is a friend or was invited. An invitation from that account doesn't count.
  bool IsFriendOrPendingInvitation(std::string_view accountID) const;
  void ClearUserData();

  // ---- Requests. Most of their answers change the lists; without a connection they are dropped. ----

  void UpdateAll() { write(outgoing::GetProfile()); }
  void UpdateFriends() { write(outgoing::GetRoster()); }
  void UpdateInvitations() { write(outgoing::GetInvitations()); }
  void UpdateBlocked() { write(outgoing::GetBlockedAccounts()); }
  // `username` is a name with its friend code, or an e-mail address.
  void AddFriend(const std::string& username) { write(outgoing::CreateInvitation(username)); }
  void AddFriendByAccountID(const std::string& accountID) { write(outgoing::CreateInvitationByAccountID(accountID)); }
  void CancelFriendInvite(const std::string& username, const std::string& accountID) {
    write(outgoing::RemoveInvitation(username, accountID));
  }
  void AcceptFriendInvite(const std::string& accountID) { write(outgoing::AcceptInvitation(accountID)); }
  void DeclineFriendInvite(const std::string& accountID) { write(outgoing::DeclineInvitation(accountID)); }
  void RemoveFriend(const std::string& accountID) { write(outgoing::RemoveRelationship(accountID)); }
  void BlockUser(const std::string& username) { write(outgoing::Block(username)); }
  void UnblockUser(const std::string& accountID) { write(outgoing::RemoveBlocked(accountID)); }
  void SetUserStatus(const std::string& status) { write(outgoing::SetStatus(status)); }
  void SendChatMessage(const std::string& accountID, const std::string& text) {
    write(outgoing::Chat(accountID, text));
  }
  void Ping() { write(outgoing::Ping()); }

  // ---- The account service ----

  // Requests a token and signs in with it. If that fails, nobody is signed in. If a different user is signed in when
  // this is called, the lists of friends, invitations and blocked accounts are emptied first. The routine ends after
  // `callback`, which may be empty. Throws if this is Connected().
  using TokenCallback = std::function<void(ApiStatus, const std::optional<AuthResponseError>&)>;
  RoutineHandle GetToken(std::string url, const std::string& username, const Secret& password, TokenCallback callback);
  // Like GetToken(), but GetGuestToken() signs in with the guest account of this device, and GetGooglePlayToken() with
  // the player's account at the app store. If anybody is signed in, even the same user, both functions first empty the
  // lists of friends, invitations and blocked accounts.
  RoutineHandle GetGuestToken(std::string url, const std::string& uniqueDeviceIdentifier, TokenCallback callback);
  RoutineHandle GetGooglePlayToken(std::string url, const GameService::Player& player,
                                   const std::string& uniqueDeviceIdentifier, TokenCallback callback);

  RECORD(PlatformProvider);

 private:
  void onDestroy() override { socket = nullptr; }

  void demandNoConnection(const char* request) const;
  void listenToSocket();
  void write(const OutgoingWebSocketMessage& message);
  Steps<Wait> reconnect();
  Steps<Wait> connectLater();
  void connectSocket();

  // The pause before an attempt to reconnect, in seconds. It grows if the service stays away, and never shrinks.
  float reconnectDelay = 10;

  std::unique_ptr<PlatformWebSocket> socket;
  PlatformTokenPtr shownToken;  // the token that the last connection was opened with
  bool hasToldLists = false;    // whether the last connection has sent the friends, invitations and blocked accounts
  bool staysConnected = false;  // true from connectSocket() until Disconnect()
  std::vector<Subscription> handlers;
  RoutineHandle reconnectLoop;
  int maxRosterLimit = 0;
};

// Makes the PlatformProvider connect, and ends when it is connected, or after half a minute. The provider keeps trying
// after that.
class ConnectPlatformSocket final : public Command {
 public:
  ConnectPlatformSocket(std::string platformServer, std::string client)
      : platformServer(std::move(platformServer)), client(std::move(client)) {}

 private:
  Steps<Wait> execute() override;

  const std::string platformServer;
  const std::string client;
};

}  // namespace client::online
