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

// Hits that a side deals in addition to those of the dice.
struct ExtraHits {
  int hits = 0;
  std::string fxName;  // the effect that shows them
};

// A seat of the match: a faction, with the person or computer that plays it and everything that it owns off the board.
// The common rules call its functions wherever factions may differ.
//
// So this header is an overview of all such differences. The virtual functions implement what holds for most factions.
// A faction overrides the few in which it differs, and must implement the abstract ones. During the game, a function
// that has to change something returns an action for it, which the caller runs.
//
// To add a faction, derive a class, inherit the constructors, and register it with Seats::Add (seats.h). In a new game,
// Initialize() creates the areas of the faction. In a resumed game these exist already, so the members of the class are
// initialized with them:
//
//   KavonPlayArea* sawmills = FindChild<KavonPlayArea>(*this, EntityNames::Sawmills);
class KavonPlayerEntity : public PlayerEntity {
 public:
  // Creates a seat for a new game. `entityName` is the name under which its class is registered.
  KavonPlayerEntity(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> matchInitData, std::string entityName);
  // Rebuilds a seat of a resumed game, and adds it to the players of the match.
  KavonPlayerEntity(KavonMatch& match, const SerializedEntity& stored, Entity* parent);
  ~KavonPlayerEntity() override;

  KavonMatch& match;
  // The part of the match's settings that is about this seat.
  const std::shared_ptr<KavonPlayerMatchInitData> tpMatchInitData;
  const Factions faction;
  bool IsAutomated() const;
  // The entry of the faction in the game's content.
  const KavonArchetype& archetype;

  // Returns the player's name as people see it.
  std::string PlayerName() const;

  // ---- What the seat owns

  Entity* abilities;
  KavonPlayArea* hand;
  KavonPlayArea* deck;
  KavonPlayArea* discard;
  KavonPlayArea* persistentArea;  // crafted cards that stay, and an activated dominance card
  // The next three areas are supplies. Some factions keep their buildings in areas of their own instead.
  KavonPlayArea* warriorArea;
  KavonPlayArea* tokensArea;
  KavonPlayArea* buildingsArea;
  KavonItemArea* itemArea;

  // ---- A new game

  // Creates the areas, pieces and abilities of the faction. The seat hasn't been added to the match yet.
  virtual void Initialize() {}
  // Called once all players have been added to the match.
  virtual void PostAllPlayersInitialized() {}
  // Places the pieces and cards that a scenario gives the seat from the start.
  void InitTutorial();

  // Creates a piece that belongs to this player.
  KavonEntity& CreatePiece(Entity& parent, std::string name);
  // Creates a piece or card from the game's content. It belongs to this player.
  KavonEntity& CreateEntityFor(const ArchetypeID& content, Entity& parent, std::string name = EntityNames::Playable);

  // ---- The turn

  // Return a new action that runs the set-up, or one phase of a turn, by the rules of the faction. The action starts at
  // the point that the set-up or the turn has reached. So a resumed match can continue in the middle of a phase.
  virtual std::shared_ptr<PlayerSetupAction> GetSetupActions() = 0;
  virtual ActionPtr GetBirdsongActions() = 0;
  virtual ActionPtr GetDaylightActions() = 0;
  virtual ActionPtr GetEveningActions() = 0;
  // Returns whether the player has finished the last step of the evening.
  virtual bool AtEndOfTurn() = 0;

  // Additional steps, each of which only one faction has. For all other factions, they do nothing. The steps read the
  // state of the match when they run, not when these functions are called.
  //
  // The industrial faction may bring back the warriors that it has lost since it was last asked.
  virtual Steps<ActionPtr> DeferredFieldHospital();
  // The trading faction offers its services at the start of another player's turn.
  virtual Steps<ActionPtr> OfferServices(KavonPlayerEntity* buyer);
  // In some scenarios the cult begins its turn by swapping its hand for lost souls.
  virtual Steps<ActionPtr> RestlessSoulsSwap();
  // When a step is undone, the industrial faction gets back the number of actions that it had before that step.
  virtual Steps<ActionPtr> BeforeUndo(UndoNode* node);

  // Returns the turn location, which says how far the player's turn has come. Once the game is over, this is
  // Checkpoints::GameOver, which is higher than any other location, so that every loop of the turn ends.
  int CurrentTurnLocation() const;
  // Changes the turn location, and saves the game; see SaveGame().
  ActionPtr SetCurrentTurnLocation(int amt, bool clearDisplayActions = false, bool dontSendNotification = true);
  // Like SetCurrentTurnLocation(), but does nothing unless the turn location is `from`. This is checked at once, not
  // when the returned action runs.
  ActionPtr TransitionCurrentTurnLocation(int from, int to, bool clearDisplayActions = false,
                                          bool dontSendNotification = true);

  struct SaveOptions {
    AccountID nextPlayer = {};         // whose turn comes next; empty if this player's turn goes on
    bool clearDisplayActions = false;  // deletes the messages stored for the player, who has seen them
    bool dontSendNotification = true;  // despite its name, writes the save to disk at once
    bool force = false;                // also saves if a computer plays the seat
  };
  // Saves the game so that it can be resumed at this point. Does nothing if games of this kind aren't saved. There is
  // also an action that calls this function: SaveGameAction.
  void SaveGame(const SaveOptions& options);

  // Returns whether the player may take the step with this name. Lessons can forbid steps.
  bool NotDisabled(std::string_view step) const;
  // Notifies the player, who may not be looking at the match. Does nothing if the match isn't played online.
  void NotifyPlayerOfTheirTurn();

  // ---- Movement

  // Return which kinds of pieces may move, how many must move at least, and which kinds of nodes they may move to.
  virtual std::vector<PieceTypes> GetValidMovePieces() { return {PieceTypes::Warrior}; }
  int GetMinMoveAmount() const { return 1; }
  virtual std::vector<NodeTypes> GetValidMoveLocations() { return {NodeTypes::Clearing}; }
  // The nodes that are one move away.
  virtual std::vector<KavonBoardNode*> GetConnectedNeighborsFrom(KavonBoardNode& sourceClearing);
  // Returns whether the player has to rule one of the two nodes to move from the first to the second.
  virtual bool RequireRuleToMove(KavonBoardNode&, KavonBoardNode&) { return true; }
  bool RulingMoveNeighborExists(KavonBoardNode& node, Factions faction);

  // The pieces of the current player that can leave their node.
  virtual std::vector<Entity*> GetNodeToMoveFromWarriors();
  // Returns the nodes that pieces can move to from `originEntity`. For a wanderer, the move costs `bonusBoots` boots
  // less than usual.
  virtual std::vector<EntityID> GetNodesToMoveTo(KavonBoardNode& originEntity, int bonusBoots);
  // Return the hints that are shown at the possible destinations, such as that moving there causes outrage. The first
  // two functions return them as attributes, the last one as icons (see KavonHintStrength).
  virtual OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>> GetMoveTargetHighlights(
      const std::vector<KavonBoardNode*>& nodes, int bonusBoots);
  virtual ReadOnlyAttributes GetMoveTargetHighlight(KavonBoardNode& node, int bonusBoots);
  virtual HintTargetMap GetMoveTargetHighlightsOld(const std::vector<KavonBoardNode*>& nodes, int bonusBoots);

  std::vector<KavonBoardNode*> GetAreasWithWarriors();
  int WarriorCount(const Entity& node) const;

  // ---- Battle

  // Returns the pieces that the player may attack. For each clearing where the player can fight, the list contains one
  // piece of each enemy. The clearings in `extraNodes` are included even if the player has no warriors there.
  virtual std::vector<Entity*> GetTargetsToBattle(const std::vector<Entity*>& extraNodes = {});
  std::vector<Entity*> GetBattleTargetsInClearing(const Entity& clearing);
  // Returns the action by which the attacker pays for a battle.
  virtual ActionPtr BattleCosts();
  // Returns how many warriors fight for the player at the node, including hired ones. If `againstFaction` is Invalid,
  // the enemy may be any faction.
  virtual int BattleWarriorCount(const Entity& nodeToBattleIn, Factions againstFaction);
  virtual bool HasMercenaries(Factions againstFaction);
  virtual ExtraHits GetExtraHits(bool /*isAttacker*/, int /*warriorsInCombat*/) { return {}; }

  // Returns an action that lets the defender of the current battle enlist this player. Only the warden (a character of
  // the wanderer) can be enlisted; for all others, this returns nullptr. Called for players with a pawn in the clearing
  // who are on neither side.
  virtual ActionPtr OfferProtection(KavonPlayerEntity& /*defender*/) { return nullptr; }
  // Called when this player has forced another player to attack. Returns the action that deals the hits of that battle,
  // or nullptr if they are dealt as in any other battle.
  virtual std::shared_ptr<PerformBattle> InstigatedResolution() { return nullptr; }

  // Makes the player take this many hits at the node. `source` belongs to the player who deals them. The pieces to
  // remove are determined when the returned steps run, not when this function is called.
  virtual Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) = 0;
  // Returns the player who chooses the pieces that `target` loses when this player hits it, or nullptr if `target`
  // chooses them.
  virtual KavonPlayerEntity* OverridePickingPlayerForPiecesToRemove(KavonPlayerEntity& /*target*/) { return nullptr; }
  // Returns whether warriors that the player has hired also take hits in the current battle.
  bool ShouldRemoveMercenaryWarriors();

  // Whether a battle uses up one of the actions of a turn.
  bool decrementRemainingActionsInBattle = true;

  // ---- Losing pieces

  // Returns where a piece of this player is moved when `causePlayer` removes it.
  virtual Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) = 0;
  // Like GetRemoveDestination(), but for warriors. Usually returns their supply. But `causePlayer` may keep the
  // warriors that it removes, and fallen warriors of the cult may become acolytes.
  virtual Entity& GetWarriorRemoveDestination(KavonPlayerEntity& causePlayer);
  // Returns where this player keeps the warriors that it removes from `owner`, or nullptr if it doesn't keep them.
  virtual Entity* GetCaptureDestination(const KavonPlayerEntity& /*owner*/) { return nullptr; }

  // Removes pieces, and runs what directly follows from it. If the pieces are lost in a battle, set `combatRemove`, and
  // call this function on the player who loses them. Otherwise, you may call it on any player.
  ActionPtr RemoveThesePieces(std::vector<Entity*> pieces, KavonPlayerEntity& source, bool combatRemove,
                              bool makeHostile, UndoNode* parentUndoNode);
  // Returns an action for pieces that this player loses in a battle. The action removes the pieces that are the target
  // of its Context.
  ActionPtr RemoveThesePieces(KavonPlayerEntity& source);

  // If the player has caused outrage by the time this runs, makes the player pay for it; see Outrage().
  Steps<ActionPtr> CheckOutrage(bool isResume);
  // Returns an action that makes `cause` pay for removing this player's sympathy from the clearing, or for moving
  // warriors there. Returns nullptr for all factions but the insurgents.
  virtual ActionPtr Outrage(KavonPlayerEntity& /*cause*/, KavonBoardNode&, bool /*isResume*/) { return nullptr; }

  // Consequences of losing pieces. By default, there are none. `parentUndoNode`, if any, belongs to the step that
  // causes the loss.
  //
  // BeforeCombatRemoval() is called for each piece that is lost in battle, and BaseDestroyed() for a base, however it
  // is lost. In both cases the piece is still on the board.
  virtual Steps<ActionPtr> BeforeCombatRemoval(Entity* piece);
  virtual Steps<ActionPtr> BaseDestroyed(Entity* base, UndoNode* parentUndoNode);
  // Runs after a step in which the player may have lost pieces, to settle the remaining consequences, such as
  // discarding cards. The losses are read when the returned steps run, not when this function is called.
  virtual Steps<ActionPtr> SettleLosses();
  // If an effect removes all enemy pieces from a clearing, a wanderer who stands there damages three items instead.
  virtual Steps<ActionPtr> DamageThreeItems(KavonPlayerEntity* source, bool isRevolt);

  // ---- Relationships, which only a wanderer has

  virtual bool IsAlliedWith(Factions) const { return false; }
  virtual bool IsHostileWith(Factions) const { return false; }
  virtual Steps<ActionPtr> BecomeHostile(Factions, UndoNode* parentUndoNode);
  // Returns the faction that this player has joined, to win together with it. If that faction is a wanderer who has
  // joined a third faction, the third faction is returned as well. The list is empty if the player hasn't joined
  // anybody.
  virtual std::vector<Factions> FindAllCoalitionFactions() { return {}; }
  // FormCoalition() uses a dominance card to join another player. It adds a child to the undo node `parent`, and
  // records the coalition there. To undo the coalition, pass this child to UndoCoalition().
  virtual Steps<ActionPtr> FormCoalition(KavonPlayerEntity* partner, Entity* card, UndoNode* parent);
  virtual Steps<ActionPtr> UndoCoalition(UndoNode* child);
  // Returns whether the clearing has a warrior of a faction that is hostile to the player.
  bool IsHostileClearing(const Entity& clearing) const;

  // ---- Cards and crafting

  // Returns how many cards the player draws in the evening in addition to the first one.
  virtual int AdditionalDraws() { return 0; }
  // Returns the pieces that the player crafts with. The suit of each is that of its clearing.
  virtual std::vector<Entity*> GetCraftingLocations() { return {}; }
  std::vector<Entity*> GetUnexhaustedCraftLocations();
  // Returns whether the player can craft the card now. The last two parameters only affect a wanderer. They let the
  // caller ask whether it could craft the card in another clearing, or with more (or fewer) crafting pieces.
  virtual bool CanCardBeCrafted(const Entity& card, const Entity* inLocation = nullptr, int withCraftingPieceDiff = 0);
  // Returns whether the hand has a card that the player can't craft only because its item isn't in the supply.
  virtual bool CanCraftExceptForItem();
  virtual int GetCraftingVP(const Entity& card) { return VictoryPoints(card); }
  bool CraftableItemsExistForCard(const Entity& card) const;
  bool IsDuplicateOfCraftedPersistentCard(const Entity& card) const;
  // Returns the area of this player that currently receives every discarded card, or nullptr if there is none. Cards
  // that are discarded from this area go to the usual piles.
  virtual Entity* GetDiscardDestination() { return nullptr; }

  // ---- Supplies, pieces and items

  // Returns the area with the buildings of this type that aren't on the board, or nullptr if the faction has no such
  // buildings.
  virtual KavonPlayArea* SupplyForBuildingType(BuildingTypes type) = 0;
  // Returns whether a building from the supply may be placed in this clearing.
  virtual bool GoodBuildingForZone(KavonBoardNode&, Entity& /*building*/) { return true; }
  // Returns the building of this type that the player would place at the node, or nullptr if there is none.
  virtual Entity* GetBuildingForBoardNode(BuildingTypes type, KavonBoardNode& node);
  // Returns the area that receives the items that the player gains. A wanderer has further areas; see ItemHomeOf().
  virtual KavonItemArea* GetItemArea() { return itemArea; }
  // Return pieces on the board, in the order of its nodes. The first two functions return the pieces of all factions.
  std::vector<Entity*> GetActiveBuildings(BuildingTypes type);
  std::vector<Entity*> GetActiveTokens(TokenTypes type);
  std::vector<Entity*> GetActivePieces(PieceTypes type, Factions faction);
  // Returns the pieces held by this seat that may belong to other players. When a game is resumed, the player of each
  // piece's faction becomes its owner again.
  virtual std::vector<Entity*> UnknownOwnerEntities() { return {}; }

  // ---- Abilities and traits

  // Returns whether the ability has this type and its cost can be paid.
  bool AbilityTypeFilterCanRun(AbilityDefinition& ability, AbilityTypes type, const Context& context);
  // Returns whether the player is an automated opponent with this trait.
  virtual bool HasTickwellTrait(const ArchetypeID& trait);
  // Returns whether this is the current leader of the player. Only the decree faction has leaders.
  virtual bool UsingLeader(const ArchetypeID& /*leader*/) const { return false; }

  // ---- Winning

  int MyScoreToWin() const;
  bool WinsBecauseOfDominance();
  std::vector<KavonBoardNode*> GetControlledNodes(bool includeMercenaries);
  int NumRuledClearings();
  // Return whether the two players win together: because one is a wanderer who has joined the other, or because they
  // are on the same side of a cooperative game.
  bool InCoalitionWith(const KavonPlayerEntity& other) const;
  bool InCooperativeWith(const KavonPlayerEntity& other) const;
  // The player's own win condition, which replaces the usual one. Set by scenarios and lessons; nullptr otherwise.
  std::shared_ptr<const IWinCondition> altWinCondition;

  virtual GameResultsEntry CreateGameResultsEntry();
  // Statistics that the results of the game include in diagnostic mode.
  int causedOutrages = 0;
  int crossbowStrikesTaken = 0;
  int playedFavorCards = 0;
  OrderedMap<std::string, int> pointSources;  // victory points by their cause
  OrderedMap<std::string, int> extraReports;

  // ---- The computer

  // Sets how well the computer plays the seat. Also sets the attribute Level, which is partly random, so this takes one
  // random number from the match.
  void SetAILevel(int level);
  // Creates `aiProfile`, which decides how the computer plays the faction. Until this is called, `aiProfile` is
  // nullptr, also in a resumed match, because it isn't saved.
  void SetAIProfile();
  std::unique_ptr<IAIProfile> aiProfile;

  void NotifyPlayerOfAITakeover() override;

 protected:
  void SelectFrom(const std::shared_ptr<SelectionMessage>& question) override;

 private:
  void findAreas();
};

}  // namespace game
