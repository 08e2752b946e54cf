#include "client/match/online/pbm_host.h"

#include <utility>

#include "client/match/host/exit_match.h"
#include "client/match/online/game_service.h"
#include "client/match/online/play_online_match.h"
#include "client/match/online/turn_draft.h"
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
Steps<Wait> sendTurn(AccountID user, ActiveGameState game) {
  while (true) {
    const auto sending =
        std::make_shared<SubmitWWWPostingJSON>(Prefs().GameURL.Get() + "gamestate?gameID=" + game.gameID.ToString(),
                                               JSON::ToJSON(game), AccountProvider::TokenHeader());
    co_yield sending | WithServerSpinner();
    if (sending->Status().Succeeded()) {
      DeleteDraft(user, game.gameID);
      co_return;
    }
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

void PBMMatch::Configure(ActiveGameState opened, bool isDraft, std::shared_ptr<KavonMatchInitData> settings) {
  user = AccountProvider::ID();
  game = std::move(opened);
  hasAnswered = isDraft;
  // The first question writes it anew. One that can't be gone on from is not met again.
  if (isDraft) DeleteDraft(user, game.gameID);
  Rules().cleanupGame = [this](const auto&, const auto&) {
    if (!hasAnswered) return;
    ActiveGameState ended = asItStands();
    ended.gameState = *Rules().WholeState()->GetState();
    handIn(std::move(ended));
  };
  KavonVarneMatch::Configure(std::move(settings));
}

void PBMMatch::WriteAnswer(Value message) {
  if (message.AsObject<PlayPBMTurn>()) {
    handIn(asItStands());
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

ActiveGameState PBMMatch::asItStands() const {
  const SaveData& record = *Rules().saveData;
  ActiveGameState now = game;
  now.gameState = record.currentState;
  now.currentlyWaitingOnPlayer = record.activePlayer;
  for (const auto& [account, view] : record.playerStates) {
    auto& shown = now.previousTurnDisplayActions[account];
    shown.insert(shown.end(), view.displayActions.begin(),
                 view.displayActions.begin() + view.actionsBeforeCurrentState);
  }
  now.previousTurnDisplayActions.erase(user);
  return now;
}

RoutineHandle PBMMatch::SaveGame() {
  if (hasAnswered && drafting.Ended()) drafting = Start(writeDraft());
  return drafting;
}

// The rules often save several times before they ask.
Steps<Wait> PBMMatch::writeDraft() {
  co_yield NextFrame{};
  if (hasAnswered) KeepDraft(user, asItStands());
}

void PBMMatch::handIn(ActiveGameState state) {
  hasAnswered = false;
  KeepDraft(user, state);
  state.lastMove = Clock::Main().UtcMilliseconds();
  handingIn = Execute(sendTurn(user, std::move(state)));
}

void PBMMatch::Notified(GameID about) {
  if (about == game.gameID && awaitsOthers) LeaveMatch(ChangeToOnlineMatch(game.gameID));
}

Steps<Wait> PBMMatch::Resign() {
  Rules().matchDisposed = true;
  const auto resigning = ResignFromGameRequest(game.gameID);
  co_yield resigning | WaitingForServer() | OrShowError("match.resign.failure", KavonModalScope::Application);
  if (resigning->Status().Succeeded()) DeleteDraft(user, game.gameID);
}

Steps<Wait> PBMMatch::LeavePlaymatWithoutResigning() {
  Rules().matchDisposed = true;
  if (hasAnswered) handIn(asItStands());
  co_yield untilEnded(handingIn);
}

}  // namespace client::match
