#include "client/menus/lobby/lobby_visit.h"

#include <optional>
#include <utility>
#include <vector>

#include "client/match/online/missed_match.h"
#include "client/match/online/play_online_match.h"
#include "client/menus/account/login.h"
#include "client/menus/landing/landing.h"
#include "client/menus/lobby/configure_game.h"
#include "client/menus/lobby/lobby_games.h"
#include "client/menus/lobby/online_matches.h"
#include "client/menus/lobby/waiting_room.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/lobby_session.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/wait_command.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/rich_text.h"
#include "runtime/clock.h"

namespace client::menus {
namespace {

// A connection that breaks is made again, as that of a match is. One that breaks again soon gets what is left of the
// time, for which only silence and outages count.
constexpr double secondsOfMending = 30, secondsBetweenAttempts = 2, secondsOfTrust = 60;

double now() { return Clock::Main().RealTime(); }

// Tries at least once, and then until that moment.
Steps<Wait> connect(Ref<LobbySessionProvider> session, double deadline = 0) {
  while (true) {
    session->Initialize(Prefs().LobbyURL.Get() + std::string(KavonConstants::LobbyGameID));
    const auto isConnecting = [session] { return session && session->Connecting(); };
    co_yield AsCommand(While{isConnecting}) | InterruptAfter(ServerPatience);
    if (isConnecting()) session->Terminate(DisconnectReasons::Timeout);
    if (!session || session->Initialized() || now() >= deadline) co_return;
    co_yield RealSeconds{secondsBetweenAttempts};
    if (!session || !AccountProvider::Token()) co_return;
  }
}

std::shared_ptr<Spinner> reconnecting() {
  return std::make_shared<FlavoredSpinner>(PromptFlavors::WaitingForServer, "match.reconnecting");
}

// Another match may be on its way. Where it doesn't come to that, the user is still in the menus afterwards.
Steps<Wait> afterAnotherMatch() {
  co_yield While{[] { return Whereabouts::Now() == Place::EnteringMatch; }};
}

// A session that doesn't let the user in may have ended already, and one that has begun unheard isn't known: the game's
// id leads there, too.
Steps<Wait> enterStartedGame(GameID game, std::optional<KVLGameSession> session) {
  co_yield Each(afterAnotherMatch());
  if (!Whereabouts::InMenus()) co_return MissedMatch::Find().Seek();
  if (session) {
    const FailablePtr joining =
        std::make_shared<PlayVarneOnlineMatch>(*session, /*isRejoin=*/false) | WithServerSpinner();
    co_yield joining;
    if (joining->Status().Succeeded()) co_return;
    // A start that got as far as the playmat has led back to the landing menu itself, and said why.
    if (joining->Status().Code == PlayMatchCommand::StartFailed)
      co_return MissedMatch::Find().TellOfFailure(game, joining->Status());
  }
  co_yield RunLandingFlow();
  MissedMatch::Find().Lead(game);
}

// Who is on another screen of the menus stays there.
Steps<Wait> leadHome(bool fromLobby, LocalizedString reason) {
  co_yield Each(afterAnotherMatch());
  if (!Whereabouts::InMenus()) co_return;
  if (fromLobby) co_yield RunLandingFlow();
  co_yield ShowMessage(reason);
}

// That of the room where the user is, or none.
PendingGamePtr gameOfRoom() {
  const auto* prompter = KavonGenericPrompter::For(KavonModalScope::Menus);
  const auto* room = dynamic_cast<const WaitingForPlayersPrompt*>(prompter ? prompter->CurrentPrompt() : nullptr);
  return room ? room->Game : nullptr;
}

}  // namespace

LobbySessionProvider& LobbySession() { return Finder::FindOrThrow<LobbySessionProvider>(); }
KavonLobbyGameProvider& LobbyGames() { return Finder::FindOrThrow<KavonLobbyGameProvider>(); }
LobbyVisit& LobbyVisit::Find() { return Finder::FindOrThrow<LobbyVisit>(); }

Steps<Wait> RunOnlineMatchesFlow() {
  const FailablePtr ready = std::make_shared<LoginIfNeeded>() | ThenMaybe(RequireService(Prefs().LobbyURL));
  co_yield ready;
  if (ready->Status().Failed() || !Whereabouts::InMenus()) co_return;

  const Ref<LobbySessionProvider> session = &LobbySession();
  if (!session->Initialized()) co_yield connect(session) | WithServerSpinner();
  if (!Whereabouts::InMenus()) co_return;
  if (session && session->Initialized())
    co_yield LobbyVisit::Find().ShowGames();
  else
    co_yield ShowMessage("lobby.unreachable");
}

// ---- The visit

RoutineHandle LobbyVisit::ShowGames() {
  screens.Stop();
  screens = Start(leadThroughScreens());
  if (visiting.Ended()) visiting = Start(visit());
  return screens;
}

Steps<Wait> LobbyVisit::visit() {
  LobbySessionProvider& session = LobbySession();
  const auto isSamePerson = [before = AccountProvider::Find().SignInNumber()] {
    return AccountProvider::Token() && AccountProvider::Find().SignInNumber() == before;
  };
  std::optional<KVLGameSession> match;
  GameID begun;
  std::optional<DisconnectReasons> loss;
  const std::vector<Subscription> listening = {
      session.AddListener<LobbyGameStarted>([&](const LobbyGameStarted& message) {
        begun = message.gameSession.Game();  // throws where it names none, and then it counts as unheard
        match = message.gameSession;
      }),
      session.AddListener<SessionProvider::Disconnected>(
          [&](const SessionProvider::Disconnected& event) { loss = event.Reason; })};
  // The live game in which the user has a seat. It is kept when it leaves the list.
  PendingGamePtr live;
  // One of the user's that is full, or has left the list: its match begins, or it was called off.
  const auto closing = [&]() -> PendingGamePtr {
    if (const PendingGamePtr game = LobbyGames().GameInTheWay(/*live=*/true)) live = game;
    if (live && live->ID() == GivenUp) live = nullptr;
    for (const PendingGamePtr& game : {live, gameOfRoom()})
      if (game && game->ID() != GivenUp && game->IsClosing()) return game;
    return nullptr;
  };
  const auto isNeeded = [&] { return !screens.Ended() || LobbyGames().GameInTheWay(/*live=*/true) || closing(); };

  std::optional<VisitEnd> end;
  PendingGamePtr game;
  double brokenAt = 0, mendedAt = -secondsOfTrust;
  while (!end) {
    co_yield Until{[&] { return match || loss || (game = closing()) || !isNeeded(); }};
    if (match) {
      end = VisitEnd::MatchBegins;
    } else if (loss == DisconnectReasons::Logout) {
      end = VisitEnd::SignedOut;
    } else if (loss) {
      if (now() > mendedAt + secondsOfTrust) {
        brokenAt = now();
      } else {
        if (loss != DisconnectReasons::Timeout) brokenAt += now() - mendedAt;
        co_yield RealSeconds{secondsBetweenAttempts};
      }
      const double deadline = brokenAt + secondsOfMending;
      CommandPtr mending = AsCommand(connect(&session, deadline));
      if (!screens.Ended()) mending = mending | WithSpinner(KavonModalScope::Curtain, reconnecting());
      if (now() < deadline) co_yield mending;
      mendedAt = now();
      if (!isSamePerson())
        end = VisitEnd::SignedOut;
      else if (session.Initialized())
        loss.reset();
      else if (now() >= deadline)
        end = isNeeded() ? VisitEnd::ConnectionLost : VisitEnd::Left;
      // Else it has broken again at once.
    } else if (!game) {
      end = VisitEnd::Left;
    } else {
      // Only the game service knows which of the two it is, unless it is heard of.
      bool isHeard = false;
      const auto listen = [&] { return isHeard = match || loss || closing() != game; };
      const auto hasSeat = std::make_shared<std::optional<bool>>();
      co_yield FindSeat(game->ID(), hasSeat, game->IsFull() ? ServerPatience : 0) | WithInterruptOnAction(listen) |
          InterruptAfter(2 * ServerPatience);
      if (isHeard) continue;
      if (!*hasSeat) {
        loss = DisconnectReasons::Timeout;
        end = VisitEnd::ConnectionLost;
      } else if (**hasSeat) {
        end = VisitEnd::MatchBegins;
      } else {
        GivenUp = game->ID();
        if (game == gameOfRoom()) ShowGames();
        // It may still be listed here.
        if (session.Initialized()) session.Write(std::make_shared<GetLobbyGames>());
        Execute(leadHome(/*fromLobby=*/false, WhyClosed(game)));
      }
    }
  }

  const bool wasShown = !screens.Ended();
  screens.Stop();
  LobbyGames().Forget();
  switch (*end) {
    case VisitEnd::Left:
      break;
    case VisitEnd::MatchBegins:
      Execute(enterStartedGame(match ? begun : game->ID(), match));
      break;
    case VisitEnd::SignedOut:
      Execute(leadHome(wasShown, "lobby.signedout"));
      break;
    case VisitEnd::ConnectionLost:
      Execute(leadHome(wasShown, loss == DisconnectReasons::Timeout ? "disconnect.timeout" : "disconnect.serverError"));
      MissedMatch::Find().Seek();
  }
  session.Terminate(DisconnectReasons::Logout);
}

// ---- The screens

Steps<Wait> LobbyVisit::leadThroughScreens() {
  while (true) {
    const auto list = std::make_shared<OnlineMatchesPrompt>();
    co_yield Each(Show(list));
    if (!list->Choice) continue;
    co_yield *list->Choice ? RunWaitingForPlayersFlow(*list->Choice) : RunConfigureGameFlow();
    // Should a message have been lost, the list is right again.
    if (LobbySession().Initialized()) LobbySession().Write(std::make_shared<GetLobbyGames>());
  }
}

Steps<Wait> LobbyVisit::Show(std::shared_ptr<KavonTopLevelMenuPrompt> screen) {
  const RoutineHandle display = Execute(DisplayKavonPrompt(KavonModalScope::Menus, screen));
  while (!screen->Resolved() && !display.Ended()) co_yield NextFrame{};
  const auto* prompter = KavonGenericPrompter::For(KavonModalScope::Menus);
  const IPrompt* current = prompter ? prompter->CurrentPrompt() : nullptr;
  if (!current || current == screen.get()) co_return;
  screens.Stop();
  co_yield NextFrame{};
}

Steps<Wait> RequestFromLobby(std::shared_ptr<SessionRequest> request) {
  using enum SessionResponseResult;
  const auto isConnected = [] { return LobbySession().Initialized(); };
  co_yield Until{isConnected};
  co_yield request | WaitingForServer();
  if (request->ResponseResult() == Success || request->ResponseResult() == Failure) co_return;
  const bool isLate = request->ResponseResult() == NONE;
  if (isLate) LobbySession().Terminate(DisconnectReasons::Timeout);
  co_yield Until{isConnected};
  co_yield ShowMessage(isLate ? "disconnect.timeout" : "disconnect.defaultreason");
}

// ---- Other matches

void LobbyVisit::onStart() {
  asking = Finder::FindOrThrow<SceneChangeEndorser>().Subscribe(
      [this](std::shared_ptr<SceneChangeRequest> request) { return askBeforeMatch(std::move(request)); });
}

Steps<Wait> LobbyVisit::askBeforeMatch(std::shared_ptr<SceneChangeRequest> request) {
  const PendingGamePtr game = LobbyGames().GameInTheWay(/*live=*/true);
  if (!game || game->ID() == GivenUp || request->Scene != KavonSceneNames::Playmat) co_return;
  const Ref<LobbyVisit> self = this;
  const auto question =
      std::make_shared<ConfirmOrDenyPrompt>(LocalizedString("lobby.live.giveup", {AsPlainText(game->Title())}));
  // The game may begin meanwhile, and then calls the user itself; or it is called off.
  const auto isGone = [self, game] { return self && self->GivenUp == game->ID(); };
  const auto hasEnded = [self] { return !self || self->visiting.Ended(); };
  co_yield DisplayKavonPrompt(KavonModalScope::Application, question) |
      WithInterruptOnAction([=] { return isGone() || hasEnded(); });
  if (isGone()) co_return;
  if (!question->Result) {
    request->Deny();
    if (!hasEnded() && self->screens.Ended()) self->ShowGames();
  } else if (self) {
    self->GivenUp = game->ID();
    const auto leaving = std::make_shared<LeaveLobbyGame>();
    leaving->gameID = game->ID();
    if (LobbySession().Initialized()) LobbySession().Write(leaving);
  }
}

DESCRIBE_RECORD(LobbyVisit, void)

}  // namespace client::menus
