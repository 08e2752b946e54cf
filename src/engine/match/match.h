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

// Functions by which a match calls the program that runs it. Each of them may be left empty.
struct MatchHost {
  // Delivers a message to an account, or to every player if `account` is empty.
  std::function<void(const AccountID& account, const MessagePtr& message)> messageDispatcher;

  // writeNewSaveData is called with the save record of a new match. When the record has changed, writeSaveData is
  // called, or writeSimultaneousSaveData if several players are asked at the same time. `writeToDisk` asks the host to
  // write the file at once. The match goes on changing the record after the call. So a host that needs the record on
  // another thread must turn it into text before the function returns.
  std::function<void(const SaveData& record)> writeNewSaveData;
  std::function<void(const SaveData& record, bool writeToDisk)> writeSaveData;
  std::function<void(const SaveData& record, const AccountID& completed, const std::vector<AccountID>& waitingFor)>
      writeSimultaneousSaveData;
  std::function<void(const SerializedGameState& state, const AccountID& resigned)> writePlayerResignedState;

  std::function<void(const std::string& text, const AccountID& account)> notifier;
  std::function<void(const AccountID& account)> removeIdlePlayer;
  // Called when the rules have failed after an answer of the computer, and can't go on.
  std::function<void()> reportStuckMatch;
};

// One running game: its state, the rules that run on its threads, and the functions through which messages come in and
// go out.
//
// The host (the code that runs the match) creates it, sets `host`, then configures and starts it. From then on, all
// messages come in through Write() and go out through `host.messageDispatcher`. Between two incoming messages, the
// rules do nothing. All of this happens on the main thread.
class Match {
 public:
  Match();
  virtual ~Match();
  Match(const Match&) = delete;
  Match& operator=(const Match&) = delete;

  MatchHost host;

  // ---- Players and options

  // Sets the players, the options and the seed of the match.
  virtual void Configure(std::shared_ptr<MatchInitData> initData);

  std::shared_ptr<MatchInitData> matchInitData;
  GameID gameID;
  std::vector<AccountID> humanAccountIDs;
  std::vector<AccountID> aiAccountIDs;

  // Returns the option "matchType", or "Unknown" if it isn't set. These options are case-sensitive: "true" isn't
  // "True".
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

  // The root of the tree of entities. The game sets it.
  Entity* playmat = nullptr;
  // All entities that weren't destroyed, in the order in which they were created.
  OrderedMap<EntityID, Entity*> entities;
  // Keeps an entity until the match is destroyed. Called by Create().
  void Own(std::unique_ptr<Entity> entity);

  EventReactor eventReactor;

  // `random` is for the rules and the computer players. `selectionRandom` is for the counters of questions and for
  // shuffling piles, so that these don't influence the random numbers that the rules get. Both generators start with
  // the seed of the match, if it has one.
  VarneRandom random;
  VarneRandom selectionRandom;

  // The account of the player whose turn it is, even while another player has to choose something. The game keeps it up
  // to date.
  AccountID activeAccountID;
  // Set when the game has ended early, because players have resigned. From then on, questions don't save the match.
  bool forceGameOver = false;
  // Set by the host when it abandons the match. The threads of the match then stop before their next step.
  bool matchDisposed = false;

  // ---- Running the rules

  // Puts an action on the thread with this name, and runs the thread until it has to wait. If the action has no
  // context, the first entity without a parent becomes its source and target. Exceptions of the rules are passed on to
  // the caller.
  void Run(std::string_view threadName, ActionPtr action);
  MatchThread& GetThread(std::string_view name);

  // Makes the player whose turn it is resign. All running actions and open questions of the game are dropped, and the
  // results are announced.
  void Resign();

  // ---- Questions

  // Returns the counter of the next question. This is a number that identifies the question, and its answer must carry
  // the same number. The counter grows by a small random number each time, and is saved with the state of the game.
  int GetNextSelectionCounter();
  // These three are HasPendingResponse(), GetResponse() and GetLastResponse() of the main thread (MatchThread::Main).
  bool HasPendingResponse(int counter);
  Value GetSelectionResponse(int counter);
  Value GetLastResponse();

  // How many questions persons and computer players were asked since the match began or was resumed.
  int questionCount = 0;
  // `lastSelectionMessage` is the last question that was sent to a person or to everybody. `lastSelectionMessageV2`
  // also says who was asked: it maps the account of the person to the question. It is empty if the question went to
  // everybody.
  SelectionPtr lastSelectionMessage;
  OrderedMap<AccountID, SelectionPtr> lastSelectionMessageV2;
  void SetPlayerSelectionMessage(const AccountID& account, SelectionPtr selection);
  std::vector<AccountID> SelectionPlayers() const;
  // If the game asks several players at the same time, it can list them here. Each is removed after answering.
  OrderedMap<AccountID, SelectionPtr> activeSimultaneousAccounts;

  // Whether a person's time for an answer is limited, and whether the computer plays the rest of the turn when that
  // time is up.
  bool useTimers = false;
  bool useTurnTimers = false;
  // The timer that runs, if any, and the name of the message that set it.
  TimerID timerID;
  std::string timerType;

  // Stops a routine when the match is destroyed.
  void StopAtEnd(const RoutineHandle& routine);

  // ---- Messages

  // Handles the messages that come in. The game may set a router of its own before it starts.
  std::shared_ptr<MainMessageRouter> messageRouter;

  // Handles a message: an answer, a resignation or a timer. Messages are identified by the name of their class or, if
  // they are a map, by the entry "name". The host may call this to answer a question while `messageDispatcher` is still
  // sending it. The answer is then handled as soon as the rules wait for it. Exceptions of the rules are passed on to
  // the caller.
  virtual void Write(Value message, const AccountID& account = {});

  // Sends a message to an account, or to every player if `account` is empty. If `shouldStoreDisplayAction` is true, the
  // message is also stored, so that it can be shown again when the match is resumed. A question to a single account
  // also saves the match. Exceptions are logged.
  void DispatchMessage(const AccountID& account, const MessagePtr& message, bool shouldStoreDisplayAction);

  // Asks the host to notify a player. The host is called in the next frame.
  void SendNotificationToPlayer(const AccountID& account, std::string text);

  // While a player reconnects, DispatchMessage() adds all messages to a queue instead of sending them. The host has to
  // take them from there before it calls SetReconnectingPlayer() again, which empties the queue.
  void SetReconnectingPlayer(bool reconnecting);
  bool IsReconnecting() const { return reconnectingPlayer; }
  const std::vector<MessagePtr>& ReconnectMessageQueue() const { return reconnectMessageQueue; }

  // ---- Saving

  // The record that is saved, or null if the match isn't saved. A match that is resumed gets its stored record before
  // it starts.
  std::shared_ptr<SaveData> saveData;
  // Milliseconds since 1970 by the local clock.
  std::int64_t startTime;

  void SaveInitialState(const AccountID& firstPlayer, std::shared_ptr<const SerializedGameState> startingState,
                        std::vector<PlayerInfoSaveData> orderedPlayers);

  // A point from which the match can be resumed. If `gameState` is null, the state that was stored before is kept.
  struct TurnSave {
    // The player who has completed a step. If this is empty, the save is for all players: `gameState` becomes the last
    // state that they have seen, except for `SaveData::viewer`, who may not have caught up yet.
    AccountID completedTurnPlayer;
    AccountID nextPlayer;
    std::shared_ptr<const SerializedGameState> gameState;  // made by SerializeGameState
    int turn = 0;
    bool startOfTurn = false;  // asks the host to write the saved match to disk at once
    // Deletes the messages that were stored for `completedTurnPlayer`, who has seen everything up to `gameState`. Has
    // no effect for `SaveData::viewer`, who may not have caught up yet.
    bool clearDisplayActions = false;
    bool clearAllPlayersDisplayActionsOnReset = false;
  };
  void SavePlayerTurn(const TurnSave& turn);

  // Like SavePlayerTurn(), but for a step that several players take at the same time.
  void SaveSimultaneousPlayers(const AccountID& completedTurnPlayer, const std::vector<AccountID>& waitingForPlayers,
                               std::shared_ptr<const SerializedGameState> gameState, int turn);
  void SetPlayerResignedState(const SerializedGameState& gameState, const AccountID& resigningPlayer);

  // If the match runs on the user's own device, adds the identifier of the device to the data of an analytics event.
  void AddDeviceIDForAnalyticsIfOfflineMatch(Value::Map& data) const;

  // ---- Functions that the game implements

  virtual void AddPlayer(PlayerEntity& player) = 0;
  // Returns the player with this account, or nullptr if there is none.
  virtual PlayerEntity* GetPlayerEntity(const AccountID& account) = 0;
  virtual PlayerEntity& GetPlayerByIndex(int index) = 0;
  // Creates a stored entity again, as an object of its original class and with all of its descendants. The caller has
  // to add it to the parent's children.
  virtual Entity& CreateEntity(const SerializedEntity& stored, Entity* parent) = 0;

  // Announces the results.
  virtual ActionPtr GetGameResults() = 0;
  // Called when the active player resigns.
  virtual void HandleResignGame() = 0;
  // Called when a player has let too many timers in a row run out.
  virtual void HandleIdleResignFromGame(const AccountID& account) = 0;

  // The first two run before a question is sent to a person, the third one before the computer answers a question.
  virtual ActionPtr PreProcessPlayerChoice(const SelectionPtr& selection);
  virtual Steps<ActionPtr> PreProcessPlayerChoiceWithPlayer(SelectionPtr selection, PlayerEntity* player);
  virtual ActionPtr GetPreAIDecisionAction(const SelectionPtr& selection) = 0;
  // Returns how many seconds a person has for an answer.
  virtual int GetTimerForSelection(PlayerEntity& player, const SelectionMessage& selection);

 protected:
  // Returns whether a message is stored, to be shown again to players who resume the match. A message with the whole
  // state of the game never is.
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
