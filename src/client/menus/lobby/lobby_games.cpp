#include "client/menus/lobby/lobby_games.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/online/play_online_match.h"
#include "client/menus/landing/landing.h"
#include "client/menus/lobby/lobby_flow.h"
#include "client/menus/lobby/waiting_room.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/lobby_session.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

// The collector relies on the order of the keys, in which a join names the host earlier than the others do.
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

// Another match, to which a notification has led, may be on its way already.
bool needsNoMore(const ErrorInfo& status) {
  return status.Succeeded() || status.Code == PlayMatchCommand::AlreadyEntering;
}

// A session that doesn't let the user in may have ended already; asking for the game by its id brings a new one.
Steps<Wait> enterStartedGame(KVLGameSession session, GameID game) {
  const FailablePtr joining = std::make_shared<PlayVarneOnlineMatch>(session, /*isRejoin=*/false) | WithServerSpinner();
  co_yield joining;
  if (needsNoMore(joining->Status())) co_return;
  const FailablePtr rejoining = std::make_shared<KavonPlayTurnCommand>(game) | WithServerSpinner();
  co_yield rejoining;
  if (needsNoMore(rejoining->Status())) co_return;

  // A start that got as far as the playmat has led back to the landing menu itself, and said why.
  if (joining->Status().Code == PlayMatchCommand::StartFailed) co_return;
  if (rejoining->Status().Code == PlayMatchCommand::StartFailed) co_return;
  co_yield RunLandingFlow();
  ShowEnteringFailure(rejoining->Status());
}

Steps<Wait> reportLostConnection() {
  co_yield ShowMessage("rankedselect.errors.connectfailed");
  // A match may have taken the place of the menus meanwhile.
  if (!IsMatchUnderWay()) co_yield RunLandingFlow();
}

}  // namespace

PendingGamePtr KavonLobbyGameProvider::Find(GameID game) const {
  const auto found = games.find(game);
  return found == games.end() ? nullptr : found->second;
}

bool KavonLobbyGameProvider::HasAlreadyPendingCasualGame() const {
  return std::ranges::any_of(
      games, [](const auto& entry) { return !entry.second->Config().IsLive() && entry.second->IsCreator(); });
}

bool KavonLobbyGameProvider::HasAlreadyPendingLiveGame() const {
  return std::ranges::any_of(
      games, [](const auto& entry) { return entry.second->Config().IsLive() && entry.second->AlreadyInGame(); });
}

bool KavonLobbyGameProvider::CanJoinGame(const PendingGameData& game) const {
  return !game.Config().IsLive() || game.AlreadyInGame() || !HasAlreadyPendingLiveGame();
}

void KavonLobbyGameProvider::onAwake() {
  LobbySessionProvider& session = OrThrow(Object().Find<LobbySessionProvider>());
  listening = {
      session.AddListener<LobbyGameList>([this](const LobbyGameList& list) { replaceAll(list.games); }),
      session.AddListener<LobbyGameAdded>([this](const LobbyGameAdded& message) { added(message); }),
      session.AddListener<LobbyGameRemoved>([this](const LobbyGameRemoved& message) { removed(message.gameID); }),
      session.AddListener<LobbyJoined>([this](const LobbyJoined& message) { joined(message); }),
      session.AddListener<LobbyLeft>([this](const LobbyLeft& message) { left(message); }),
      session.AddListener<LobbyGameStarted>([this](const LobbyGameStarted& message) {
        if (!IsEnteringMatch()) entering = Execute(enterStartedGame(message.gameSession, message.gameSession.Game()));
      }),
      // What happened between two connections was told to nobody.
      session.AddListener<SessionProvider::Connected>([this, &session] {
        if (Initialized()) session.Write(std::make_shared<GetLobbyGames>());
      }),
      session.AddListener<SessionProvider::Disconnected>([this](const SessionProvider::Disconnected& event) {
        games.clear();
        markDirty();
        setInitialized(false);
        if (event.Reason != DisconnectReasons::Logout && !IsEnteringMatch()) Execute(reportLostConnection());
      }),
      session.Listeners().AddHandler(NetworkMessageEvent::Description(), logMessage),
  };
}

// A waiting room may be open on one of the games, so those that stay are updated in place.
void KavonLobbyGameProvider::replaceAll(const std::vector<KVLPendingGameMetadata>& records) {
  std::erase_if(games, [&](const auto& entry) {
    const bool gone = std::ranges::count(records, entry.first, &KVLPendingGameMetadata::gameID) == 0;
    if (gone) entry.second->CloseMatch();
    return gone;
  });
  for (const KVLPendingGameMetadata& record : records) apply(record);
  markDirty();
  setInitialized(true);
}

void KavonLobbyGameProvider::apply(const KVLPendingGameMetadata& record) {
  if (const PendingGamePtr game = Find(record.gameID)) {
    game->UpdateWith(record);
  } else if (record.playersInGame.empty()) {
    LogError("Received gameID {} that has no players in it! Ignoring.", record.gameID.ToString());
  } else {
    const DataCompositionPtr composition = Compose();
    games[record.gameID] = Shared(composition->Add<PendingGameData>(record, AccountProvider::ID()));
  }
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
  games.erase(id);
  markDirty();
}

void KavonLobbyGameProvider::joined(const LobbyJoined& message) {
  report("LobbyGameJoin", message.gameSession, message.account.accountID);
  const PendingGamePtr game = Find(message.gameSession.gameID);
  if (!game) return;
  apply(message.gameSession);
  if (game->AlreadyInGame() && IsWaitingRoomOpen()) OnPlayerJoinAttendedMatch.Raise();
}

// The lobby says only who has left; what remains is for each client to work out.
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
  if (attended && IsWaitingRoomOpen()) OnPlayerLeaveAttendedMatch.Raise();
}

DESCRIBE_RECORD(KavonLobbyGameProvider, void, MEMBER(OnPlayerJoinAttendedMatch, "onPlayerJoinAttendedMatch"),
                MEMBER(OnPlayerLeaveAttendedMatch, "onPlayerLeaveAttendedMatch"))

}  // namespace client::menus
