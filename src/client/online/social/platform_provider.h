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

// The program's way to the platform: it keeps the connection to the social service up, and the user's lists as that
// tells them. Until somebody connects it, it sends nothing.
class PlatformProvider final : public Component {
 public:
  // That of the scenes. Throws when there is none.
  static PlatformProvider& Find();

  // ---- The connection ----

  // Connects with the current token, in the place of an earlier connection and its lists. One that breaks is made again
  // until Disconnect() is called. Without an address or a name nothing happens; while nobody is signed in, that is
  // logged.
  void Connect(const std::string& platformServer, const std::string& client);
  // The lists stay.
  void Disconnect();
  bool Connected() const { return socket && socket->Connected(); }
  // Whether the present connection has told the lists. By then it also takes requests.
  bool KnowsLists() const { return Connected() && hasToldLists; }

  // `handler` gets each T of the present connection, after the lists have taken it, for as long as the answer is held.
  // The next Connect() ends that, and before the first one there is nothing to hear.
  template <class T>
  [[nodiscard]] Subscription AddHandler(std::function<void(const T&)> handler) {
    return socket ? socket->Dispatcher.AddHandler<T>(std::move(handler)) : nullptr;
  }

  // ---- The lists ----

  PlatformFriends Friends;
  PlatformInvitations Invitations;
  PlatformBlockedAccounts Blocked;

  // How many friends one may have; 0 until the service has told.
  int MaxRosterLimit() const { return maxRosterLimit; }
  // An invitation from that account doesn't count.
  bool IsFriendOrPendingInvitation(std::string_view accountID) const;
  void ClearUserData();

  // ---- Requests. Their answers change the lists; without a connection they are dropped. ----

  void UpdateAll() { write(outgoing::GetProfile()); }
  void UpdateFriends() { write(outgoing::GetRoster()); }
  void UpdateInvitations() { write(outgoing::GetInvitations()); }
  void UpdateBlocked() { write(outgoing::GetBlockedAccounts()); }
  // By a name with its friend code, or by an e-mail address.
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

  // Signs in with what the request brings: after a failure, nobody is. The lists of another user are emptied first. The
  // routine ends after the callback, which may be empty. Throws while it is connected.
  using TokenCallback = std::function<void(ApiStatus, const std::optional<AuthResponseError>&)>;
  RoutineHandle GetToken(std::string url, const std::string& username, const Secret& password, TokenCallback callback);
  // The same for whoever uses this device, and for a player of the store. They empty the lists of any user.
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

  // In seconds. It grows when the service stays away, and never shrinks.
  float reconnectDelay = 10;

  std::unique_ptr<PlatformWebSocket> socket;
  PlatformTokenPtr shownToken;  // with the last connection
  bool hasToldLists = false;    // that connection
  bool staysConnected = false;  // until Disconnect()
  std::vector<Subscription> handlers;
  RoutineHandle reconnectLoop;
  int maxRosterLimit = 0;
};

// Has the provider connect, and ends when it has, or after half a minute. The provider goes on trying after that.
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
