#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/actions/action.h"
#include "engine/entities/event.h"
#include "engine/match/match_thread.h"
#include "engine/match/varne_random.h"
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
using SelectionPtr = std::shared_ptr<SelectionMessage>;

// What a match asks of whoever runs it. Whatever is missing is left out.
struct MatchHost {
  // Delivers a message to an account, or to every player when there is none.
  std::function<void(const AccountID& account, const MessagePtr& message)> messageDispatcher;

  // The save record of a new match, and its changes; `writeToDisk` asks for the file now. The record goes on changing:
  // what another thread is to have must be made of it, as text, inside the call.
  std::function<void(const SaveData& record)> writeNewSaveData;
  std::function<void(const SaveData& record, bool writeToDisk)> writeSaveData;
  std::function<void(const SaveData& record, const AccountID& completed, const std::vector<AccountID>& waitingFor)>
      writeSimultaneousSaveData;
  std::function<void(const SerializedGameState& state, const AccountID& resigned)> writePlayerResignedState;

  std::function<void(const std::string& text, const AccountID& account)> notifier;
  std::function<void(const AccountID& account)> removeIdlePlayer;
  // The rules have failed while the computer played, and can't go on.
  std::function<void()> reportStuckMatch;
};

// One running game: its state, the rules that run on its threads, and the doors through which messages go in and out.
//
// The host makes one, sets `host`, configures and starts it. From then on everything comes in through Write() and
// leaves through the host's dispatcher; between two messages the match stands still. All of it happens on the main
// thread.
class Match {
 public:
  Match();
  virtual ~Match();
  Match(const Match&) = delete;
  Match& operator=(const Match&) = delete;

  MatchHost host;

  // ---- What is played

  // Takes over players, options and seed.
  virtual void Configure(std::shared_ptr<MatchInitData> initData);

  std::shared_ptr<MatchInitData> matchInitData;
  GameID gameID;
  std::vector<AccountID> humanAccountIDs;
  std::vector<AccountID> aiAccountIDs;

  // The option "matchType", or "Unknown". All options are compared letter by letter: "true" is not "True".
  std::string MatchType() const;
  bool IsAIOnly() const;
  virtual bool IsTutorial() const;
  virtual bool IsPassAndPlay() const;
  virtual bool IsPBM() const;
  virtual bool IsSolo() const;
  virtual bool IsFriend() const;
  virtual bool IsLive() const;
  virtual bool IsCampaign() const;

  // ---- The state of the game

  // The top of the tree of entities; the game sets it.
  Entity* playmat = nullptr;
  // Every entity that was not destroyed, in the order in which they came.
  OrderedMap<EntityID, Entity*> entities;
  // Keeps an entity until the match ends; Create() calls this.
  void Own(std::unique_ptr<Entity> entity);

  EventReactor eventReactor;

  // What the rules leave to chance draws from `random`. Counters of questions and seeds of shuffles come from
  // `selectionRandom`, so neither shifts what the rules draw. Both start from the same seed.
  VarneRandom random;
  VarneRandom selectionRandom;

  // The account whose turn or choice it is; the game keeps it.
  AccountID activeAccountID;
  // The game is over by force: from now on nothing is saved.
  bool forceGameOver = false;
  // Set when the host gives the match up: every run ends at its next step.
  bool matchDisposed = false;

  // ---- The rules run

  // Starts an action on the thread of that name, and runs the thread until it waits. An action without a context gets
  // one on the top entity. What the rules throw comes out of this call.
  void Run(std::string_view threadName, ActionPtr action);
  MatchThread& GetThread(std::string_view name);

  // The player whose turn it is gives up: whatever ran is dropped, and the results are told.
  void Resign();

  // ---- Questions

  // The number of the next question, by which it finds its answer. It grows by a few each time and is part of the
  // state.
  int GetNextSelectionCounter();
  // These three speak of the thread of the game.
  bool HasPendingResponse(int counter);
  Value GetSelectionResponse(int counter);
  Value GetLastResponse();

  // How many questions have been put since the match began or was resumed, to persons and to the computer.
  int questionCount = 0;
  // The last question that left, and who is being asked what.
  SelectionPtr lastSelectionMessage;
  OrderedMap<AccountID, SelectionPtr> lastSelectionMessageV2;
  void SetPlayerSelectionMessage(const AccountID& account, SelectionPtr selection);
  std::vector<AccountID> SelectionPlayers() const;
  // Those who are asked at the same time as others, until they have answered.
  OrderedMap<AccountID, SelectionPtr> activeSimultaneousAccounts;

  // Whether a person's time for an answer is limited, and whether the computer then takes the whole turn.
  bool useTimers = false;
  bool useTurnTimers = false;
  // The timer that runs, if any, and the name of the message that set it.
  TimerID timerID;
  std::string timerType;

  // Ends a routine together with the match.
  void StopAtEnd(const RoutineHandle& routine);

  // ---- Messages

  // The game may install one of its own before it starts.
  std::shared_ptr<MainMessageRouter> messageRouter;

  // Takes a message: an answer, a resignation, a timer. Its name is that of its class, or what a map holds under
  // "name". An answer from within the host's dispatcher counts as soon as the rules wait for it. What the rules throw
  // comes out of this call.
  virtual void Write(Value message, const AccountID& account = {});

  // Sends a message to an account, or to every player when there is none. Unless `shouldStoreDisplayAction` is off, it
  // is kept for those who resume the game. A question saves the game. What goes wrong here is logged.
  void DispatchMessage(const AccountID& account, const MessagePtr& message, bool shouldStoreDisplayAction);

  // Has the host notify a player, a moment later.
  void SendNotificationToPlayer(const AccountID& account, std::string text);

  // While a player reconnects, messages wait in the queue. Nobody but the host takes them out.
  void SetReconnectingPlayer(bool reconnecting);
  bool IsReconnecting() const { return reconnectingPlayer; }
  const std::vector<MessagePtr>& ReconnectMessageQueue() const { return reconnectMessageQueue; }

  // ---- Saving

  // None for a match that isn't saved. One that is resumed gets its stored record before it starts.
  std::shared_ptr<SaveData> saveData;
  // Milliseconds since 1970 by the local clock.
  std::int64_t startTime;

  void SaveInitialState(const AccountID& firstPlayer, std::shared_ptr<const SerializedGameState> startingState,
                        std::vector<PlayerInfoSaveData> orderedPlayers);

  // Where a turn can be resumed. Without a state, the stored one stays.
  struct TurnSave {
    AccountID completedTurnPlayer;  // whose step is complete; none when every player's view starts anew
    AccountID nextPlayer;
    std::shared_ptr<const SerializedGameState> gameState;  // as SerializeGameState makes it
    int turn = 0;
    bool startOfTurn = false;  // the file is written now
    // The player has the state in full: what was shown before needn't be shown again.
    bool clearDisplayActions = false;
    bool clearAllPlayersDisplayActionsOnReset = false;
  };
  void SavePlayerTurn(const TurnSave& turn);

  // The same for a step that several players take at once.
  void SaveSimultaneousPlayers(const AccountID& completedTurnPlayer, const std::vector<AccountID>& waitingForPlayers,
                               std::shared_ptr<const SerializedGameState> gameState, int turn);
  void SetPlayerResignedState(const SerializedGameState& gameState, const AccountID& resigningPlayer);

  // Adds what the analytics of a match on this device tell of the device.
  void AddDeviceIDForAnalyticsIfOfflineMatch(Value::Map& data) const;

  // ---- What the game fills in

  virtual void AddPlayer(PlayerEntity& player) = 0;
  // The seat of an account, or none.
  virtual PlayerEntity* GetPlayerEntity(const AccountID& account) = 0;
  virtual PlayerEntity& GetPlayerByIndex(int index) = 0;
  // Rebuilds a stored entity as the class that it was, with all beneath it. The caller adds it to the parent's
  // children.
  virtual Entity& CreateEntity(const SerializedEntity& stored, Entity* parent) = 0;

  // Tells the results.
  virtual ActionPtr GetGameResults() = 0;
  // The active player gives up.
  virtual void HandleResignGame() = 0;
  // A player has let two timers in a row run out.
  virtual void HandleIdleResignFromGame(const AccountID& account) = 0;

  // These run before a question leaves for a person, and before the computer answers one.
  virtual ActionPtr PreProcessPlayerChoice(const SelectionPtr& selection);
  virtual Steps<ActionPtr> PreProcessPlayerChoiceWithPlayer(SelectionPtr selection, PlayerEntity* player);
  virtual ActionPtr GetPreAIDecisionAction(const SelectionPtr& selection) = 0;
  // How many seconds a person has for an answer.
  virtual int GetTimerForSelection(PlayerEntity& player, const SelectionMessage& selection);

 protected:
  // Whether players who resume the game are shown this message again. A whole state never is.
  virtual bool validForDisplayAction(const MessagePtr& message) const;

 private:
  void storeDisplayAction(const AccountID& account, const MessagePtr& message);
  void noteQuestion(const AccountID& account, const MessagePtr& message);
  bool option(std::string_view key, std::string_view value, std::string_view defaultValue = "") const;
  void updateSaveData(const TurnSave& turn);

  std::vector<std::unique_ptr<Entity>> ownedEntities;
  OrderedMap<std::string, std::unique_ptr<MatchThread>> threads;
  std::vector<RoutineHandle> routines;
  bool reconnectingPlayer = false;
  std::vector<MessagePtr> reconnectMessageQueue;
};

}  // namespace engine
