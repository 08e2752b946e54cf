/*
 * Runs the waiting room of one lobby game and acts on the way it was closed.
 * RunWaitingForPlayersFlow() shows a prompt, and its behaviour redraws the screen when the game's
 * data or the pending start changes. The prompt ends with a result, on which the flow gives up the
 * seat, shows a message, or asks for an early start and opens the room again. Joining runs while
 * the room stays open, and its success is only seen through the shared PendingGameData.
 */
#include "client/menus/lobby/waiting_room.h"

#include <memory>
#include <utility>

#include "client/match/online/own_matches.h"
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
#include "runtime/scene.h"

namespace client::menus {
namespace {

bool canStillJoin(const PendingGameData& game) { return !game.IsOver() && !game.IsFull() && !game.AlreadyInGame(); }

Steps<Wait> joinExistingGame(PendingGamePtr game) {
  // This also guarantees that OwnSeat() has a value below, since it is nullopt only if the game is
  // full without the user.
  if (!canStillJoin(*game)) co_return;
  if (game->HasJustLostFaction()) {
    co_yield ShowMessage("lobby.join.factiontaken");
    co_return;
  }
  const auto request = std::make_shared<JoinLobbyGame>();
  request->gameID = game->ID();
  // Sends the faction as it is chosen now. If somebody takes it while the password is typed, the lobby refuses the
  // request.
  request->metadata = PlayerMetadataFor(game->Seats()[*game->OwnSeat()].faction, KavonPrefs().AdvancedMode.Get());
  if (game->Config().HasPassword) {
    const auto question = std::make_shared<GamePasswordPrompt>();
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
    if (!question->Result) co_return;
    request->password = question->Result;
  }
  // Checked after the password was typed, because others may have joined meanwhile.
  if (!canStillJoin(*game)) co_return;
  if (!game->EnoughFactionsLeft()) {
    co_yield ShowMessage("waitingforplayers.norandomfactions");
    co_return;
  }

  using Joining = WriteToSessionAndAwaitResponse<LobbyJoined, LobbyJoinFailed>;
  // Both the game and the account must match, so that the news of somebody else joining the same
  // game isn't taken for the answer to this request.
  const auto isJoined = [id = game->ID(), user = AccountProvider::ID()](const LobbyJoined& joined) {
    return joined.gameSession.gameID == id && joined.account.accountID == user;
  };
  std::shared_ptr<Joining> joining;
  // Never read here, but it must stay in scope until the request below has ended, because
  // MayHaveUser() counts the holders of this pointer.
  const Subscription asking = game->AskForSeat();
  // Capturing by reference works because this coroutine keeps its locals while it waits for the
  // request. `joining` is assigned inside the lambda so that a refusal can be read afterwards. It
  // stays null if no request was made.
  co_yield Each(RequestFromLobby([&] { return joining = std::make_shared<Joining>(LobbySession(), request, isJoined); },
                                 [game] { return !canStillJoin(*game); }));
  // If the game is gone or full, the waiting room shows that by itself.
  if (const auto refusal = joining ? joining->FailureResponse : nullptr; refusal && canStillJoin(*game))
    co_yield ShowMessage(L::Has(refusal->message) ? refusal->message : "lobby.join.refused");
}

// This is a plain function that returns the steps of another one, so its locals are gone while
// those steps run. Therefore the lambdas capture by value.
Steps<Wait> startEarly(PendingGamePtr game) {
  const auto request = std::make_shared<StartLobbyGameEarly>();
  request->gameID = game->ID();
  const auto makeRequest = [request] {
    return std::make_shared<WriteToSessionAndAwaitResponse<LobbyGameStarted>>(
        LobbySession(), request,
        [id = request->gameID](const LobbyGameStarted& started) { return started.gameSession.Game() == id; });
  };
  return RequestFromLobby(makeRequest, [game] { return game->IsOver() || game->IsFull(); });
}

}  // namespace

Steps<Wait> RunWaitingForPlayersFlow(GameID id) {
  using enum WaitingForPlayersResult;
  // The game may have begun without a message, and then isn't listed any more.
  const PendingGamePtr game = LobbyGames().Find(id);
  // StartEarly is used here just to enter the loop. A game that wasn't found skips the loop and
  // leads straight to the message for Removed.
  auto result = game ? StartEarly : Removed;
  while (result == StartEarly) {
    // A prompt keeps its first result, so each round needs a new one.
    const auto room = std::make_shared<WaitingForPlayersPrompt>(game);
    co_yield Each(LobbyVisit::Find().Show(room));
    result = room->Result;
    // The room opens again whatever came of the request. If the game has closed or filled up by
    // then, showGame() resolves the new prompt once no start is pending.
    if (result == StartEarly) co_yield Each(startEarly(game));
  }
  // Cancel matches none of these conditions, so a user who only goes back keeps the seat.
  if (result == Leave || result == Invalid) co_yield OwnMatches::Find().GiveUp(id, Seat::Waiting);
  if (result == Removed) co_yield ShowMessage(game ? game->WhyClosed() : "dialogmessages.lobbyended.message");
  if (result == Invalid) co_yield ShowMessage("waitingforplayers.invalidePlayerState");
}

WaitingForPlayersPrompt::WaitingForPlayersPrompt(PendingGamePtr game) : Game(std::move(game)) {
  PromptData = Game->Composition();
}

bool WaitingForPlayersPrompt::CanBack() const { return !OwnMatches::Find().IsSought(Game->ID()); }

void WaitingForPlayersPrompt::Resolve(WaitingForPlayersResult result) {
  if (Resolved()) return;
  Result = result;
  markResolved();
}

void WaitingForPlayersPromptBehaviour::initialize() { showGame(); }

void WaitingForPlayersPromptBehaviour::onUpdate() {
  // isStarting holds the opposite of what CanBack() returned at the last showGame(), so the two
  // differ as long as nothing has changed. When a start becomes pending, CanBack() turns false
  // while isStarting is still false. They are equal then, and the screen is updated.
  if (!Prompt() || (Prompt()->Game->Version() == shownVersion && Prompt()->CanBack() != isStarting)) return;
  const PendingGameData& game = *Prompt()->Game;
  // showGame() may resolve the prompt again right after this. That has no effect, because Invalid
  // came first.
  if (game.AlreadyInGame() && Prompt()->CanBack() && !game.EnoughFactionsLeft())
    Prompt()->Resolve(WaitingForPlayersResult::Invalid);
  showGame();
}

void WaitingForPlayersPromptBehaviour::showGame() {
  const PendingGameData& game = *Prompt()->Game;
  shownVersion = game.Version();
  // OwnMatches tells a user who has a seat, or was waiting for the start, why the game doesn't begin. For other users,
  // the result is Removed, which leads to a message.
  const bool isTold = std::exchange(isStarting, !Prompt()->CanBack()) || game.AlreadyInGame();
  // isStarting is already the new state here, while isTold includes the old one. The exchange has
  // to stay on the left of the ||, or it would be skipped for a user with a seat, and isStarting
  // would be out of date. For example, if a start was pending and no longer is, and the game is
  // over, isTold is true and the result is Cancel.
  if (!isStarting && (game.IsOver() || game.IsFull()))
    Prompt()->Resolve(isTold ? WaitingForPlayersResult::Cancel : WaitingForPlayersResult::Removed);

  title->SetText(game.Title());
  starting->SetActive(isStarting);
  joinButton->SetActive(!game.AlreadyInGame() && !isStarting);
  leaveButton->SetActive(game.AlreadyInGame() && !isStarting);
  startEarlyButton->Object().SetActive(game.IsCreator() && !isStarting);
  // The creator sees the button from the beginning, but can press it only with at least two people
  // and a free seat. In a game for four people, that means when two or three have joined.
  startEarlyButton->SetInteractable(game.CanStartEarly());
}

void WaitingForPlayersPromptBehaviour::Event_JoinGame() {
  // Ignores further presses while an earlier attempt is still running, which includes the time
  // when the password is being typed.
  if (!Prompt()->Resolved() && joining.Ended()) joining = Start(joinExistingGame(Prompt()->Game));
}

void WaitingForPlayersPromptBehaviour::Event_LeaveGame() {
  if (!Prompt()->Resolved() && leaving.Ended()) leaving = Start(leaveGame());
}

// Leaves the game, unless it begins while the user is still being asked.
Steps<Wait> WaitingForPlayersPromptBehaviour::leaveGame() {
  const PendingGamePtr game = Prompt()->Game;
  if (game->IsCreator() && game->JoinedCount() > 1) {
    const auto question = std::make_shared<ConfirmOrDenyPrompt>("waitingforplayers.leave.question");
    question->WithFlavor("Loss");
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
    // A start may have become pending while the question was open. Hiding the button doesn't stop
    // this routine, so it has to check again.
    if (!question->Result || OwnMatches::Find().IsSought(game->ID())) co_return;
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
