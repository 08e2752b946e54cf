#include "client/menus/lobby/lobby_visit.h"

#include <optional>
#include <utility>
#include <vector>

#include "client/match/online/own_matches.h"
#include "client/menus/account/login.h"
#include "client/menus/landing/landing.h"
#include "client/menus/lobby/configure_game.h"
#include "client/menus/lobby/lobby_games.h"
#include "client/menus/lobby/online_matches.h"
#include "client/menus/lobby/outage.h"
#include "client/menus/lobby/waiting_room.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/lobby_session.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/service/way_out.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/wait_command.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/rich_text.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

constexpr double secondsBetweenAttempts = 2;

double now() { return Clock::Main().RealTime(); }

// Tries to connect at least once, and again until `deadline`. Also tries again if the lobby has refused a token that is
// being renewed.
Steps<Wait> connect(Ref<LobbySessionProvider> session, double deadline = 0) {
  while (true) {
    session->Initialize(Prefs().LobbyURL.Get() + std::string(KavonConstants::LobbyGameID));
    const auto isConnecting = [session] { return session && session->Connecting(); };
    co_yield AsCommand(While{isConnecting}) | InterruptAfter(ServerPatience);
    if (isConnecting()) session->Terminate(DisconnectReasons::Timeout);
    const bool isRenewed = AccountProvider::Find().Renewing();
    if (!session || session->Initialized() || (now() >= deadline && !isRenewed)) co_return;
    co_yield RealSeconds{secondsBetweenAttempts};
    co_yield While{[] { return AccountProvider::Find().Renewing(); }};
    if (!session || !AccountProvider::Token()) co_return;
  }
}

std::shared_ptr<Spinner> reconnecting() {
  return std::make_shared<FlavoredSpinner>(PromptFlavors::WaitingForServer, "match.reconnecting");
}

// Tells the user why the visit to the lobby is over, and leads them back to the landing menu if they were on one of its
// screens. If they are just entering a match, waits for that, and does nothing if it succeeds.
Steps<Wait> leadHome(bool fromLobby, LocalizedString reason) {
  co_yield While{[] { return Whereabouts::Now() == Place::EnteringMatch; }};
  if (!Whereabouts::InMenus()) co_return;
  LogInfo("The visit to the lobby is over: {}", reason.DisplayText());
  if (fromLobby) co_yield RunLandingFlow();
  co_yield ShowMessage(reason);
}

// Tells the user that they have left the lobby because they signed out. If the lobby's screens weren't open, the user
// may be signing in with another account. Then this waits for the sign-in, and only tells the user if it fails.
Steps<Wait> tellOfSignOut(bool fromLobby) {
  if (!fromLobby) co_yield While{IsSigningInByHand};
  if (fromLobby || !AccountProvider::Token()) co_yield Each(leadHome(fromLobby, "lobby.signedout"));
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
  // If the lobby refuses an expired token, it is asked again with the renewed one.
  for (PlatformTokenPtr shown; session && !session->Initialized() && shown != AccountProvider::Token();) {
    shown = AccountProvider::Token();
    co_yield connect(session) | WithServerSpinner();
    co_yield While{[] { return AccountProvider::Find().Renewing(); }};
  }
  if (!Whereabouts::InMenus()) co_return;
  if (session && session->Initialized())
    co_yield LobbyVisit::Find().ShowGames();
  else
    co_yield ShowMessage(AccountProvider::Token() ? "lobby.unreachable" : "lobby.signedout");
}

// ---- The visit

RoutineHandle LobbyVisit::ShowGames() {
  screens.Stop();
  screens = Start(leadThroughScreens());
  if (visiting.Ended()) visiting = Start(visit());
  return screens;
}

void LobbyVisit::Leave() {
  visiting.Stop();
  end(std::nullopt);
}

void LobbyVisit::onStart() {
  staying = OwnMatches::Find().OnStay.Listen([this] {
    if (!visiting.Ended() && screens.Ended()) ShowGames();
  });
}

bool LobbyVisit::isNeeded() const { return !screens.Ended() || OwnMatches::Find().NeedsLobby(); }

void LobbyVisit::onUpdate() {
  if (visiting.Ended() && isNeeded() && !Prefs().LobbyURL.Get().empty()) visiting = Start(visit());
}

Steps<Wait> LobbyVisit::visit() {
  LobbySessionProvider& session = LobbySession();
  const auto isSamePerson = [before = AccountProvider::Find().SignInNumber()] {
    return AccountProvider::Token() && AccountProvider::Find().SignInNumber() == before;
  };
  std::optional<DisconnectReasons> loss;
  const Subscription listening = session.AddListener<SessionProvider::Disconnected>(
      [&](const SessionProvider::Disconnected& event) { loss = event.Reason; });
  Outage outage;
  double listedAt = now();
  while (isNeeded() && loss != DisconnectReasons::Logout) {
    if (session.Initialized() && !loss) {
      if (LobbyGames().Initialized()) listedAt = now();
      if (now() > listedAt + ServerPatience) session.Terminate(DisconnectReasons::Timeout);
      co_yield NextFrame{};
      continue;
    }
    outage.Begin(now(), /*wasSilent=*/loss == DisconnectReasons::Timeout);
    if (outage.IsRepeated()) co_yield RealSeconds{secondsBetweenAttempts};
    co_yield Each(mend(outage.Deadline()));
    outage.End(now());
    listedAt = now();
    if (!isSamePerson())
      loss = DisconnectReasons::Logout;
    else if (session.Initialized() && std::exchange(loss, std::nullopt))
      OwnMatches::Find().Seek();
    else if (!session.Initialized() && now() >= outage.Deadline())
      break;
  }
  end(loss);
}

Steps<Wait> LobbyVisit::mend(double deadline) {
  if (now() >= deadline) co_return;
  CommandPtr connecting = AsCommand(connect(&LobbySession(), deadline));
  if (!screens.Ended()) connecting = connecting | WithSpinner(KavonModalScope::Curtain, reconnecting());
  co_yield connecting;
}

void LobbyVisit::end(std::optional<DisconnectReasons> loss) {
  const bool wasShown = !screens.Ended(), isMissed = wasShown || LobbyGames().GameInTheWay(/*live=*/true);
  screens.Stop();
  LobbyGames().Forget();
  if (loss == DisconnectReasons::Logout) {
    Execute(tellOfSignOut(wasShown));
  } else if (loss && isMissed) {
    Execute(leadHome(wasShown, loss == DisconnectReasons::Timeout ? "disconnect.timeout" : "disconnect.serverError"));
    OwnMatches::Find().Seek();
  }
  LobbySession().Terminate(DisconnectReasons::Logout);
}

// ---- The screens

Steps<Wait> LobbyVisit::leadThroughScreens() {
  while (true) {
    const auto list = std::make_shared<OnlineMatchesPrompt>();
    co_yield Each(Show(list));
    if (!list->Choice) continue;
    co_yield *list->Choice ? RunWaitingForPlayersFlow(*list->Choice) : RunConfigureGameFlow();
    // Requests the list again, in case a message was lost.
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

Steps<Wait> RequestFromLobby(std::function<std::shared_ptr<SessionRequest>()> makeRequest,
                             std::function<bool()> hasCounted) {
  using enum SessionResponseResult;
  const auto isListed = [] { return LobbySession().Initialized() && LobbyGames().Initialized(); };
  // The previous screen may already be closed, so a dialog lets the user stop waiting.
  if (!isListed()) co_yield AsCommand(Until{isListed}) | WithWayOut() | WithServerSpinner();
  if (!isListed()) co_return;
  // The request is repeated only once. A service that hangs up on it twice would do so every time.
  for (bool isRepeated = false; !hasCounted(); isRepeated = true) {
    const std::shared_ptr<SessionRequest> request = makeRequest();
    co_yield request | WaitingForServer();
    if (request->ResponseResult() == Success || request->ResponseResult() == Failure) co_return;
    const bool isLate = request->ResponseResult() == NONE;
    if (isLate) LobbySession().Terminate(DisconnectReasons::Timeout);
    if (!isListed()) co_yield AsCommand(Until{isListed}) | WithServerSpinner();
    if (hasCounted() || !(isLate || isRepeated)) continue;
    co_yield ShowMessage(isLate ? "disconnect.timeout" : "disconnect.defaultreason");
    co_return;
  }
}

DESCRIBE_RECORD(LobbyVisit, void)

}  // namespace client::menus
