#include "client/menus/lobby/lobby_games.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

#include "client/core/data/most_listed.h"
#include "client/core/scene/or_throw.h"
#include "client/match/online/own_matches.h"
#include "client/menus/lobby/match_found.h"
#include "client/online/account/account_provider.h"
#include "client/online/publications/system_messages.h"
#include "client/online/session/lobby_session.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

constexpr double secondsToStartEarly = 3;

// The analytics service relies on the order of the keys. For "LobbyGameJoin", "host_id" comes earlier than for other
// events.
void report(std::string event, const KVLPendingGameMetadata& game, std::optional<AccountID> actor = std::nullopt) {
  Value::Map data;
  if (actor) data["account_id"] = actor->ToString();
  data["occurred"] = Clock::Main().UtcMilliseconds();
  data["environment"] = Prefs().Environment.Get();
  if (event == "LobbyGameJoin") data["host_id"] = game.creatorID.ToString();
  data["game_id"] = game.gameID.ToString();
  data["game_Type"] = game.matchType;
  data["is_public"] = !game.hasPassword;
  data["host_id"] = game.creatorID.ToString();
  AnalyticsManager::Log<BaseAnalyticsMessage>(std::move(event), std::move(data));
}

void logMessage(const ObjectPtr& message) {
  if (!Prefs().NetworkLogging.Get()) return;
  const bool namesSession = dynamic_cast<const LobbyGameStarted*>(message.get());
  LogInfo("{}", namesSession ? std::string(message->Class().name) : JSON::ToJSON(Value(message)));
}

}  // namespace

PendingGamePtr KavonLobbyGameProvider::Find(GameID game) const {
  const auto found = games.find(game);
  return found == games.end() ? nullptr : found->second;
}

PendingGamePtr KavonLobbyGameProvider::GameInTheWay(bool live) const {
  const auto found = std::ranges::find_if(games, [live](const auto& entry) {
    const PendingGameData& game = *entry.second;
    return game.Config().IsLive() == live && (live ? game.AlreadyInGame() : game.IsCreator()) &&
           !OwnMatches::Find().HasGivenUp(game.ID()) &&
           // Skips a full game that never began. The user has been told that it didn't begin, and the list doesn't show
           // it any more.
           (!game.IsFull() || OwnMatches::Find().IsKept(game.ID()));
  });
  return found == games.end() ? nullptr : found->second;
}

bool KavonLobbyGameProvider::CanJoinGame(const PendingGameData& game) const {
  return !game.Config().IsLive() || game.AlreadyInGame() || !GameInTheWay(/*live=*/true);
}

void KavonLobbyGameProvider::onAwake() {
  LobbySessionProvider& session = OrThrow(Object().Find<LobbySessionProvider>());
  // Messages from the operator are passed on to the hub of the matches, whose listeners show them.
  const auto passOn = [](const auto& message) { SessionProvider::Find().DispatchOfflineMessage(message); };
  listening = {
      session.AddListener<SystemMessage>([passOn](const std::shared_ptr<SystemMessage>& news) { passOn(news); }),
      session.AddListener<SystemMessageULB>([passOn](const std::shared_ptr<SystemMessageULB>& news) { passOn(news); }),
      session.AddListener<LobbyGameList>([this](const LobbyGameList& list) { replaceAll(list.games); }),
      session.AddListener<LobbyGameAdded>([this](const LobbyGameAdded& message) { added(message); }),
      session.AddListener<LobbyGameRemoved>([this](const LobbyGameRemoved& message) { removed(message.gameID); }),
      session.AddListener<LobbyJoined>([this](const LobbyJoined& message) { joined(message); }),
      session.AddListener<LobbyLeft>([this](const LobbyLeft& message) { left(message); }),
      session.AddListener<MatchFound>([this](const MatchFound& found) {
        if (mayStart()) EnterFoundMatch(found.gameID);
      }),
      // Requests the whole list, because changes between two connections weren't reported.
      session.AddListener<SessionProvider::Connected>([this, &session] {
        setInitialized(false);
        session.Write(std::make_shared<GetLobbyGames>());
      }),
      session.AddListener<LobbyGameStarted>([this](const LobbyGameStarted& message) { started(message.gameSession); }),
      session.OnLeaving.Listen([this] { leaveLiveGame(); }),
      session.Listeners().AddHandler(NetworkMessageEvent::Description(), logMessage),
  };
}

// When the user signs out, gives up their seat in a live game, which they can't keep without a connection. If the
// message gets lost, the lobby frees the seat after a while.
void KavonLobbyGameProvider::leaveLiveGame() {
  for (const auto& [id, game] : games) {
    if (!game->Config().IsLive() || !game->AlreadyInGame()) continue;
    const auto leaving = std::make_shared<LeaveLobbyGame>();
    leaving->gameID = id;
    OrThrow(Object().Find<LobbySessionProvider>()).Write(leaving);
  }
}

void KavonLobbyGameProvider::Forget() {
  games.clear();
  markDirty();
  setInitialized(false);
  OwnMatches::Find().LeaveLobby();
}

void KavonLobbyGameProvider::tellOfSeat(const PendingGameData& game) const {
  // When a game starts, the lobby sends two messages: the game has started, and it was removed from the list. The
  // removal may come first. So HearOfClosing() gets the number of seconds to wait for the start before the user is told
  // that the game was closed.
  //
  // `isFull` is also true if only one seat is free and the user isn't listed in the game yet, because the user may just
  // have got that seat.
  const bool isFull = game.FreeSeatCount() + game.AlreadyInGame() <= 1;
  OwnMatches& own = OwnMatches::Find();
  // Doesn't report that the user's game has closed if it was full, which OwnMatches was told when it filled up, or if
  // the user has given it up.
  if (game.IsOver() && game.AlreadyInGame() && (game.IsFull() || !own.IsKept(game.ID()))) return;
  if (!game.MayHaveUser())
    own.Hear(game.ID(), Seat::Gone);
  else if (game.IsFull() || game.IsOver())
    own.HearOfClosing(game.ID(), game.Title(),
                      game.IsCalledOff() ? 0
                      : isFull           ? ServerPatience
                                         : secondsToStartEarly,
                      game.WhyClosed());
  else
    own.Hear(game.ID(), Seat::Waiting, game.Config().IsLive());
}

// A waiting room may be showing one of the games. So if a game is also in the new list, its object is kept and updated.
void KavonLobbyGameProvider::replaceAll(const std::vector<KVLPendingGameMetadata>& records) {
  OwnMatches::Find().HearOfNewList();
  std::erase_if(games, [&](const auto& entry) {
    if (std::ranges::count(records, entry.first, &KVLPendingGameMetadata::gameID)) return false;
    entry.second->CloseMatch();
    tellOfSeat(*entry.second);
    return true;
  });
  for (const KVLPendingGameMetadata& record : records) apply(record);
  markDirty();
  setInitialized(true);
}

void KavonLobbyGameProvider::apply(const KVLPendingGameMetadata& record) {
  if (const PendingGamePtr game = Find(record.gameID)) {
    const bool wasFull = game->AlreadyInGame() && game->IsFull();
    game->UpdateWith(record);
    // OwnMatches was already told that the game is full, and waits for its start.
    if (wasFull && game->AlreadyInGame() && game->IsFull()) return markDirty();
  } else if (record.playersInGame.empty()) {
    return LogError("Received gameID {} that has no players in it! Ignoring.", record.gameID.ToString());
  } else if (games.size() >= MostListed * (record.IsPlayerInGame(AccountProvider::ID()) ? 2 : 1)) {
    return;  // the list is full; the limit for the user's own games is higher
  } else {
    const DataCompositionPtr composition = Compose();
    games[record.gameID] = Shared(composition->Add<PendingGameData>(record, AccountProvider::ID()));
  }
  tellOfSeat(*games[record.gameID]);
  markDirty();
}

void KavonLobbyGameProvider::added(const LobbyGameAdded& message) {
  report("LobbyGameCreate", message.gameSession, message.account.accountID);
  apply(message.gameSession);
}

void KavonLobbyGameProvider::removed(GameID id) {
  const PendingGamePtr game = Find(id);
  if (!game) return;
  report("LobbyGameClose", game->Record());
  game->CloseMatch();
  tellOfSeat(*game);
  games.erase(id);
  markDirty();
}

// Returns whether another match may start now. Each match that starts opens on the user's screen, so only a few may
// start per minute. Otherwise a faulty lobby could keep the user from doing anything else.
bool KavonLobbyGameProvider::mayStart() {
  const bool mayCome = starts.TryAcquire();
  if (!mayCome) LogWarning("The lobby starts more matches than anybody can play.");
  return mayCome;
}

void KavonLobbyGameProvider::started(const KVLGameSession& session) {
  if (!mayStart()) return;
  const auto game = games.extract(session.Game());
  OwnMatches::Find().HearOfStart(session, game ? game.mapped()->Title() : "");
  if (game) game.mapped()->CloseMatch();
  markDirty();
}

void KavonLobbyGameProvider::joined(const LobbyJoined& message) {
  report("LobbyGameJoin", message.gameSession, message.account.accountID);
  const PendingGamePtr game = Find(message.gameSession.gameID);
  if (!game) return;
  apply(message.gameSession);
  if (game->AlreadyInGame() && Whereabouts::Now() == Place::WaitingRoom) OnPlayerJoinAttendedMatch.Raise();
}

// The lobby only says who has left, so this works out the new list of players.
void KavonLobbyGameProvider::left(const LobbyLeft& message) {
  const PendingGamePtr game = Find(message.gameID);
  if (!game) return;
  report("LobbyGameDrop", game->Record(), message.account.accountID);
  const bool attended = game->AlreadyInGame();
  KVLPendingGameMetadata record = game->Record();
  std::erase_if(record.playersInGame, [&](const AccountIDUsernameMetadata& player) {
    return player.accountID == message.account.accountID && player.username == message.account.username;
  });
  apply(record);
  if (attended && Whereabouts::Now() == Place::WaitingRoom) OnPlayerLeaveAttendedMatch.Raise();
}

DESCRIBE_RECORD(KavonLobbyGameProvider, void, MEMBER(OnPlayerJoinAttendedMatch, "onPlayerJoinAttendedMatch"),
                MEMBER(OnPlayerLeaveAttendedMatch, "onPlayerLeaveAttendedMatch"))

}  // namespace client::menus
