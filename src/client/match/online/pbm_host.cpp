#include "client/match/online/pbm_host.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <utility>

#include "client/match/host/exit_match.h"
#include "client/match/online/game_service.h"
#include "client/match/online/own_matches.h"
#include "client/match/online/play_online_match.h"
#include "client/match/online/turn_draft.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/session_provider.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/saves/save_failure_alert.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "engine/actions/entity_actions.h"
#include "engine/match/save_data.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/wait_command.h"
#include "foundation/json/json.h"
#include "foundation/messages/live_match.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

constexpr double secondsBetweenLooks = 30;

// Returns whether the game has gone on since it was opened here, or no longer exists. Returns nullopt if the service
// doesn't say.
std::optional<bool> hasGoneOn(const ActiveGameState& opened, const WebResponseData& answer) {
  const std::optional<bool> isThere = YesOrNo(answer);
  if (!isThere) return std::nullopt;
  if (!*isThere) return true;
  ActiveGame known;
  if (!JSON::TryDeserialize(answer.Text(), known)) return std::nullopt;
  return known.lastMove != opened.lastMove;
}

std::shared_ptr<KvlWebRequestCommand> postingOf(ActiveGameState game) {
  // If the game has gone on since this turn was begun, the service can see that by `lastMove`, and refuse the turn.
  const std::string address =
      fmt::format("{}gamestate?gameID={}&lastMove={}", Prefs().GameURL.Get(), game.gameID.ToString(), game.lastMove);
  game.lastMove = Clock::Main().UtcMilliseconds();
  return std::make_shared<SubmitWWWPostingJSON>(address, JSON::ToJSON(game), AccountProvider::TokenHeader());
}

// Runs the request, and shows a spinner while the match `table` is open. If the user is taken to another match
// meanwhile, the spinner ends, so that they can play there.
Steps<Wait> runAt(Ref<PBMMatch> table, CommandPtr request) {
  const RoutineHandle running = Execute(std::move(request));
  if (table) co_yield AsCommand(Until{[table, running] { return !table || running.Ended(); }}) | WithServerSpinner();
  co_yield running;
}

// Sends a turn to the service. This continues even if the user is taken to another match meanwhile.
//
// Before the turn is sent, the service is asked whether the game has gone on elsewhere. After a failed attempt, the
// service is asked again, because it may have received the turn although its response got lost.
Steps<Wait> sendTurn(AccountID user, ActiveGameState game, Ref<PBMMatch> table) {
  bool wasTried = false, mayHaveArrived = false, wasRenewed = false;
  // The token may expire at any moment. It is then renewed automatically, and the request is repeated.
  const auto hasExpired = [&wasRenewed](const KvlWebRequestCommand& request) {
    return request.Response().RefusesToken() && !std::exchange(wasRenewed, true);
  };
  while (true) {
    if (AccountProvider::Find().Renewing()) co_yield While{[] { return AccountProvider::Find().Renewing(); }};
    const auto looking = GameServiceQuery("gamestate?gameID=" + game.gameID.ToString(), ActiveGameState::LongestText);
    co_yield Each(runAt(table, looking));
    if (hasExpired(*looking)) continue;
    const std::optional<bool> isLate = hasGoneOn(game, looking->Response());
    if (isLate == true) break;
    if (isLate == false && !std::exchange(wasTried, true)) {
      const auto posting = postingOf(game);
      co_yield Each(runAt(table, posting));
      const int code = posting->Response().Code;
      mayHaveArrived |= code < 400 || code >= 500;
      wasTried = !hasExpired(*posting);
      if (posting->Status().Succeeded()) break;
      continue;
    }
    wasTried = wasRenewed = false;
    const std::string outcome = mayHaveArrived && !isLate ? "match.turn.unknown" : "match.turn.failure";
    const auto question = std::make_shared<ConfirmOrDenyPrompt>(outcome, outcome + ".title");
    co_yield DisplayKavonPrompt(KavonModalScope::Application, question);
    if (question->Result) continue;
    // The next player may not have received the turn, so there is no use in waiting for them, and the user leaves the
    // match.
    if (table) Execute(KavonExitMatch(/*resign=*/false));
    co_return;
  }
  DeleteDraft(user, game.gameID);
  if (mayHaveArrived) {
    if (table) table->MarkTurnDelivered();
    co_return;
  }
  co_yield ShowMessage("match.turn.late", "match.turn.failure.title", KavonModalScope::Application);
  if (table) LeaveMatch(GoOnAfter({}, ChangeToOnlineMatch(game.gameID)));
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
  // Deletes the draft, because the game may be unable to continue from it, and would fail again at each attempt. If the
  // game does continue, the draft is saved again at the first question.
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
  if (looking.Ended()) looking = Start(lookForTurn());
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

// Saves the draft of the turn one frame later, because the rules often save several times in one frame.
Steps<Wait> PBMMatch::writeDraft() {
  co_yield NextFrame{};
  if (hasAnswered) keepDraft(asItStands());
}

void PBMMatch::keepDraft(const ActiveGameState& state) {
  const bool wasKept = std::exchange(isKept, KeepDraft(user, state));
  if (wasKept && !isKept) Finder::FindOrThrow<SaveFailureAlert>().Tell();
}

void PBMMatch::handIn(ActiveGameState state) {
  hasAnswered = false;
  isOnItsWay = true;
  keepDraft(state);
  handingIn = Execute(sendTurn(user, std::move(state), this));
}

bool PBMMatch::Notified(GameID about) {
  // Do nothing if the notification is about another game. Also do nothing if the user isn't waiting for other players,
  // because then they already see the question that the notification is about.
  if (about != game.gameID || looking.Ended()) return true;
  if (DialogIsOpen()) return false;
  LeaveMatch(GoOnAfter(untilEnded(handingIn), ChangeToOnlineMatch(game.gameID)));
  return true;
}

// Asks the service regularly whether it is the user's turn again. There is also a notification about that, but the user
// may have dismissed it on another device. Besides, no notification says which of the other players is being asked now.
Steps<Wait> PBMMatch::lookForTurn() {
  while (true) {
    co_yield RealSeconds{secondsBetweenLooks};
    co_yield untilEnded(handingIn);
    const auto listing = std::make_shared<GetReconnectableGames>();
    co_yield listing;
    // The user may finish reading or writing in a dialog first.
    if (DialogIsOpen() || !listing->Games) continue;
    const auto listed = std::ranges::find(*listing->Games, game.gameID, &SaveMetaData::gameID);
    if (listed == listing->Games->end()) {
      // The user may have resigned on another device.
      const auto hasSeat = std::make_shared<std::optional<bool>>();
      co_yield OwnMatches::FindSeat(game.gameID, hasSeat);
      if (*hasSeat == false && !DialogIsOpen()) Execute(KavonLeaveMatchDueToError("Player Cannot Be Activated"));
      continue;
    }
    const std::vector<AccountID>& asked = listed->selectionPlayers;
    const bool isOver = !listed->gameResults.value_or("").empty();
    if (isOver || std::ranges::count(asked, user))
      Notified(game.gameID);
    else if (!asked.empty())
      tellWhoIsAsked(asked.front());
  }
}

void PBMMatch::tellWhoIsAsked(AccountID player) {
  const auto news = std::make_shared<AttributeModified>();
  news->gameID = game.gameID;
  news->entityID = Rules().playmat->entityID;
  news->attribute =
      std::make_shared<Attribute<AccountID>>(KavonAttributes::CurrentSelectionPlayer, player, player, AccountID());
  KavonVarneMatch::dispatch(user, std::make_shared<SequenceMessage>(SequenceID(), news));
}

Steps<Wait> PBMMatch::Resign() {
  Rules().matchDisposed = true;
  DeleteDraft(user, game.gameID);
  co_yield OwnMatches::Find().GiveUp(game.gameID, Seat::Running);
}

Steps<Wait> PBMMatch::LeavePlaymatWithoutResigning() {
  Rules().matchDisposed = true;
  if (hasAnswered) handIn(asItStands());
  co_yield untilEnded(handingIn);
}

}  // namespace client::match
