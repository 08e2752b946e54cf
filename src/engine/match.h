#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/actions/action.h"
#include "engine/entities/event.h"
#include "engine/match_thread.h"
#include "engine/varne_random.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/value.h"
#include "foundation/util/ordered_map.h"
#include "runtime/wait.h"

namespace foundation {
struct NetworkMessageEvent;
struct SelectionMessage;
struct SerializedEntity;
struct SerializedGameState;
}  // namespace foundation

namespace engine {

class Entity;
class MainMessageRouter;
class MatchInitData;
class PlayerEntity;
struct PlayerInfoSaveData;
struct SaveData;

using MessagePtr = std::shared_ptr<NetworkMessageEvent>;
using SelectionMessagePtr = std::shared_ptr<SelectionMessage>;
using GameStatePtr = std::shared_ptr<SerializedGameState>;

// What a match asks of whoever runs it. Whatever is missing is left out.
struct MatchHost {
  // Delivers a message to an account, or to every player when there is none.
  std::function<void(const AccountID& account, const MessagePtr& message)> messageDispatcher;

  // The save record of a new game, and its changes; `writeToDisk` asks for the file now. The record goes on changing:
  // what another thread is to have must be made of it, as text, inside the call.
  std::function<void(const SaveData& record)> writeNewSaveData;
  std::function<void(const SaveData& record, bool writeToDisk)> writeSaveData;
  std::function<void(const SaveData& record, const AccountID& completed, const std::vector<AccountID>& waitingFor)>
      writeSimultaneousSaveData;
  std::function<void(const GameStatePtr& state, const AccountID& resigned)> writePlayerResignedState;

  std::function<void(const std::string& text, const AccountID& account)> notifier;
  std::function<void(const AccountID& account)> removeIdlePlayer;
};

// One running game: its state, the rules that run on its threads, and the doors through which messages go in and out.
//
// The host makes one, configures it and starts it. From then on everything comes in through Write() and leaves through
// the host's dispatcher. Between two messages the match stands still. All of it happens on one thread.
class Match {
 public:
  Match();
  virtual ~Match();
  Match(const Match&) = delete;
  Match& operator=(const Match&) = delete;

  MatchHost host;

  // Sets the match up for its players, options and seed.
  virtual void Configure(std::shared_ptr<MatchInitData> initData);

  // Set by Configure().
  std::shared_ptr<MatchInitData> matchInitData;
  GameID gameID;
  std::vector<AccountID> humanAccountIDs;
  std::vector<AccountID> aiAccountIDs;
  // Chance in the rules draws from `random`. The counters of questions and the seeds of shuffles come from
  // `selectionRandom`, so neither shifts what the rules draw. Both start from the same seed.
  VarneRandom random;
  SeededRandom selectionRandom;

  // The state of the game. The top of the tree of entities is set by the game; the table holds every entity that was
  // not destroyed, in the order in which they came.
  Entity* playmat = nullptr;
  OrderedMap<EntityID, Entity*> entities;
  EventReactor eventReactor;
  // The account whose turn or choice it is. The game keeps it.
  AccountID activeAccountID;

  // Ends all runs at their next step.
  bool matchDisposed = false;
  // The game is over by force: from now on nothing is saved.
  bool forceGameOver = false;

  // ---- The rules run

  // Starts an action on the thread of that name, and runs the thread until it waits. An action without a context gets
  // the top entity.
  void Run(std::string_view thread, ActionPtr action);
  MatchThread& GetThread(std::string_view name);
  // The player gives up: the game drops what it was doing and tells the results.
  void Resign();

  // ---- Questions

  // The number for the next question. It grows with each one, by a few, and is part of the game's state.
  int GetNextSelectionCounter();
  bool HasPendingResponse(int counter);
  Value GetSelectionResponse(int counter);
  Value GetLastResponse();

  // The last question that left, and those that are put to somebody now.
  SelectionMessagePtr lastSelectionMessage;
  OrderedMap<AccountID, SelectionMessagePtr> lastSelectionMessageV2;
  void SetPlayerSelectionMessage(const AccountID& account, SelectionMessagePtr selection);
  std::vector<AccountID> SelectionPlayers() const;

  // The timer of a question.
  bool useTimers = false;
  bool useTurnTimers = false;
  TimerID timerID;
  std::string timerType;

  // ---- Messages

  std::shared_ptr<MainMessageRouter> messageRouter;
  // Takes a message: an answer, a resignation, a timer. An answer that arrives while the game runs, out of the host's
  // dispatcher, counts as soon as the run has ended. What the rules throw comes out of this call.
  virtual void Write(Value message, const AccountID& account = {});

  // Sends a message to an account, or to every player when there is none. It is kept for the players who resume the
  // game, unless `shouldStoreDisplayAction` is off, and a question saves the game. What fails here is logged.
  void DispatchMessage(const AccountID& account, const MessagePtr& message, bool shouldStoreDisplayAction);
  void SendNotificationToPlayer(const AccountID& account, std::string text);

  // While a player reconnects, messages are held back.
  void SetReconnectingPlayer(bool reconnecting);
  bool IsReconnecting() const { return reconnectingPlayer; }
  const std::vector<MessagePtr>& ReconnectMessageQueue() const { return reconnectMessageQueue; }

  // ---- Saving

  // None when the match isn't saved. A resumed game gets its stored one before it starts.
  std::shared_ptr<SaveData> saveData;
  // Milliseconds since 1970 by the local clock, as all times here.
  std::int64_t startTime;

  void SaveInitialState(const AccountID& firstPlayer, const SerializedGameState& startingState,
                        std::vector<PlayerInfoSaveData> orderedPlayers);
  // A player's step is complete. Without a state the stored one stays.
  struct TurnSave {
    AccountID completedTurnPlayer;  // none when every player's view starts anew
    AccountID nextPlayer;
    const SerializedGameState* gameState = nullptr;
    int turn = 0;
    bool startOfTurn = false;
    bool clearDisplayActions = false;
    bool clearAllPlayersDisplayActionsOnReset = false;
  };
  void SavePlayerTurn(const TurnSave& turn);

  // ---- Kinds of matches

  std::string MatchType() const;
  bool IsAIOnly() const;
  virtual bool IsTutorial() const;
  virtual bool IsPassAndPlay() const;
  virtual bool IsPBM() const;
  virtual bool IsSolo() const;
  virtual bool IsFriend() const;
  virtual bool IsLive() const;
  virtual bool IsCampaign() const;

  // ---- What the game fills in

  virtual void AddPlayer(PlayerEntity& player) = 0;
  // The seat of an account, or none.
  virtual PlayerEntity* GetPlayerEntity(const AccountID& account) = 0;
  virtual PlayerEntity* GetPlayerByIndex(int index) = 0;
  // Rebuilds an entity of the class that it had, with all beneath it. The caller places it.
  virtual Entity& CreateEntity(const SerializedEntity& stored, Entity* parent) = 0;

  // Tells the results. Resign() runs it.
  virtual ActionPtr GetGameResults() = 0;
  virtual void HandleResignGame() = 0;
  virtual void HandleIdleResignFromGame(const AccountID& account) = 0;

  // Run before a question leaves, and before a computer player answers one.
  virtual ActionPtr PreProcessPlayerChoice(const SelectionMessagePtr& selection);
  virtual Steps<ActionPtr> PreProcessPlayerChoiceWithPlayer(SelectionMessagePtr selection, PlayerEntity* player);
  virtual ActionPtr GetPreAIDecisionAction(const SelectionMessagePtr& selection) = 0;
  // How many seconds a person has for an answer.
  virtual int GetTimerForSelection(PlayerEntity& player, const SelectionMessage& selection);
};

}  // namespace engine
