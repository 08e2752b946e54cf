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

  // The settings must be a KavonMatchInitData. They get the options that their scenario brings along.
  void Configure(std::shared_ptr<MatchInitData> initData) override;
  // Sets up a new game, or rebuilds the one whose state the settings hold, and plays until the first question. A
  // damaged state is refused with std::invalid_argument, before anything is sent or saved.
  void Start();
  // The same without playing: the answer is the action that does.
  ActionPtr SetupMatch();
  // The first step of setting up a new game: the table, the seats, the board and the piles.
  void LayOut();

  // The settings and the playmat, as the classes that they are in this game.
  std::shared_ptr<KavonMatchInitData> matchInitData;
  KavonPlaymat* playmat = nullptr;

  // ---- The players

  std::vector<KavonPlayerEntity*> players;  // in the order of their seats

  // The order in which factions set up, and win ties of automated opponents: each of those before the faction that it
  // stands for.
  static constexpr std::array FactionSetupOrder = {
      Factions::MechanicalOstrel,  Factions::OstrelBryx,     Factions::ElectricSkerra, Factions::SkerraDynasties,
      Factions::AutomatedAlliance, Factions::FenlowAlliance, Factions::Wendbot,        Factions::Wendrik,
      Factions::SecondWendrik,     Factions::VessaCult,      Factions::EbblingCompany, Factions::DunmereDuchy,
      Factions::ThraneConspiracy,  Factions::Invalid};

  // These find none where nobody is meant.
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
  // Whose turn or choice it is.
  KavonPlayerEntity* CurrentPlayer();
  // Who plays after the current player. None when nobody may take a turn.
  KavonPlayerEntity* NextPlayer();

  // The state of the game as it is, for everybody: to be sent by running the action, or to be saved.
  std::shared_ptr<SerializeGameState> WholeState();

  // How the players are listed where people look for a game.
  std::vector<AccountIDUsernameMetadata> PlayerNameData();

  void AddPlayer(PlayerEntity& player) override;
  PlayerEntity& GetPlayerByIndex(int index) override;

  // ---- What is in progress
  //
  // The playmat keeps these records, so a resumed match goes on with them. A getter answers the record itself, which
  // may be changed in place; it counts once it is set again. Each setter answers an action.

  std::shared_ptr<CombatInfo> GetCombatDetails() const;
  // Saves the game as well.
  ActionPtr SetCombatDetails(std::shared_ptr<CombatInfo> info, bool clearDisplayActions);
  std::shared_ptr<MoveInfo> GetMoveInfo() const;
  ActionPtr SetMoveInfo(std::shared_ptr<MoveInfo> info);
  std::shared_ptr<AidInfo> GetAidDetails() const;
  ActionPtr SetAidInfo(std::shared_ptr<AidInfo> info);
  std::shared_ptr<QuestInfo> GetQuestInfo() const;
  ActionPtr SetQuestInfo(std::shared_ptr<QuestInfo> info);
  // An empty record when there is none.
  std::shared_ptr<ServiceInfo> GetServiceInfo() const;
  ActionPtr SetServiceInfo(std::shared_ptr<ServiceInfo> info);

  // The playmat's turn location at which the set-up of a faction is complete.
  static int NextSetupPlayerTurnNumForFaction(Factions faction);

  // What abilities need to go on waiting for their event in a resumed match. The first turn runs it.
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

  // What a lesson or scenario adds: its rules, which run first, on the playmat, and how it steers what players choose.
  ActionPtr scenarioAction;
  std::unique_ptr<PlayerSelectionFiltering> playerSelectionFilter;

  // ---- The end

  AccountID Winner() const;
  bool WinnerExists() const { return static_cast<bool>(Winner()); }
  // When a player has won.
  std::shared_ptr<const IWinCondition> GetWinConditions(const KavonPlayerEntity& player) const;
  bool showScores = true;

  ActionPtr GetGameResults() override;
  std::shared_ptr<GameResults> BuildGameResults();
  // Hands the results to the host, and answers the action that sends them to everybody.
  ActionPtr CleanupAndSendGameResults(std::shared_ptr<GameResults> results);
  // Called at the end with the accounts that persons still play, and the results.
  std::function<void(const std::vector<AccountID>& accounts, const GameResults& results)> cleanupGame;

  // Analytics know the match by this.
  GameID AnalyticsGameID() const;

  // ---- Giving up

  // The computer takes the seat over. Where no person is left, or all play on one device, the game ends.
  enum class ResignationType { Timeout, Resign };
  void HandleResignGame() override;
  void HandleResignGame(const AccountID& account, ResignationType type);
  // The same for a host that hears of it by another road than the match, once for each account. Saves the match, and
  // answers what ends with the computer's answer, where the player was being asked.
  RoutineHandle HandleResignGameAsync(const AccountID& account, ResignationType type);
  void HandleIdleResignFromGame(const AccountID& account) override;
  bool HasResigned(const AccountID& account);

  // ---- Taking back, and the game log

  // Begins a step that the player can take back. Yield `add`, and then note on the node what taking it back needs:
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

  // Gives the turn, and in pass-and-play the device, to a player.
  ActionPtr PassToPlayerAction(KavonPlayerEntity& player);

  // ---- Rebuilding

  Entity& CreateEntity(const SerializedEntity& stored, Entity* parent) override;

 private:
  RoutineHandle handSeatOver(const AccountID& account, ResignationType type);
  void handSeatOverInSave(const AccountID& account, ResignationType type);
  void resumeGame();

  OrderedSet<AccountID> resignedPlayers;  // by HandleResignGameAsync()
  std::vector<ActionPtr> restoreActions;
};

}  // namespace game
