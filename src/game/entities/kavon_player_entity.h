#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/entities/player_entity.h"
#include "foundation/attributes/attributes.h"
#include "foundation/messages/selection_targets.h"
#include "foundation/util/ordered_map.h"
#include "game/entities/entity_names.h"
#include "game/entities/kavon_entity.h"

namespace engine {
class AbilityDefinition;
class UndoNode;
}  // namespace engine

namespace game {

class IAIProfile;
class IWinCondition;
class KavonBoardNode;
class KavonPlayerMatchInitData;
class PerformBattle;
class PlayerSetupAction;
struct GameResultsEntry;

// Hits that a side deals beside those of the dice.
struct ExtraHits {
  int hits = 0;
  std::string fxName;  // the effect that shows them
};

// A seat: a faction, whoever plays it, with all that it owns off the board. The rules that every faction follows ask
// the seat wherever factions differ.
//
// This header is the map of those rules. What is virtual holds for most factions; a faction overrides the few
// operations in which it differs, and must supply the abstract ones. None of them changes anything by itself: whatever
// changes the game is an action that is handed back to be run.
//
// To add a faction, derive a class, inherit the constructors, and enter it with Seats::Add (seats.h). A new game makes
// the areas of the faction in Initialize(); a resumed one brings them along, so its fields find them there:
//
//   KavonPlayArea* sawmills = FindChild<KavonPlayArea>(*this, EntityNames::Sawmills);
class KavonPlayerEntity : public PlayerEntity {
 public:
  // A seat of a new game. Its class gives the entity its name.
  KavonPlayerEntity(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> matchInitData, std::string entityName);
  // A seat of a resumed game. It sits down by itself.
  KavonPlayerEntity(KavonMatch& match, const SerializedEntity& stored, Entity* parent);
  ~KavonPlayerEntity() override;

  KavonMatch& match;
  // What the start settings say of this seat.
  const std::shared_ptr<KavonPlayerMatchInitData> tpMatchInitData;
  const Factions faction;
  bool IsAutomated() const;
  // The content of the faction.
  const KavonArchetype& archetype;

  // How people call the player.
  std::string PlayerName() const;

  // ---- What the seat owns

  Entity* abilities;
  KavonPlayArea* hand;
  KavonPlayArea* deck;
  KavonPlayArea* discard;
  KavonPlayArea* persistentArea;  // crafted cards that stay, and an activated dominance card
  KavonPlayArea* warriorArea;     // the supplies: pieces that aren't on the board
  KavonPlayArea* tokensArea;
  KavonPlayArea* buildingsArea;
  KavonItemArea* itemArea;

  // ---- A new game

  // Makes the areas, pieces and abilities of the faction. The seat has no place at the table yet.
  virtual void Initialize() {}
  // Runs once all players sit at the table.
  virtual void PostAllPlayersInitialized() {}
  // Places the pieces and cards that a scenario gives the seat from the start.
  void InitTutorial();

  // A piece of this seat.
  KavonEntity& CreatePiece(Entity& parent, std::string name);
  // A piece or card of this seat that is made of content.
  KavonEntity& CreateEntityFor(const ArchetypeID& content, Entity& parent, std::string name = EntityNames::Playable);

  // ---- The turn

  // The rules of the faction for each part of the game, as a fresh action. It goes on at the seat's turn location, so
  // it can be left at any question.
  virtual std::shared_ptr<PlayerSetupAction> GetSetupActions() = 0;
  virtual ActionPtr GetBirdsongActions() = 0;
  virtual ActionPtr GetDaylightActions() = 0;
  virtual ActionPtr GetEveningActions() = 0;
  // Whether the turn location is the last one of the evening.
  virtual bool AtEndOfTurn() = 0;

  // What single factions add to the steps that all have; each is read when it is stepped.
  //
  // The industrial faction may bring back the warriors that it has lost since it was last asked.
  virtual Steps<ActionPtr> DeferredFieldHospital();
  // The trading faction offers its services at the start of another player's turn.
  virtual Steps<ActionPtr> OfferServices(KavonPlayerEntity* buyer);
  // In some scenarios the cult begins its turn by swapping its hand for lost souls.
  virtual Steps<ActionPtr> RestlessSoulsSwap();
  // The industrial faction gets its actions back with whatever step it takes back.
  virtual Steps<ActionPtr> BeforeUndo(UndoNode* node);

  // How far the turn has come. Once the game is over it is past every step, so that all loops end.
  int CurrentTurnLocation() const;
  // Moves it on and saves the game there; see SaveGame().
  ActionPtr SetCurrentTurnLocation(int amt, bool clearDisplayActions = false, bool dontSendNotification = true);
  // The same where the turn has come to `from`, as of now; else nothing.
  ActionPtr TransitionCurrentTurnLocation(int from, int to, bool clearDisplayActions = false,
                                          bool dontSendNotification = true);

  struct SaveOptions {
    AccountID nextPlayer = {};         // whose turn comes next; none when this one goes on
    bool clearDisplayActions = false;  // the player has the state in full
    bool dontSendNotification = true;  // the file is written now
    bool force = false;                // also where the computer plays the seat
  };
  // Stores where the game can be resumed, when games of its kind are stored. SaveGameAction does it as a step.
  void SaveGame(const SaveOptions& options);

  // Whether the seat may take a step, which lessons can forbid by its name.
  bool NotDisabled(std::string_view step) const;
  // Tells a player who isn't there.
  void NotifyPlayerOfTheirTurn();

  // ---- Movement

  // What may move, how few at least, and where to.
  virtual std::vector<PieceTypes> GetValidMovePieces() { return {PieceTypes::Warrior}; }
  int GetMinMoveAmount() const { return 1; }
  virtual std::vector<NodeTypes> GetValidMoveLocations() { return {NodeTypes::Clearing}; }
  // The nodes that are one move away.
  virtual std::vector<KavonBoardNode*> GetConnectedNeighborsFrom(KavonBoardNode& sourceClearing);
  // Whether the player has to rule one of the two.
  virtual bool RequireRuleToMove(KavonBoardNode&, KavonBoardNode&) { return true; }
  bool RulingMoveNeighborExists(KavonBoardNode& node, Factions faction);

  // The pieces of the current player that can leave their node.
  virtual std::vector<Entity*> GetNodeToMoveFromWarriors();
  // The nodes that pieces can move to from there. A wanderer has paid for `bonusBoots` of the boots already.
  virtual std::vector<EntityID> GetNodesToMoveTo(KavonBoardNode& originEntity, int bonusBoots);
  // What the question for a destination tells of each: as attributes, and as signs.
  virtual OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>> GetMoveTargetHighlights(
      const std::vector<KavonBoardNode*>& nodes, int bonusBoots);
  virtual ReadOnlyAttributes GetMoveTargetHighlight(KavonBoardNode& node, int bonusBoots);
  virtual HintTargetMap GetMoveTargetHighlightsOld(const std::vector<KavonBoardNode*>& nodes, int bonusBoots);

  std::vector<KavonBoardNode*> GetAreasWithWarriors();
  int WarriorCount(const Entity& node) const;

  // ---- Battle

  // Whom the player may attack: one piece of each enemy in each clearing. The extra nodes count in any case.
  virtual std::vector<Entity*> GetTargetsToBattle(const std::vector<Entity*>& extraNodes = {});
  std::vector<Entity*> GetBattleTargetsInClearing(const Entity& clearing);
  // What a battle costs the attacker.
  virtual ActionPtr BattleCosts();
  // The warriors that fight for the player there, hired ones included. An enemy may be Invalid for any.
  virtual int BattleWarriorCount(const Entity& nodeToBattleIn, Factions againstFaction);
  virtual bool HasMercenaries(Factions againstFaction);
  virtual ExtraHits GetExtraHits(bool /*isAttacker*/, int /*warriorsInCombat*/) { return {}; }

  // What lets the defender of the battle in progress enlist this player, whose pawn stands there and who is on neither
  // side; none for all but the warden.
  virtual ActionPtr OfferProtection(KavonPlayerEntity& /*defender*/) { return nullptr; }
  // How hits are dealt in a battle that this player has made another one fight; none when as in any other.
  virtual std::shared_ptr<PerformBattle> InstigatedResolution() { return nullptr; }

  // What takes so many hits for the player in a battle there; `source` deals them. Nothing is chosen before the battle
  // asks for the first action.
  virtual Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) = 0;
  // Who chooses the pieces that fall when this player hits the other; none when their owner does.
  virtual KavonPlayerEntity* OverridePickingPlayerForPiecesToRemove(KavonPlayerEntity& /*target*/) { return nullptr; }
  // Whether hired warriors take hits in the battle in progress.
  bool ShouldRemoveMercenaryWarriors();

  // Whether a battle uses up one of the actions of a turn.
  bool decrementRemainingActionsInBattle = true;

  // ---- Losing pieces

  // Where a piece of this player goes when `causePlayer` removes it.
  virtual Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) = 0;
  // The same for warriors: their supply, unless whoever removes them keeps them.
  virtual Entity& GetWarriorRemoveDestination(KavonPlayerEntity& causePlayer);
  // Where this player keeps the warriors of another one that it removes; none when they go home.
  virtual Entity* GetCaptureDestination(const KavonPlayerEntity& /*owner*/) { return nullptr; }

  // Removes pieces of this player, with all that follows from it.
  ActionPtr RemoveThesePieces(std::vector<Entity*> pieces, KavonPlayerEntity& source, bool combatRemove,
                              bool makeHostile, UndoNode* parentUndoNode);
  // The same in battle for the list of entities that the action is aimed at.
  ActionPtr RemoveThesePieces(KavonPlayerEntity& source);

  // The outrage that the player owes, if any: read when it is stepped.
  Steps<ActionPtr> CheckOutrage(bool isResume);
  // What this player makes another one pay who disturbs its sympathy there; none for all but the insurgents.
  virtual ActionPtr Outrage(KavonPlayerEntity& /*cause*/, KavonBoardNode&, bool /*isResume*/) { return nullptr; }

  // What a loss brings about beside the common rules. The undo node, if any, belongs to the step that causes it.
  //
  // For each piece lost in battle, and for a base however it is lost: both still stand on the board then.
  virtual Steps<ActionPtr> BeforeCombatRemoval(Entity* piece);
  virtual Steps<ActionPtr> BaseDestroyed(Entity* base, UndoNode* parentUndoNode);
  // What the player has yet to settle once that step is over: read when it is stepped.
  virtual Steps<ActionPtr> SettleLosses();
  // Where all other pieces of a clearing are removed, a wanderer who stands there damages three items.
  virtual Steps<ActionPtr> DamageThreeItems(KavonPlayerEntity* source, bool isRevolt);

  // ---- Relationships, which only a wanderer has

  virtual bool IsAlliedWith(Factions) const { return false; }
  virtual bool IsHostileWith(Factions) const { return false; }
  virtual Steps<ActionPtr> BecomeHostile(Factions, UndoNode* parentUndoNode);
  // With whom the player wins: whom it has joined, and whom that one has joined.
  virtual std::vector<Factions> FindAllCoalitionFactions() { return {}; }
  // Joins another player by a dominance card, and notes that down beneath the node. That child takes it back.
  virtual Steps<ActionPtr> FormCoalition(KavonPlayerEntity* partner, Entity* card, UndoNode* parent);
  virtual Steps<ActionPtr> UndoCoalition(UndoNode* child);
  // Whether a warrior of an enemy stands there.
  bool IsHostileClearing(const Entity& clearing) const;

  // ---- Cards and crafting

  // How many cards the player draws in the evening beside the first.
  virtual int AdditionalDraws() { return 0; }
  // The pieces that the player crafts with, each of the suit of its clearing.
  virtual std::vector<Entity*> GetCraftingLocations() { return {}; }
  std::vector<Entity*> GetUnexhaustedCraftLocations();
  // A faction may ask where, and with how many pieces more or fewer.
  virtual bool CanCardBeCrafted(const Entity& card, const Entity* inLocation = nullptr, int withCraftingPieceDiff = 0);
  // Whether a card in the hand could be crafted if the supply had its item.
  virtual bool CanCraftExceptForItem();
  virtual int GetCraftingVP(const Entity& card) { return VictoryPoints(card); }
  bool CraftableItemsExistForCard(const Entity& card) const;
  bool IsDuplicateOfCraftedPersistentCard(const Entity& card) const;
  // Where discarded cards go as long as this player claims all of them; none when it doesn't.
  virtual Entity* GetDiscardDestination() { return nullptr; }

  // ---- Supplies, pieces and items

  // The buildings of a type that aren't on the board; none for a type that the faction doesn't have.
  virtual KavonPlayArea* SupplyForBuildingType(BuildingTypes type) = 0;
  // Whether a building of the supply suits that clearing.
  virtual bool GoodBuildingForZone(KavonBoardNode&, Entity& /*building*/) { return true; }
  // The building of that type that would be placed there next, or none.
  virtual Entity* GetBuildingForBoardNode(BuildingTypes type, KavonBoardNode& node);
  // Where items go that the player gains.
  virtual KavonItemArea* GetItemArea() { return itemArea; }
  // The pieces on the board, in its order. The first two ask for no faction.
  std::vector<Entity*> GetActiveBuildings(BuildingTypes type);
  std::vector<Entity*> GetActiveTokens(TokenTypes type);
  std::vector<Entity*> GetActivePieces(PieceTypes type, Factions faction);
  // What the seat holds of others. In a resumed game each such piece goes back to the player of its faction.
  virtual std::vector<Entity*> UnknownOwnerEntities() { return {}; }

  // ---- Abilities and traits

  // Whether an ability is of that type and can be paid for.
  bool AbilityTypeFilterCanRun(AbilityDefinition& ability, AbilityTypes type, const Context& context);
  // Whether an automated opponent has that trait.
  virtual bool HasTickwellTrait(const ArchetypeID& trait);
  // Whether that is the leader of the faction, which must be the one with a decree.
  virtual bool UsingLeader(const ArchetypeID& /*leader*/) const { return false; }

  // ---- Winning

  int MyScoreToWin() const;
  bool WinsBecauseOfDominance();
  std::vector<KavonBoardNode*> GetControlledNodes(bool includeMercenaries);
  int NumRuledClearings();
  // Whether the two win together: as a wanderer and whom it has joined, or as a side of a cooperative game.
  bool InCoalitionWith(const KavonPlayerEntity& other) const;
  bool InCooperativeWith(const KavonPlayerEntity& other) const;
  // In place of the condition that all have; a scenario sets it.
  std::shared_ptr<const IWinCondition> altWinCondition;

  virtual GameResultsEntry CreateGameResultsEntry();
  // What the results tell in diagnosis.
  int causedOutrages = 0;
  int crossbowStrikesTaken = 0;
  int playedFavorCards = 0;
  OrderedMap<std::string, int> pointSources;  // victory points by their cause
  OrderedMap<std::string, int> extraReports;

  // ---- The computer

  // Makes the seat the computer's, of that level. Draws one number.
  void SetAILevel(int level);
  // How the computer plays the faction; none until somebody sets it. It isn't saved.
  void SetAIProfile();
  std::unique_ptr<IAIProfile> aiProfile;

  void NotifyPlayerOfAITakeover() override;

 protected:
  void SelectFrom(const std::shared_ptr<SelectionMessage>& question) override;

 private:
  void findAreas();
};

}  // namespace game
