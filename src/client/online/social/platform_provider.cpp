/*
 * Keeps one WebSocket to the social service open and feeds what arrives on it into the lists of
 * friends, invitations and blocked accounts. Connect() makes the socket, registers the handlers
 * and opens the connection; after authentication, a handler requests the profile, whose answer
 * fills all three lists. A lost connection is brought back by the routine in reconnectLoop:
 * reconnect() after a break, connectLater() after a clean close or a refused token.
 */
#include "client/online/social/platform_provider.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "foundation/commands/finder.h"
#include "platform/device/device.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::online {
namespace {

// After this many failed attempts in a row, the service is only tried once a minute.
constexpr int quickAttempts = 6;
constexpr float slowReconnectDelay = 60;

// Signs in or out before `callback` runs, so the callback sees the new state. The parameters are
// values because they must outlive the wait for the answer.
Steps<Wait> takeToken(std::shared_ptr<GetPlatformTokenBase> request, PlatformProvider::TokenCallback callback) {
  co_yield request;
  AccountProvider& accounts = AccountProvider::Find();
  IsValid(request->Token()) ? accounts.In(request->Token()) : accounts.Out();
  if (callback) callback(static_cast<ApiStatus>(request->ResponseCode()), request->ResponseError());
}

}  // namespace

PlatformProvider& PlatformProvider::Find() { return Finder::FindOrThrow<PlatformProvider>(); }

void PlatformProvider::ClearUserData() {
  Invitations.Clear();
  Friends.Clear();
  Blocked.Clear();
  maxRosterLimit = 0;
}

bool PlatformProvider::IsFriendOrPendingInvitation(std::string_view accountID) const {
  return Friends.GetEntryByID(accountID) || std::ranges::count(Invitations.All(), accountID, &InvitationEntry::to) > 0;
}

void PlatformProvider::Connect(const std::string& platformServer, const std::string& client) {
  if (platformServer.empty() || client.empty()) return;
  reconnectLoop.Stop();
  if (!AccountProvider::Token()) return LogError("You must have a valid token before connecting!");
  if (socket) {
    // The socket goes first, so that listeners to OnUpdated find Connected() false while the lists
    // are being emptied.
    socket = nullptr;
    ClearUserData();
  }
  socket = std::make_unique<PlatformWebSocket>(platformServer, client);
  // Needs the new socket's dispatcher, and must precede connectSocket() so that no event of the
  // new connection is missed.
  listenToSocket();
  connectSocket();
}

void PlatformProvider::listenToSocket() {
  using namespace incoming;
  handlers = {
      AddHandler<SocketDisconnected>([this](const auto& event) {
        // A running routine handles its own failed attempts. A second one would open connections
        // on the same socket.
        if (!reconnectLoop.Ended()) return;
        if (!event.Clean)
          reconnectLoop = Start(reconnect());
        else if (staysConnected)  // closed by the service, not by Disconnect()
          reconnectLoop = Start(connectLater());
      }),
      AddHandler<Authenticated>([this](const auto&) { write(outgoing::GetProfile()); }),
      // An error instead of Authenticated may mean that the service has refused the token.
      AddHandler<ServerError>([this](const auto&) {
        if (socket->State() == PlatformSocketState::Authenticated) return;
        // Stops reconnectLoop, so it must come before the Start() below. It also clears
        // staysConnected, so that a clean close doesn't start a routine of its own.
        Disconnect();
        AccountProvider::Find().ReportRefusedToken();
        reconnectLoop = Start(connectLater());
      }),
      AddHandler<Profile>([this](const auto& profile) {
        Friends.UpdateFriends(profile.friends);
        Invitations.UpdateInvitations(profile.invitations);
        Blocked.UpdateBlocked(profile.blockedUsers);
        maxRosterLimit = profile.maxRosterLimit;
        // Set last, so that KnowsLists() doesn't turn true while listeners may still see some
        // lists from before.
        hasToldLists = true;
      }),

      AddHandler<Roster>([this](const auto& roster) { Friends.UpdateFriends(roster.friends); }),
      AddHandler<RosterEntry>([this](const auto& entry) {
        // If the friend is listed, AddFriend() updates this same object but leaves its
        // `playsThisGame` alone, so the old value can still be compared afterwards. Once a roster
        // has brought an entry with true, later messages request no more rosters.
        const RosterEntryPtr known = Friends.GetEntryByID(entry.accountID);
        Friends.AddFriend(entry);
        // The friend has just installed this game, and only a whole roster updates `playsThisGame`.
        if (known && entry.playsThisGame && !known->playsThisGame) UpdateFriends();
      }),
      AddHandler<RosterRemoval>([this](const auto& removal) { Friends.RemoveFriend(removal.accountID); }),

      AddHandler<incoming::Invitations>([this](const auto& all) { Invitations.UpdateInvitations(all); }),
      AddHandler<InvitationEntry>([this](const auto& entry) { Invitations.AddInvitation(entry); }),
      AddHandler<InvitationRemoval>([this](const auto& gone) { Invitations.RemoveInvitation(gone.from, gone.to); }),
      AddHandler<RosterEntry>([this](const auto& newFriend) { Invitations.RemoveInvitation(newFriend); }),

      AddHandler<BlockedAccounts>([this](const auto& all) { Blocked.UpdateBlocked(all.blocked); }),
      AddHandler<BlockedAccountEntry>([this](const auto& entry) { Blocked.AddBlocked(entry); }),
      AddHandler<BlockedRemoval>([this](const auto& removal) { Blocked.RemoveBlocked(removal.accountID); })};
}

void PlatformProvider::Disconnect() {
  // Must be false before the socket closes, or a clean close would look like one by the service
  // and lead to a new connection.
  staysConnected = false;
  reconnectLoop.Stop();
  if (socket) socket->Disconnect();
}

void PlatformProvider::connectSocket() {
  shownToken = AccountProvider::Token();
  hasToldLists = false;
  staysConnected = true;
  socket->Connect(shownToken);
}

// Connects again as soon as the user has a new token, or else after a minute.
Steps<Wait> PlatformProvider::connectLater() {
  const double later = Clock::Main().RealTime() + slowReconnectDelay;
  // Compares with the token last shown to the service, so a token replaced before this routine
  // started ends the wait at once. Signing out ends it too, but then nothing is connected below.
  co_yield Until{[this, later] { return AccountProvider::Token() != shownToken || Clock::Main().RealTime() > later; }};
  co_yield Until{[this] { return socket->State() == PlatformSocketState::Disconnected; }};
  if (AccountProvider::Token()) connectSocket();
}

void PlatformProvider::write(const OutgoingWebSocketMessage& message) {
  if (Connected()) socket->Write(message);
}

Steps<Wait> PlatformProvider::reconnect() {
  // Checking the network in every frame would be too slow.
  while (Device::Main().Network() == Reachability::None) co_yield RealSeconds{1};
  // Each attempt follows a pause, even the first. With a delay of 10, the pauses before six
  // attempts add up to 60 seconds. If the sixth fails too, the delay becomes 60 and the error is
  // logged. Later loops keep that delay and don't log again.
  for (int attempts = 1; !Connected(); ++attempts) {
    co_yield RealSeconds{reconnectDelay};
    // Connecting needs a token, and there is none if nobody is signed in.
    if (!AccountProvider::Token()) co_return;
    connectSocket();
    co_yield While{[this] { return socket->State() == PlatformSocketState::Connecting; }};
    if (attempts == quickAttempts && !Connected() && reconnectDelay < slowReconnectDelay) {
      reconnectDelay = slowReconnectDelay;
      LogError("Unable to connect to platform provider after 60 seconds");
    }
  }
}

RoutineHandle PlatformProvider::GetToken(std::string url, const std::string& username, const Secret& password,
                                         TokenCallback callback) {
  demandNoConnection("GetToken");
  // Happens before the answer is known, so the lists stay empty even if the request fails.
  if (const PlatformTokenPtr held = AccountProvider::Token(); held && held->username != username) ClearUserData();
  return Start(takeToken(std::make_shared<GetPlatformToken>(std::move(url), username, password), std::move(callback)));
}

RoutineHandle PlatformProvider::GetGuestToken(std::string url, const std::string& uniqueDeviceIdentifier,
                                              TokenCallback callback) {
  demandNoConnection("GetGuestToken");
  if (AccountProvider::Token()) ClearUserData();
  return Start(
      takeToken(std::make_shared<GetGuestPlatformToken>(std::move(url), uniqueDeviceIdentifier), std::move(callback)));
}

RoutineHandle PlatformProvider::GetGooglePlayToken(std::string url, const GameService::Player& player,
                                                   const std::string& uniqueDeviceIdentifier, TokenCallback callback) {
  demandNoConnection("GetGooglePlayToken");
  if (AccountProvider::Token()) ClearUserData();
  return Start(takeToken(std::make_shared<GetGooglePlayPlatformToken>(std::move(url), player, uniqueDeviceIdentifier),
                         std::move(callback)));
}

// Runs before the routine starts, so the exception reaches the caller directly, with lists and
// token unchanged.
void PlatformProvider::demandNoConnection(const char* request) const {
  if (Connected())
    throw std::logic_error(
        fmt::format("{} called while already connected! Need to disconnect first before changing the token!", request));
}

Steps<Wait> ConnectPlatformSocket::execute() {
  const Ref<PlatformProvider> provider(&PlatformProvider::Find());
  provider->Connect(platformServer, client);
  const double limit = Clock::Main().RealTime() + 30;
  // Ends the same way on success, on timeout and without a provider, so the caller has to check
  // Connected(). If Connect() returned early and there is no connection, this waits the full 30
  // seconds.
  co_yield Until{[&] { return !provider || provider->Connected() || Clock::Main().RealTime() >= limit; }};
}

DESCRIBE_RECORD(PlatformProvider, void, MEMBER(reconnectDelay, "reconnectDelay"))

}  // namespace client::online
