#include "client/match/online/play_online_match.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <exception>
#include <stdexcept>
#include <utility>

#include "client/core/data/value_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/host/exit_match.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/online/game_service.h"
#include "client/match/online/online_host.h"
#include "client/match/online/own_matches.h"
#include "client/match/online/play_pbm_turn.h"
#include "client/match/pump/match_hub.h"
#include "client/online/account/account_provider.h"
#include "client/online/account/token_check.h"
#include "client/online/sockets/kvl_web_socket.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/service/way_out.h"
#include "client/shell/settings/prefs.h"
#include "engine/match/game_options.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/live_match.h"
#include "platform/content/content.h"
#include "platform/net/address.h"
#include "platform/scene/template.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

constexpr int mostRetries = 4, notImplemented = 501;
// In seconds.
constexpr double firstFramePatience = 30, firstStatePatience = 45, firstCheckAfter = 10, betweenChecks = 5;

bool namesItsGame(const KVLGameSession& session) {
  try {
    return static_cast<bool>(session.Game());
  } catch (const std::exception&) {
    return false;
  }
}

bool turnsAway(const std::string& frame) {
  constexpr std::size_t number = 8;
  // Look for the name first, because the frame may contain the state of a whole match, which takes long to parse.
  if (frame.find("JoinGameError") == frame.npos) return false;
  ObjectPtr message;
  return JSON::TryDeserialize(frame.substr(number), message) && dynamic_cast<const JoinGameError*>(message.get());
}

// Logs only the status: the answer contains session IDs, which are as good as keys.
void logRequest(const std::string& question, const KvlWebRequestCommand& request) {
  if (Prefs().NetworkLogging.Get()) LogInfo("{}\n{}", question, request.Response().Code);
}

Steps<Wait> whileActiveInGame(GameID game) {
  co_yield RealSeconds{firstCheckAfter};
  while (true) {
    const auto check = CheckActiveInGame(game);
    co_yield check;
    if (check->Status().Failed()) co_return;
    co_yield RealSeconds{betweenChecks};
  }
}

Steps<Wait> enterFromScratch(std::shared_ptr<KavonPlayTurnCommand> playTurn) {
  co_yield KavonChangeScene(KavonSceneNames::EmptyScene);
  co_yield playTurn;
  // If no match was entered, the empty scene is still open. The request may have failed, the user may have canceled it,
  // or another match was already being entered.
  if (Scenes::Main().Active().Name() == KavonSceneNames::EmptyScene) co_yield ReturnToLanding();
}

}  // namespace

PlayVarneOnlineMatch::PlayVarneOnlineMatch(KVLGameSession gameSession, bool isRejoin)
    : seat{.gameSession = std::move(gameSession)}, joining(isRejoin ? Joining::Afresh : Joining::First) {}

PlayVarneOnlineMatch::PlayVarneOnlineMatch(KVLPlayerSession playerSession)
    : seat(std::move(playerSession)), joining(Joining::Afresh) {}

Steps<Wait> PlayVarneOnlineMatch::establishMatchContext() {
  if (!IsSecure(seat.gameSession) && !Prefs().AllowInsecureGameSessions.Get()) {
    error = {Insecure, nullptr, "The game is hosted without encryption"};
    LogError(error.ToString());
    co_return;
  }
  const bool isGame = namesItsGame(seat.gameSession);
  if (isGame && seat.playerSessionId.empty() && !Prefs().GameURL.Get().empty()) {
    co_yield Each(askForSeat());
    for (int retries = 0; retries < mostRetries && secondsToRetry; ++retries)
      co_yield AsCommand(RealSeconds{secondsToRetry}) | Then(askForSeat()) |
          WithSpinner(KavonModalScope::Curtain,
                      std::make_shared<FlavoredSpinner>(PromptFlavors::WaitingForServer, "match.start.retry"));
  }
  if (isGame && !seat.playerSessionId.empty()) co_return;
  error = {isUnanswered ? KvlWebRequestCommand::NetworkError : NoContext, nullptr, "Could not establish game context"};
  LogError(error.ToString());
}

// Asks the service for the user's seat. Asking again may help if the service is busy or unreachable, or if the token
// has expired, but not if there is no seat.
Steps<Wait> PlayVarneOnlineMatch::askForSeat() {
  const PlatformTokenPtr token = AccountProvider::Token();
  const auto request =
      GameServiceRequest("createplayersession?gameSessionID=" + EscapeForQuery(seat.gameSession.gameSessionID));
  co_yield request;
  logRequest("CreatePlayerSession for " + seat.gameSession.Game().ToString(), *request);
  const WebResponseData& answer = request->Response();
  KVLPlayerSession given;
  if (answer.Success() && JSON::TryDeserialize(answer.Text(), given)) seat.playerSessionId = given.playerSessionId;
  // If the service refuses the token, this checks whether any service accepts it. If one does, the token is valid, and
  // asking for the seat again won't help. Otherwise the token may have expired, and it may help to ask again with a new
  // one.
  const auto showing = std::make_shared<ShowToken>(token);
  if (answer.RefusesToken() && token && AccountProvider::Token()) co_yield showing;
  isUnanswered =
      showing->Verdict != TokenVerdict::Taken || FailureOf(*request).Code == KvlWebRequestCommand::NetworkError;
  secondsToRetry = answer.Code == 400 ? 5 : isUnanswered ? 1 : 0;
}

DataCompositionPtr PlayVarneOnlineMatch::createGameData() {
  OrderedMap<std::string, std::string> options;
  for (const auto& [key, value] : seat.gameSession.gameProperties) options[key] = value;
  return Compose(IDComponent(seat.gameSession.Game()), GameOptionsData(std::move(options)));
}

// Asks the service again where the game is hosted, and for a seat. It may have lost the seat, or host the game
// elsewhere by now. If the user's token has expired, the first request starts to renew it.
Steps<Wait> PlayVarneOnlineMatch::findHostAnew() {
  co_yield While{[] { return AccountProvider::Find().Renewing(); }};
  const auto request = GameServiceRequest(ForThisGame("playturn?gameID=" + seat.gameSession.Game().ToString()));
  co_yield request;
  KVLGameSession session;
  if (request->Response().Success() && JSON::TryDeserialize(request->Response().Text(), session) &&
      namesItsGame(session))
    seat.gameSession = std::move(session);
  co_yield Each(askForSeat());
}

Steps<Wait> PlayVarneOnlineMatch::setupSessionRelay() {
  std::unique_ptr<KVLWebSocket> socket;
  for (int retries = 0; retries <= mostRetries; ++retries) {
    if (retries > 0) co_yield AsCommand(RealSeconds{1}) | Then(findHostAnew());
    socket = std::make_unique<KVLWebSocket>(SocketAddress(seat.gameSession));
    socket->Write(JoinMessage(seat, joining, "PlayVarneOnlineMatch.setupSessionRelay",
                              {{"AccountLevel", std::to_string(OfflineChallenges::Get().CurrentLevel().level)}}));
    const Subscription errors = socket->OnError.Listen([line = socket.get()](const std::string& text) {
      if (!line->Failure()) return LogError("WebSocket error : {}", text);
      LogNetworkException(line->Failure(), "The connection to the match", /*networkFailureAsWarning=*/true);
    });
    socket->Connect();
    co_yield Until{[&socket, deadline = Clock::Main().RealTime() + firstFramePatience] {
      return !socket->messageQueue.empty() || socket->ReadyState() == SocketState::Closed ||
             Clock::Main().RealTime() >= deadline;
    }};
    const bool isTurnedAway = !socket->messageQueue.empty() && turnsAway(socket->messageQueue.front());
    const bool isCut = socket->messageQueue.empty() && socket->ReadyState() == SocketState::Closed;
    if (!isTurnedAway && !isCut) break;
  }
  if (socket->messageQueue.empty()) {
    LogError(ErrorInfo(500, nullptr, "dialogmessages.continuegame.playeractivationfailure").ToString());
    co_return;
  }

  // The playmat's scene receives the host's messages, so it must still be open.
  if (!Finder::TryFind<KavonMatchHub>()) throw std::runtime_error("The playmat was left meanwhile.");
  host = &Content::Main().Load<Template>("match/online/host")->Instantiate().Add<VarneOnlineMatch>();
  host->Configure(seat, std::move(socket), Reloads);
}

Steps<Wait> PlayVarneOnlineMatch::awaitFirstState() {
  const auto settled = [host = host, deadline = Clock::Main().RealTime() + firstStatePatience] {
    return TryMatchEntities() || !host || host->IsStuck() || Clock::Main().RealTime() >= deadline;
  };
  if (!settled()) {
    const RoutineHandle checking = Execute(whileActiveInGame(seat.gameSession.Game()));
    const Subscription ending(nullptr, [checking](void*) { checking.Stop(); });
    co_yield Until{[=] { return settled() || checking.Ended(); }};
  }
  // If a match gets stuck later, it is reloaded. But if it is stuck already, entering it counts as failed. If its first
  // messages are too much for the connection, a reload would bring the same messages, and the match would be reloaded
  // forever.
  if (TryMatchEntities() && host && !host->IsStuck()) co_return;

  const GameID game = seat.gameSession.Game();
  OwnMatches& own = OwnMatches::Find();
  const bool isElsewhere = host && !host->Error().empty() && !host->IsTurnedAway();
  failureKey = isElsewhere ? DisconnectReason(host->Error()) : "multiplayer.matchremoved";
  if (isElsewhere) {
    own.StayAway(game, /*isElsewhere=*/true);
  } else {
    const auto check = CheckActiveInGame(game);
    co_yield check;
    const std::optional<bool> hasSeat = HasSeat(check->Response());
    if (hasSeat != false) failureKey = hasSeat ? "match.start.failure.online" : "";
    if (!hasSeat)
      own.Return(game, "disconnect.noanswer");
    else if (!*hasSeat)
      own.Hear(game, Seat::Gone);
    else if (own.IsKept(game))
      own.TellOfFailure(game, PlayMatchCommand::StartFailed);
  }
  throw std::runtime_error("The online match didn't come.");
}

KavonPlayTurnCommand::KavonPlayTurnCommand(GameID game, int reloads)
    : question(ForThisGame("playturn?gameID=" + game.ToString())), onlyAsks(true), reloads(reloads) {}

RequestFriendMatch::RequestFriendMatch(const std::vector<AccountIDUsername>& friends, int computers, int level)
    : KavonPlayTurnCommand([&] {
        std::vector<std::string> accounts, names;
        for (const AccountIDUsername& each : friends) {
          accounts.push_back(each.accountID.ToString());
          names.push_back(EscapeForQuery(each.username));
        }
        return ForThisGame(fmt::format("startfriendgame?aiCount={}&aiLevel={}&accounts={}&names={}", computers, level,
                                       fmt::join(accounts, ",%20"), fmt::join(names, ",%20")));
      }()) {}

Steps<Wait> KavonPlayTurnCommand::ask() {
  auto request = GameServiceRequest(question);
  co_yield request;
  // A token that the service refuses is renewed, or the user is signed out.
  if (request->Response().RefusesToken()) {
    co_yield While{[] { return AccountProvider::Find().Renewing(); }};
    if (AccountProvider::Token()) {
      request = GameServiceRequest(question);
      co_yield request;
    }
  }
  for (int retries = 0; retries < mostRetries && onlyAsks && IsBusy(request->Response()); ++retries) {
    co_yield RealSeconds{1};
    request = GameServiceRequest(question);
    co_yield request;
  }
  logRequest(question, *request);

  const WebResponseData& answer = request->Response();
  status = FailureOf(*request);
  mayHaveTakenEffect = answer.Success() || answer.IsOutcomeUnknown();
  // A user who is still signed in gets another token in a while, so this failure may pass.
  if (answer.RefusesToken() && AccountProvider::Token()) status.Code = KvlWebRequestCommand::NetworkError;
  if (YesOrNo(answer) == false || answer.Code == notImplemented) status.Code = GameEnded;
  if (status.Succeeded() && !JSON::TryDeserialize(answer.Text(), session))
    status = {PlayVarneOnlineMatch::NoContext, nullptr, "The answer can't be read"};
  if (status.Failed()) LogError("PlayTurnFailed: {}", status.ToString());
}

Steps<Wait> KavonPlayTurnCommand::execute() {
  const Subscription waiting = Whereabouts::EnterMatch();
  const FailablePtr asking = ask() | WithWayOut();
  co_yield asking;
  if (asking->Status().Failed()) status = PlayMatchCommand::StartFailed;
  if (status.Failed()) co_return;

  std::shared_ptr<PlayMatchCommand> entering;
  if (PropertyOf(session, TCGameOptions::GameType) == TCGameOptions::PBM && namesItsGame(session)) {
    entering = std::make_shared<PlayPBMTurnCommand>(session.Game());
  } else {
    const auto hosted = std::make_shared<PlayVarneOnlineMatch>(std::move(session), /*isRejoin=*/true);
    hosted->Reloads = reloads;
    entering = hosted;
  }
  co_yield entering;
  status = entering->Status();
}

Steps<Wait> KavonCheckForReconnectableLiveGameCommand::execute() {
  if (Prefs().GameURL.Get().empty()) co_return;
  const std::uint64_t signIn = AccountProvider::Find().SignInNumber();
  const auto request = GameServiceRequest(ForThisGame("checkforreconnectablelivegame"));
  request->Ignore404 = true;
  co_yield request;
  // The answer is about whoever was signed in when the service was asked.
  if (AccountProvider::Find().SignInNumber() != signIn) {
    error = CoreErrors::GENERIC_INTERRUPTION;
    co_return;
  }
  const WebResponseData& answer = request->Response();
  // A failure means that there is no live match, unless the token was refused or the service was busy or unreachable.
  if (answer.RefusesToken() || FailureOf(*request).Code == KvlWebRequestCommand::NetworkError)
    error = request->Status();
  if (!answer.Success()) co_return;
  LogInfo("Found reconnectable live game: {}", answer.Code);
  if (Whereabouts::InSettings()) {
    LogInfo("Settings prompt displaying during check for live game. Suppressing auto-join.");
    error = CoreErrors::GENERIC_INTERRUPTION;
    co_return;
  }

  // Status 201 means that the user has no seat in the game at the moment, and the answer only describes the game.
  KVLPlayerSession seat;
  if (answer.Code == 201 ? !JSON::TryDeserialize(answer.Text(), seat.gameSession)
                         : !JSON::TryDeserialize(answer.Text(), seat))
    co_return;
  const GameID game = seat.gameSession.Game();
  OwnMatches& own = OwnMatches::Find();
  if (own.IsAvoided(game)) co_return own.Hear(game, Seat::Running);
  LogInfo("The user is led to the live match {}", game.ToString());
  own.Hear(game, Seat::AtTable, /*isLive=*/true);  // the user is as good as there
  // The spinner blocks all input. Otherwise the user could try to start another match, which isn't possible while this
  // one is being entered.
  const FailablePtr entering = std::make_shared<PlayVarneOnlineMatch>(seat) | WithServerSpinner();
  co_yield entering;
  if (entering->Status().Failed()) OwnMatches::Find().TellOfFailure(game, entering->Status());
}

void ShowEnteringFailure(const ErrorInfo& failure) {
  if (PlayMatchCommand::IsSettled(failure)) return;
  const char* reason = "dialogmessages.continuegame.playeractivationfailure";
  switch (failure.Code) {
    case KavonPlayTurnCommand::GameEnded:
      reason = "dialogmessages.continuegame.failure.gameended";
      break;
    case PlayVarneOnlineMatch::Insecure:
      reason = "dialogmessages.continuegame.failure.insecure";
      break;
    case KvlWebRequestCommand::NetworkError:
      reason = "rankedselect.errors.connectfailed";
  }
  Execute(ShowMessage(LocalizedString("dialogmessages.continuegame.failure", {L::LT(reason)})));
}

Steps<Wait> ChangeToOnlineMatch(GameID game, int reloads) {
  // Until this function ends, the user counts as entering a match, so that nothing else interrupts them. If the match
  // can't be entered, they are taken to the menus, and aren't interrupted there before they are told about the failure.
  const Subscription entering = Whereabouts::EnterMatch();
  StopPump();
  const auto playTurn = std::make_shared<KavonPlayTurnCommand>(game, reloads);
  co_yield enterFromScratch(playTurn) |
      WithSpinner(KavonModalScope::Curtain, std::make_shared<FlavoredSpinner>(PromptFlavors::FadeOutIn),
                  /*waitForDisplayed=*/true);
  if (playTurn->Status().Succeeded()) co_return;
  LogError("Could not reload match returning to Game Select Menu. {}", playTurn->Status().ToString());
  OwnMatches::Find().TellOfFailure(game, playTurn->Status());
}

}  // namespace client::match
