#include "client/match/online/pbm_host.h"

#include <utility>

#include "client/match/online/game_service.h"
#include "client/match/online/play_online_match.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/session_provider.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "engine/actions/entity_actions.h"
#include "engine/match/save_data.h"
#include "foundation/commands/command_util.h"
#include "foundation/json/json.h"
#include "foundation/messages/live_match.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "game/match/kavon_match.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

// It outlives the table, so nobody has to wait there.
Steps<Wait> sendTurn(ActiveGameState game) {
  while (true) {
    const auto sending =
        std::make_shared<SubmitWWWPostingJSON>(Prefs().GameURL.Get() + "gamestate?gameID=" + game.gameID.ToString(),
                                               JSON::ToJSON(game), AccountProvider::TokenHeader());
    co_yield sending | WithServerSpinner();
    if (sending->Status().Succeeded()) co_return;
    const auto question = std::make_shared<ConfirmOrDenyPrompt>("match.turn.failure", "match.turn.failure.title");
    co_yield DisplayKavonPrompt(KavonModalScope::Application, question);
    if (!question->Result) co_return;
  }
}

Steps<Wait> untilEnded(RoutineHandle routine) { co_yield routine; }

}  // namespace

// clang-format off
DESCRIBE_RECORD(ActiveGame, void,
                MEMBER(gameID, "gameID"),
                MEMBER(players, "players"),
                MEMBER(currentlyWaitingOnPlayer, "currentlyWaitingOnPlayer"),
                MEMBER(lastMove, "lastMove"),
                MEMBER(gameType, "gameType"),
                MEMBER(options, "options"))
DESCRIBE_RECORD(ActiveGameState, ActiveGame,
                MEMBER(gameState, "gameState"),
                MEMBER(previousTurnDisplayActions, "previousTurnDisplayActions"))
DESCRIBE(PBMTurnFinished, GameMessage)
DESCRIBE_AS(ClassKind::Message, PlayPBMTurn, void,
            MEMBER(gameID, "gameID"))
// clang-format on

void PBMMatch::Configure(ActiveGameState handedOut, std::shared_ptr<KavonMatchInitData> settings) {
  user = AccountProvider::ID();
  game = std::move(handedOut);
  Rules().cleanupGame = [this](const auto&, const auto&) {
    if (hasAnswered) handIn(*Rules().WholeState()->GetState());
  };
  KavonVarneMatch::Configure(std::move(settings));
}

void PBMMatch::WriteAnswer(Value message) {
  if (message.AsObject<PlayPBMTurn>()) {
    handIn(Rules().saveData->currentState);
  } else if (!message.AsObject<CancelPBMTurn>()) {
    hasAnswered = true;
    KavonVarneMatch::WriteAnswer(std::move(message));
  }
}

void PBMMatch::dispatch(AccountID recipient, const MessagePtr& message) {
  KavonVarneMatch::dispatch(recipient, message);
  const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
  if (!recipient || recipient == user || !sequence || !dynamic_cast<const SelectionMessage*>(sequence->msg.get()))
    return;
  awaitsOthers = true;
  if (!hasAnswered) return;
  const auto finished = std::make_shared<PBMTurnFinished>();
  finished->gameID = game.gameID;
  KavonVarneMatch::dispatch(user, std::make_shared<SequenceMessage>(SequenceID(), finished));
}

void PBMMatch::handIn(Stored<SerializedGameState> state) {
  hasAnswered = false;
  const SaveData& record = *Rules().saveData;
  game.gameState = std::move(state);
  game.currentlyWaitingOnPlayer = record.activePlayer;
  game.lastMove = Clock::Main().UtcMilliseconds();
  game.previousTurnDisplayActions.clear();
  for (const auto& [account, view] : record.playerStates)
    if (account != user) game.previousTurnDisplayActions[account] = view.displayActions;
  handingIn = Execute(sendTurn(game));
}

void PBMMatch::Notified(GameID about) {
  if (about == game.gameID && awaitsOthers && !std::exchange(Leaving, true)) Execute(ChangeToOnlineMatch(game.gameID));
}

Steps<Wait> PBMMatch::Resign() {
  Rules().matchDisposed = true;
  co_yield ResignFromGameRequest(game.gameID) | WaitingForServer() |
      OrShowError("match.resign.failure", KavonModalScope::Application);
}

Steps<Wait> PBMMatch::LeavePlaymatWithoutResigning() {
  Rules().matchDisposed = true;
  if (hasAnswered) handIn(Rules().saveData->currentState);
  co_yield untilEnded(handingIn);
}

}  // namespace client::match
