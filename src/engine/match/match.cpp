/*
 * Ties the rules, the host and the save record of one game together. Run() puts actions on named
 * threads. What they send goes through DispatchMessage(), which stores it for later replay, hands
 * it to the host and remembers questions, while answers come back through Write() and the router.
 * The save functions all go through updateSaveData(), which changes one shared record in place
 * before the host gets to see it. Configure() has to come first, because the option queries read
 * matchInitData without a check.
 */
#include "engine/match/match.h"

#include <algorithm>
#include <stdexcept>

#include "engine/actions/decorators.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match_init_data.h"
#include "engine/match/save_data.h"
#include "engine/messages/message_router.h"
#include "engine/tc_attributes.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/loop.h"

namespace engine {
namespace {

std::int64_t now() { return Clock::Main().LocalMilliseconds(); }

// An object is named by its class, a map by its text entry "name". Anything else, including a map
// whose "name" isn't a text, throws.
std::string nameOf(const Value& message) {
  if (auto object = message.AsObject<Object>()) return std::string(object->Class().name);
  const auto* members = message.As<Value::Map>();
  const Value* name = members ? members->Find("name") : nullptr;
  if (const std::string* text = name ? name->As<std::string>() : nullptr) return *text;
  throw std::invalid_argument("This message has no name: " + JSON::ToJSON(message));
}

}  // namespace

Match::Match() : eventReactor(*this), startTime(now()) {}

Match::~Match() {
  // Routines are stopped before anything is taken down, so that none of them continues in a
  // half-destroyed match.
  for (const RoutineHandle& routine : routines) routine.Stop();
  // Running actions may use entities, so the actions are destroyed first. The entities follow while the table
  // `entities` still exists, because their destructor looks into it.
  threads.clear();
  // The table holds plain pointers. Emptying it before the owners go means that a destructor
  // looking into it finds no entity that is already destroyed.
  entities.clear();
  ownedEntities.clear();
}

void Match::Configure(std::shared_ptr<MatchInitData> initData) {
  matchInitData = std::move(initData);
  gameID = matchInitData->gameID;
  humanAccountIDs = matchInitData->GetAccountIDs(true);
  aiAccountIDs = matchInitData->GetAccountIDs(false);
  useTimers = false;
  useTurnTimers = false;
  const int seed = matchInitData->randomSeed;
  // A seed of 0 means no seed. With any other seed both generators start out equal, but each
  // advances only by its own draws.
  random = seed ? VarneRandom(seed) : VarneRandom();
  selectionRandom = seed ? VarneRandom(seed) : VarneRandom();
}

std::string Match::MatchType() const { return matchInitData->ValueForOption("matchType", "Unknown"); }

bool Match::IsAIOnly() const { return matchInitData->GetAccountIDs(true).empty(); }

bool Match::option(std::string_view key, std::string_view value, std::string_view defaultValue) const {
  // A missing option compares as the default value. So without "matchType", IsSolo() is true while
  // IsFriend() and IsLive() are false, and MatchType() still says "Unknown".
  return matchInitData->ValueForOption(key, defaultValue) == value;
}

bool Match::IsTutorial() const { return option("isTutorial", "True"); }
bool Match::IsPassAndPlay() const { return option("isPassAndPlay", "True"); }
bool Match::IsPBM() const { return option("isPBM", "True"); }
bool Match::IsSolo() const { return option("matchType", "Solo", "Solo"); }
bool Match::IsFriend() const { return option("matchType", "Friend"); }
bool Match::IsLive() const { return option("matchType", "Live"); }
bool Match::IsCampaign() const { return option("isCampaign", "True"); }

void Match::Own(std::unique_ptr<Entity> entity) { ownedEntities.push_back(std::move(entity)); }

MatchThread& Match::GetThread(std::string_view name) {
  // The lookup inserts an empty slot for a new name, which is filled at once. The thread lives on
  // the heap, so the returned reference doesn't depend on where the table keeps its entries.
  std::unique_ptr<MatchThread>& thread = threads[name];
  if (!thread) thread = std::make_unique<MatchThread>(std::string(name), *this);
  return *thread;
}

void Match::Run(std::string_view threadName, ActionPtr action) {
  // Only done if the game hasn't set a router, and then the one for resignations is added as well.
  // Write() uses the router unchecked, so one must exist before the first message comes in.
  if (!messageRouter) {
    messageRouter = std::make_shared<MainMessageRouter>(*this);
    messageRouter->InstallSubrouter(ResignMatchRouter::MessageName, std::make_shared<ResignMatchRouter>(*this));
  }
  if (!action->context) {
    // The table is in order of creation, so this finds the oldest entity without a parent. In a
    // match without entities, the source is null and the target is empty.
    const auto top = std::ranges::find_if(entities, [](const auto& entry) { return !entry.second->Parent(); });
    Entity* entity = top == entities.end() ? nullptr : top->second;
    action->context = Context(entity, entity);
  }
  MatchThread& thread = GetThread(threadName);
  thread.PushAction(std::move(action));
  thread.Run();
}

void Match::Resign() {
  MatchThread& thread = GetThread(MatchThread::Main);
  // A running thread can't be cleared from within one of its own actions. The resignation is put
  // off until the run is over and then starts again from the top.
  if (thread.Running()) return thread.AfterRun([this] { Resign(); });
  // The old actions have to go before the results are pushed, or they would still be on the thread
  // together with them.
  thread.Clear();
  HandleResignGame();
  Run(MatchThread::Main, GetGameResults());
}

int Match::GetNextSelectionCounter() {
  const int counter = playmat->GetAttributeValue(TCAttributes::SelectionCounter, 1);
  const int step = selectionRandom.Next(2, 15);
  // A negative counter starts again at 1. The number returned is the stored one, and the step only
  // prepares the next question: with 7 stored and a step of 4, this question gets 7 and 11 is
  // stored.
  const int next = counter < 0 ? 1 : counter;
  playmat->SetAttribute(TCAttributes::SelectionCounter, next + step);
  return next;
}

bool Match::HasPendingResponse(int counter) { return GetThread(MatchThread::Main).HasPendingResponse(counter); }
Value Match::GetSelectionResponse(int counter) { return GetThread(MatchThread::Main).GetResponse(counter); }
Value Match::GetLastResponse() { return GetThread(MatchThread::Main).GetLastResponse(); }

void Match::SetPlayerSelectionMessage(const AccountID& account, SelectionPtr selection) {
  lastSelectionMessage = selection;
  // Clearing first means that at most the player asked last is listed, and nobody after a question
  // to everybody.
  lastSelectionMessageV2.clear();
  if (account) lastSelectionMessageV2[account] = std::move(selection);
}

std::vector<AccountID> Match::SelectionPlayers() const {
  std::vector<AccountID> accounts;
  for (const auto& [account, selection] : lastSelectionMessageV2) accounts.push_back(account);
  return accounts;
}

void Match::StopAtEnd(const RoutineHandle& routine) {
  // Routines that have ended are dropped on each call, so the list doesn't grow throughout a long
  // match.
  std::erase_if(routines, [](const RoutineHandle& other) { return other.Ended(); });
  routines.push_back(routine);
}

void Match::Write(Value message, const AccountID& account) {
  // A message without a name throws here, before the router sees it.
  const std::string name = nameOf(message);
  messageRouter->Handle(message, name, account);
}

void Match::DispatchMessage(const AccountID& account, const MessagePtr& message, bool shouldStoreDisplayAction) {
  // Queued messages are neither stored nor noted as questions, and the queue doesn't keep the
  // account.
  if (reconnectingPlayer) {
    reconnectMessageQueue.push_back(message);
    return;
  }
  CatchAndLog([&] {
    // The message is stored before it is sent, so the save that noteQuestion() may trigger already
    // contains it. One guard covers all three steps: if the host throws while sending, the
    // question isn't noted.
    if (saveData && shouldStoreDisplayAction && validForDisplayAction(message)) storeDisplayAction(account, message);
    if (host.messageDispatcher) host.messageDispatcher(account, message);
    noteQuestion(account, message);
  });
}

void Match::storeDisplayAction(const AccountID& account, const MessagePtr& message) {
  std::vector<PlayerSaveData*> players;
  if (!account) {
    for (const AccountID& human : humanAccountIDs) players.push_back(saveData->playerStates.Find(human));
  } else if (PlayerEntity* player = GetPlayerEntity(account); player && !player->IsAI()) {
    // Computer players and unknown accounts get nothing stored. Find() gives null for an account
    // without a saved state, and those are removed below.
    players.push_back(saveData->playerStates.Find(account));
  }
  std::erase(players, nullptr);
  if (players.empty()) return;
  // Built once, and only if somebody needs it. Each player's list then gets a copy.
  const Stored<NetworkMessageEvent> stored(*message);
  for (PlayerSaveData* player : players) player->displayActions.push_back(stored);
}

void Match::noteQuestion(const AccountID& account, const MessagePtr& message) {
  const auto sequence = std::dynamic_pointer_cast<SequenceMessage>(message);
  const auto question = sequence ? std::dynamic_pointer_cast<SelectionMessage>(sequence->msg) : nullptr;
  if (!question) return;
  SetPlayerSelectionMessage(account, question);
  // A question to everybody is remembered above, but doesn't save the match.
  if (!account || !saveData || forceGameOver) return;
  saveData->selectionPlayers = SelectionPlayers();
  if (host.writeSaveData) host.writeSaveData(*saveData, true);
}

bool Match::validForDisplayAction(const MessagePtr& message) const {
  const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
  // A message that isn't a sequence message counts as valid.
  return !sequence || !std::dynamic_pointer_cast<SerializedGameState>(sequence->msg);
}

void Match::SendNotificationToPlayer(const AccountID& account, std::string text) {
  if (!host.notifier) return;
  // The task holds copies and not the match itself, so it can still run after the match is
  // destroyed.
  Loop::Main().Post(
      [notify = host.notifier, account, text = std::move(text)] { CatchAndLog([&] { notify(text, account); }); });
}

void Match::SetReconnectingPlayer(bool reconnecting) {
  reconnectingPlayer = reconnecting;
  reconnectMessageQueue.clear();
}

void Match::SaveInitialState(const AccountID& firstPlayer, std::shared_ptr<const SerializedGameState> startingState,
                             std::vector<PlayerInfoSaveData> orderedPlayers) {
  saveData = std::make_shared<SaveData>();
  saveData->gameID = gameID;
  // No player states exist yet, so this only fills the general part of the record. It must come
  // before the loop, which copies currentState into each person's lastState.
  updateSaveData({.nextPlayer = firstPlayer, .gameState = std::move(startingState)});
  for (const PlayerInfoSaveData& player : orderedPlayers) {
    if (player.isHuman) saveData->playerStates[player.accountID] = {.lastState = saveData->currentState, .told = {{}}};
  }
  saveData->orderedPlayers = std::move(orderedPlayers);
  saveData->scenarioKey = matchInitData->ValueForOption("scenario", "");
  saveData->matchType = MatchType();
  if (host.writeNewSaveData) host.writeNewSaveData(*saveData);
}

void Match::updateSaveData(const TurnSave& turn) {
  // Without a new state the earlier one stays, while the player, turn number and time below are
  // still updated.
  if (turn.gameState) saveData->currentState = Stored<SerializedGameState>::Frozen(turn.gameState);
  saveData->activePlayer = turn.nextPlayer;
  saveData->selectionPlayers = SelectionPlayers();
  saveData->turnNumber = turn.turn;
  saveData->createdAt = startTime;
  saveData->lastPlayed = now();

  const auto startAnew = [&](PlayerSaveData& player, bool clearDisplayActions) {
    if (turn.gameState) player.lastState = saveData->currentState;
    if (clearDisplayActions) player.displayActions.clear();
  };
  // With a completed player, only that player's state can start anew, and only if clearing is
  // asked for. Otherwise a new state goes to everyone except the viewer, whose older state and
  // messages are kept for catching up.
  if (turn.completedTurnPlayer) {
    PlayerSaveData* player = saveData->playerStates.Find(turn.completedTurnPlayer);
    const bool hasSeen = turn.completedTurnPlayer != saveData->viewer;
    if (player && turn.clearDisplayActions && hasSeen) startAnew(*player, true);
  } else if (turn.gameState) {
    for (auto& [account, player] : saveData->playerStates) {
      if (account != saveData->viewer) startAnew(player, turn.clearAllPlayersDisplayActionsOnReset);
    }
  }
  for (auto& [account, player] : saveData->playerStates) {
    // Counts the stored messages that came before the current state. If 5 are kept when a new
    // state arrives, this becomes 5, and it stays 5 when 3 more follow without a new state. An
    // emptied list sets it back to 0. This must run after the lists were cleared above.
    if (turn.gameState || player.displayActions.empty()) {
      player.actionsBeforeCurrentState = static_cast<int>(player.displayActions.size());
    }
  }
}

void Match::SavePlayerTurn(const TurnSave& turn) {
  // Nothing is saved while a player reconnects, since messages are only queued then.
  if (reconnectingPlayer || !saveData) return;
  updateSaveData(turn);
  if (host.writeSaveData) host.writeSaveData(*saveData, turn.startOfTurn);
}

void Match::SaveSimultaneousPlayers(const AccountID& completedTurnPlayer,
                                    const std::vector<AccountID>& waitingForPlayers,
                                    std::shared_ptr<const SerializedGameState> gameState, int turn) {
  if (!saveData) return;
  // The first player still waited for counts as the active one. If nobody is left, the active
  // player is empty.
  updateSaveData({.completedTurnPlayer = completedTurnPlayer,
                  .nextPlayer = waitingForPlayers.empty() ? AccountID() : waitingForPlayers.front(),
                  .gameState = std::move(gameState),
                  .turn = turn,
                  .clearDisplayActions = true});
  if (host.writeSimultaneousSaveData) {
    host.writeSimultaneousSaveData(*saveData, completedTurnPlayer, waitingForPlayers);
  }
}

void Match::SetPlayerResignedState(const SerializedGameState& gameState, const AccountID& resigningPlayer) {
  if (host.writePlayerResignedState) host.writePlayerResignedState(gameState, resigningPlayer);
}

void Match::AddDeviceIDForAnalyticsIfOfflineMatch(Value::Map& data) const {
  const std::string& device = matchInitData->deviceUniqueIdentifier;
  if (!device.empty()) data["device_id"] = device;
}

ActionPtr Match::PreProcessPlayerChoice(const SelectionPtr&) { return Make<NoopAction>(*this); }

// Yields no actions. The co_return is what makes this a coroutine, so that callers get an empty
// sequence.
Steps<ActionPtr> Match::PreProcessPlayerChoiceWithPlayer(SelectionPtr, PlayerEntity*) { co_return; }

int Match::GetTimerForSelection(PlayerEntity&, const SelectionMessage&) { return 60; }

}  // namespace engine
