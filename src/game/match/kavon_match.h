#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/entities/game_log.h"
#include "engine/match/match.h"
#include "engine/undo/undo_node.h"
#include "game/entities/kavon_player_entity.h"
#include "game/enums.h"

namespace foundation {
struct AccountIDUsernameMetadata;
}

namespace engine {
class PlayerSelectionFiltering;
class SerializeGameState;
}  // namespace engine

namespace game {

class KavonMatchInitData;
class KavonPlaymat;
struct AidInfo;
struct CombatInfo;
struct GameResults;
struct MoveInfo;
struct QuestInfo;
struct ServiceInfo;

// A match of this game. Its host configures and starts it; see Match.
//
// The rules reach everything through it: the players, the playmat with all that lies on it, and the records of what is
// in progress.
class KavonMatch : public Match, public IHasUndoableActions, public IHasGameLogs {
 public:
  KavonMatch();
  ~KavonMatch() override;

  // Throws std::invalid_argument if `initData` isn't a KavonMatchInitData.
  void Configure(std::shared_ptr<MatchInitData> initData) override;
  // Sets up a new game, or rebuilds the one whose state is in the settings, and plays until the first question. Throws
  // std::invalid_argument if that state is damaged, before anything is sent or saved.
  void Start();
  // Like Start(), but returns the action that plays the match instead of running it.
  ActionPtr SetupMatch();
  // The first step of setting up a new game: creates the playmat, the players, the board and the piles.
  void LayOut();

  // The same objects as Match::matchInitData and Match::playmat, but with their derived types.
  std::shared_ptr<KavonMatchInitData> matchInitData;
  KavonPlaymat* playmat = nullptr;

  // ---- The players

  std::vector<KavonPlayerEntity*> players;  // in the order of their seats

  // The order in which factions set up. Automated opponents also use it to decide between factions that are equal in
  // everything else. Each automated opponent comes before the faction that it stands for.
  static constexpr std::array FactionSetupOrder = {
      Factions::MechanicalOstrel,  Factions::OstrelBryx,     Factions::ElectricSkerra, Factions::SkerraDynasties,
      Factions::AutomatedAlliance, Factions::FenlowAlliance, Factions::Wendbot,        Factions::Wendrik,
      Factions::SecondWendrik,     Factions::VessaCult,      Factions::EbblingCompany, Factions::DunmereDuchy,
      Factions::ThraneConspiracy,  Factions::Invalid};

  // These return nullptr if there is no such player.
  KavonPlayerEntity* GetPlayerEntity(const AccountID& account) override;
  KavonPlayerEntity* GetPlayerForFaction(Factions faction) const;
  template <class T>
  T* GetPlayerOfType() const {
    for (KavonPlayerEntity* player : players) {
      if (T* found = dynamic_cast<T*>(player)) return found;
    }
    return nullptr;
  }
  KavonPlayerEntity* GetHumanPlayer() const;
  // Returns the player whose turn it is, even while another player has to choose something.
  KavonPlayerEntity* CurrentPlayer();
  // Returns the player whose turn is next; nullptr if no player may take a turn.
  KavonPlayerEntity* NextPlayer();

  // Returns an action that sends the whole state of the game to everybody. To save the state instead, use the action's
  // GetState().
  std::shared_ptr<SerializeGameState> WholeState();

  // Returns the names and metadata of the players, as shown in lists of games.
  std::vector<AccountIDUsernameMetadata> PlayerNameData();

  void AddPlayer(PlayerEntity& player) override;
  PlayerEntity& GetPlayerByIndex(int index) override;

  // ---- What is in progress
  //
  // The playmat stores these records, so a resumed match continues with them. A getter returns the stored record
  // itself. After changing the record, pass it to the setter, and yield the action that the setter returns. This action
  // announces the change to the players.

  std::shared_ptr<CombatInfo> GetCombatDetails() const;
  // The returned action also saves the game.
  ActionPtr SetCombatDetails(std::shared_ptr<CombatInfo> info, bool clearDisplayActions);
  std::shared_ptr<MoveInfo> GetMoveInfo() const;
  ActionPtr SetMoveInfo(std::shared_ptr<MoveInfo> info);
  std::shared_ptr<AidInfo> GetAidDetails() const;
  ActionPtr SetAidInfo(std::shared_ptr<AidInfo> info);
  std::shared_ptr<QuestInfo> GetQuestInfo() const;
  ActionPtr SetQuestInfo(std::shared_ptr<QuestInfo> info);
  // Returns an empty record if there is none.
  std::shared_ptr<ServiceInfo> GetServiceInfo() const;
  ActionPtr SetServiceInfo(std::shared_ptr<ServiceInfo> info);

  // Returns the playmat's PlayerTurnLocation at which the set-up of a faction is complete.
  static int NextSetupPlayerTurnNumForFaction(Factions faction);

  // Adds actions that run before the first turn of a resumed match. Saved games don't contain which abilities were
  // waiting for an event, so these actions make the abilities wait again.
  void AddRestoreActions(std::vector<ActionPtr> actions);
  std::vector<ActionPtr> PopRestoreActions();

  // ---- What kind of game it is

  bool IsTutorial() const override;
  bool IsPassAndPlay() const override;
  bool IsSolo() const override;
  bool IsCampaign() const override;
  std::string GetGameType() const;
  // Whether a game of this kind is saved.
  bool ShouldStoreGame() const;

  // What a lesson or scenario adds to the match. `scenarioAction` contains its rules. It runs before all other actions
  // of the match, and is nullptr if there are no such rules. `playerSelectionFilter` steers what players choose.
  ActionPtr scenarioAction;
  std::unique_ptr<PlayerSelectionFiltering> playerSelectionFilter;

  // ---- The end

  AccountID Winner() const;
  bool WinnerExists() const { return static_cast<bool>(Winner()); }
  // Returns the condition under which the player wins.
  std::shared_ptr<const IWinCondition> GetWinConditions(const KavonPlayerEntity& player) const;
  bool showScores = true;

  ActionPtr GetGameResults() override;
  std::shared_ptr<GameResults> BuildGameResults();
  // Passes the results to `cleanupGame`, and returns the action that sends them to everybody.
  ActionPtr CleanupAndSendGameResults(std::shared_ptr<GameResults> results);
  // Called when the match ends. `accounts` are the accounts of the persons in the match, without those whose seats the
  // computer has taken over. If HandleResignGameAsync() ends the match, `accounts` and `results` are empty.
  std::function<void(const std::vector<AccountID>& accounts, const GameResults& results)> cleanupGame;

  // Returns the ID by which analytics know the match. This is `gameID`, unless all matches of the scenario have the
  // same `gameID`.
  GameID AnalyticsGameID() const;

  // ---- Giving up

  // When a player gives up, the computer takes over the seat. The game ends if no person is left in it, or if everybody
  // plays on one device.
  enum class ResignationType { Timeout, Resign };
  void HandleResignGame() override;
  void HandleResignGame(const AccountID& account, ResignationType type);
  // Like HandleResignGame(), but for a host that learns of the resignation by other means than a message to the match.
  // Works once for each account. Also gives the seat to the computer in the saved game. If the player was being asked
  // something, the returned routine ends when the computer has answered.
  RoutineHandle HandleResignGameAsync(const AccountID& account, ResignationType type);
  void HandleIdleResignFromGame(const AccountID& account) override;
  bool HasResigned(const AccountID& account);

  // ---- Undo and the game log

  // Begins a step that the player can undo. Yield `add`, then record on the node what undoing the step needs:
  //
  //   const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  //   co_yield add;
  //   co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, card.entityID);
  struct UndoEntry {
    UndoNode& node;
    ActionPtr add;
  };
  UndoEntry CreateNewUndoEntry(KavonPlayerEntity& player, const AbilityDefinition* ability = nullptr);

  Match& self() override { return *this; }
  Entity* GetUndoEntity() override;
  Entity* GetRedoEntity() override;
  bool GameSpecificUndoIsAvailable(PlayerEntity* selectingPlayer) override;
  Steps<ActionPtr> GameSpecificUndoBehavior(PlayerEntity* undoPlayer, UndoNode* node) override;
  Steps<ActionPtr> AfterUndo(PlayerEntity* undoPlayer, UndoNode* node) override;
  Steps<ActionPtr> GetUndoActionsForActionID(ActionUndoID id, UndoNode* node) override;
  Entity*& LogHolder() override;
  std::string GetLogHolderName() const override;

  // ---- Questions

  void Write(Value message, const AccountID& account = {}) override;
  int GetTimerForSelection(PlayerEntity& player, const SelectionMessage& selection) override;
  Steps<ActionPtr> PreProcessPlayerChoiceWithPlayer(SelectionPtr selection, PlayerEntity* player) override;
  ActionPtr GetPreAIDecisionAction(const SelectionPtr& selection) override;

  // Makes a player the next one to choose something. In pass-and-play, a person also gets the device.
  ActionPtr PassToPlayerAction(KavonPlayerEntity& player);

  // ---- Rebuilding

  Entity& CreateEntity(const SerializedEntity& stored, Entity* parent) override;

 private:
  RoutineHandle handSeatOver(const AccountID& account, ResignationType type);
  void handSeatOverInSave(const AccountID& account, ResignationType type);
  void resumeGame();

  OrderedSet<AccountID> resignedPlayers;  // the accounts that HandleResignGameAsync() was called for
  std::vector<ActionPtr> restoreActions;
};

}  // namespace game
