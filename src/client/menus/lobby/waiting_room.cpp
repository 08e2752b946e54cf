#include "client/menus/lobby/waiting_room.h"

#include <memory>
#include <utility>

#include "client/menus/lobby/game_password.h"
#include "client/menus/lobby/lobby_visit.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/lobby_session.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/rich_text.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

bool canStillJoin(const PendingGameData& game) { return !game.IsOver() && !game.IsFull() && !game.AlreadyInGame(); }

Steps<Wait> joinExistingGame(PendingGamePtr game) {
  const auto request = std::make_shared<JoinLobbyGame>();
  request->gameID = game->ID();
  if (game->Config().HasPassword) {
    const auto question = std::make_shared<GamePasswordPrompt>();
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
    if (!question->Result) co_return;
    request->password = question->Result;
  }
  // Looked at only now: others may have joined while the password was typed.
  if (!canStillJoin(*game)) co_return;
  if (!game->FactionsGoRound()) {
    co_yield ShowMessage("waitingforplayers.norandomfactions");
    co_return;
  }
  request->metadata = PlayerMetadataFor(game->Seats()[*game->OwnSeat()].faction, KavonPrefs().AdvancedMode.Get());

  const auto joining = std::make_shared<WriteToSessionAndAwaitResponse<LobbyJoined, LobbyJoinFailed>>(
      LobbySession(), request, [id = game->ID(), user = AccountProvider::ID()](const LobbyJoined& joined) {
        return joined.gameSession.gameID == id && joined.account.accountID == user;
      });
  co_yield Each(RequestFromLobby(joining));
  // That the game is gone or full, its room says by itself.
  if (const auto refusal = joining->FailureResponse; refusal && canStillJoin(*game))
    co_yield ShowMessage(L::Has(refusal->message) ? refusal->message : "lobby.join.refused");
}

// A game may end with its creator's leaving, and then that is all the answer there is.
Steps<Wait> leave(GameID game) {
  const auto request = std::make_shared<LeaveLobbyGame>();
  request->gameID = game;
  return RequestFromLobby(std::make_shared<WriteToSessionAndAwaitResponse<LobbyLeft, LobbyGameRemoved>>(
      LobbySession(), request,
      [game, user = AccountProvider::ID()](const LobbyLeft& left) {
        return left.gameID == game && left.account.accountID == user;
      },
      [game](const LobbyGameRemoved& removed) { return removed.gameID == game; }));
}

// The visit hears the answer too, and ends with it.
Steps<Wait> startEarly(GameID game) {
  const auto request = std::make_shared<StartLobbyGameEarly>();
  request->gameID = game;
  return RequestFromLobby(std::make_shared<WriteToSessionAndAwaitResponse<LobbyGameStarted>>(
      LobbySession(), request, [game](const LobbyGameStarted& started) { return started.gameSession.Game() == game; }));
}

}  // namespace

LocalizedString WhyClosed(const PendingGamePtr& game) {
  if (!game || game->LeftByCreator().empty()) return "dialogmessages.lobbyended.message";
  return {"lobby.calledoff", {AsPlainText(game->LeftByCreator())}};
}

Steps<Wait> RunWaitingForPlayersFlow(GameID id) {
  using enum WaitingForPlayersResult;
  LobbyVisit& visit = LobbyVisit::Find();
  visit.GivenUp = {};
  // It may begin unheard, and then isn't listed any more.
  const PendingGamePtr game = LobbyGames().Find(id);
  auto result = game ? StartEarly : Removed;
  while (result == StartEarly) {
    const auto room = std::make_shared<WaitingForPlayersPrompt>(game);
    co_yield Each(visit.Show(room));
    result = room->Result;
    if (result == StartEarly) co_yield Each(startEarly(id));
  }
  if (result == Leave || result == Invalid) {
    visit.GivenUp = id;
    co_yield Each(leave(id));
  }
  if (result == Removed) co_yield ShowMessage(WhyClosed(game));
  if (result == Invalid) co_yield ShowMessage("waitingforplayers.invalidePlayerState");
}

WaitingForPlayersPrompt::WaitingForPlayersPrompt(PendingGamePtr game) : Game(std::move(game)) {
  PromptData = Game->Composition();
}

void WaitingForPlayersPrompt::Resolve(WaitingForPlayersResult result) {
  if (Resolved()) return;
  Result = result;
  markResolved();
}

void WaitingForPlayersPromptBehaviour::initialize() { showGame(); }

void WaitingForPlayersPromptBehaviour::onUpdate() {
  if (!Prompt() || Prompt()->Game->Version() == shownVersion) return;
  const PendingGameData& game = *Prompt()->Game;
  if (game.AlreadyInGame() && !game.IsClosing() && !game.FactionsGoRound())
    Prompt()->Resolve(WaitingForPlayersResult::Invalid);
  showGame();
}

void WaitingForPlayersPromptBehaviour::showGame() {
  const PendingGameData& game = *Prompt()->Game;
  shownVersion = game.Version();
  const bool isStarting = game.IsClosing();
  if (!isStarting && (game.IsOver() || game.IsFull())) Prompt()->Resolve(WaitingForPlayersResult::Removed);

  title->SetText(game.Title());
  starting->SetActive(isStarting);
  joinButton->SetActive(!game.AlreadyInGame());
  leaveButton->SetActive(game.AlreadyInGame() && !isStarting);
  startEarlyButton->Object().SetActive(game.IsCreator() && !isStarting);
  startEarlyButton->SetInteractable(game.CanStartEarly());
}

void WaitingForPlayersPromptBehaviour::Event_JoinGame() {
  if (!Prompt()->Resolved() && joining.Ended()) joining = Start(joinExistingGame(Prompt()->Game));
}

void WaitingForPlayersPromptBehaviour::Event_LeaveGame() {
  if (!Prompt()->Resolved() && leaving.Ended()) leaving = Start(leaveGame());
}

// It may begin while the question stands.
Steps<Wait> WaitingForPlayersPromptBehaviour::leaveGame() {
  const PendingGamePtr game = Prompt()->Game;
  if (game->IsCreator() && game->JoinedCount() > 1) {
    const auto question = std::make_shared<ConfirmOrDenyPrompt>("waitingforplayers.leave.question");
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
    if (!question->Result || game->IsClosing()) co_return;
  }
  Prompt()->Resolve(WaitingForPlayersResult::Leave);
}

void WaitingForPlayersPromptBehaviour::Event_Back() {
  if (Prompt()->CanBack()) Prompt()->Resolve(WaitingForPlayersResult::Cancel);
}

DESCRIBE_RECORD(WaitingForPlayersPromptBehaviour, void, MEMBER(title, "title"), MEMBER(joinButton, "joinButton"),
                MEMBER(leaveButton, "leaveButton"), MEMBER(startEarlyButton, "startEarlyButton"),
                MEMBER(starting, "starting"), OPERATION(Event_JoinGame, "Event_JoinGame"),
                OPERATION(Event_LeaveGame, "Event_LeaveGame"), OPERATION(Event_StartEarly, "Event_StartEarly"),
                OPERATION(Event_Back, "Event_Back"))

}  // namespace client::menus
