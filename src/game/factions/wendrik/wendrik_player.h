#pragma once

#include <string>
#include <vector>

#include "engine/pickers/picker.h"
#include "game/factions/wendrik/wendrik_properties.h"

namespace game {

// The player of a wanderer. A match may have two of them. A wanderer pays for most actions by exhausting items, and
// scores mainly with quests and relationships. Its tokens area holds a relationship marker for each faction that isn't
// a wanderer.
//
// Functions that depend on where the pawn stands must not be called if Wendrik() returns null.
class WendrikPlayer : public KavonPlayerEntity, public IWendrikPlayerProperties {
 public:
  WendrikPlayer(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> settings, std::string entityName);
  WendrikPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  // These tracks hold only items that are neither exhausted nor damaged: any number of tea pots and coins, and up to
  // three sacks. All else is in the satchel.
  KavonItemArea* teaArea = FindChild<KavonItemArea>(*this, EntityNames::TeaArea);
  KavonItemArea* goldArea = FindChild<KavonItemArea>(*this, EntityNames::GoldArea);
  KavonItemArea* bagArea = FindChild<KavonItemArea>(*this, EntityNames::BagArea);

  void Initialize() override;
  void PostAllPlayersInitialized() override;
  std::shared_ptr<PlayerSetupAction> GetSetupActions() override;
  ActionPtr GetBirdsongActions() override;
  ActionPtr GetDaylightActions() override;
  ActionPtr GetEveningActions() override;
  bool AtEndOfTurn() override;

  // ---- Items

  // Returns the items on the tracks, then those in the satchel.
  std::vector<Entity*> AllItems() const override;
  // Returns the fresh items, which are neither exhausted nor damaged.
  std::vector<Entity*> GetAllUnexhaustedItems() const;
  std::vector<Entity*> GetAllExhaustedOrDamagedItems() const;
  std::vector<Entity*> GetAllDamagedItems() const;
  int FreshItems(ItemTypes type) const;
  // Includes exhausted swords.
  int UndamagedSwords() const;

  KavonItemArea* GetItemArea() override { return satchel; }
  KavonItemArea& GetItemHome(const Entity& item) const override { return GetItemHome(ItemType(item)); }
  KavonItemArea& GetItemHome(ItemTypes type) const;
  ActionPtr GetHUDItemVFXAction(const Entity& item, std::string_view sequenceContext) override;
  // Returns the key of an achievement if the player has an item of every type, else an empty string.
  std::string CollectorAchievement() const;

  // Returns the exhausted items, of which GetRefreshAmount() may be refreshed in birdsong.
  std::vector<Entity*> GetRefreshOptions() const;
  int GetRefreshAmount() const;
  int AdditionalDraws() override;
  // Returns how many items the player must discard in the evening, because the satchel holds too many.
  int GetItemsForDiscard() const;
  // Returns the question of which items to discard.
  TargetMap GetSelectedItemsForDiscard() const;
  // Returns how many more items the satchel has room for. The number is negative if it holds too many.
  int OpenItemSlots() const;

  // ---- Relationships

  // The zones of a relationship marker. Aid moves the marker up from StartingZone, one zone at a time.
  static constexpr int HostileZone = 0;
  static constexpr int StartingZone = 1;
  static constexpr int AlliedZone = 4;

  // Returns the relationship marker of a faction, or null.
  Entity* GetRelationshipToken(Factions other) const;
  // Returns the zone of the faction's marker, or 0 if it has none. This equals HostileZone, but such a faction isn't
  // hostile.
  int GetCurrentRelationshipZone(Factions other) const;
  // Returns how often the player must aid the faction within one turn to move its marker up, or 10 if aid can't do
  // that.
  int GetCurrentRelationshipThreshold(Factions other) const;
  // Returns the points that the player scores when a marker reaches this zone.
  static int GetVPForZone(int zone);

  bool IsAlliedWith(Factions other) const override;
  bool IsHostileWith(Factions other) const override;
  Steps<ActionPtr> BecomeHostile(Factions other, UndoNode* parentUndoNode) override;

  // Joins the partner. If the partner is hostile, its relationship marker goes back to StartingZone.
  Steps<ActionPtr> FormCoalition(KavonPlayerEntity* partner, Entity* card, UndoNode* parent) override;
  Steps<ActionPtr> UndoCoalition(UndoNode* child) override;
  std::vector<Factions> FindAllCoalitionFactions() override;
  GameResultsEntry CreateGameResultsEntry() override;
  // Returns the name of the player's character. In diagnostic mode, the match results contain this name.
  std::string WendrikName() const;

  // ---- What daylight offers

  // Returns the abilities of the faction and of the character. If a lesson or scenario restricts them, returns only the
  // allowed ones, and the undo ability.
  std::vector<EntityID> GetPossibleDaylightAbilities() const;
  // Returns the abilities of the faction and of the character that the player can pay for now.
  std::vector<AbilityDefinition*> GetChoiceAbilities(const Context& context) const;

  // Returns the cards in the hand that match the suit of the pawn's clearing.
  std::vector<Entity*> GetCardsForAiding() const;
  // Returns the cards in the discard pile that match the suit of the pawn's clearing.
  std::vector<Entity*> GetCardsForSalvage() const;
  // Returns one piece of each other faction where the pawn stands.
  std::vector<Entity*> GetPlayersToAid() const;
  // Returns the enemy pieces where the pawn stands that a strike may remove. These are the warriors of each faction, or
  // its buildings and tokens if it has no warriors there.
  std::vector<Entity*> GetOpponentPiecesForStrike() const;
  // Returns the open quests with the suit of `location` that the player's fresh items can complete. If `location` is
  // nullptr, uses the clearing where the pawn stands.
  std::vector<Entity*> GetAvailableQuestsToComplete(const Entity* location = nullptr) const;
  int CompletedQuests(Suits suit) const;

  // A wanderer crafts with fresh hammers, which all count as the suit of the pawn's clearing.
  bool CanCardBeCrafted(const Entity& card, const Entity* inLocation = nullptr, int withCraftingPieceDiff = 0) override;
  bool CanCraftExceptForItem() override;

  // ---- Movement: costs one boot, or two into a hostile clearing

  std::vector<PieceTypes> GetValidMovePieces() override { return {PieceTypes::Pawn, PieceTypes::Warrior}; }
  bool RequireRuleToMove(KavonBoardNode&, KavonBoardNode&) override { return false; }
  std::vector<EntityID> GetNodesToMoveTo(KavonBoardNode& originEntity, int bonusBoots) override;
  // The highlights show for each clearing next to the pawn how many boots the move costs, even if the player has too
  // few.
  OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>> GetMoveTargetHighlights(
      const std::vector<KavonBoardNode*>& nodes, int bonusBoots) override;
  ReadOnlyAttributes GetMoveTargetHighlight(KavonBoardNode& node, int bonusBoots) override;
  HintTargetMap GetMoveTargetHighlightsOld(const std::vector<KavonBoardNode*>& nodes, int bonusBoots) override;

  // ---- Battle

  std::vector<Entity*> GetTargetsToBattle(const std::vector<Entity*>& extraNodes = {}) override;
  ActionPtr BattleCosts() override;
  // Returns the number of undamaged swords plus the warriors of the ally, or 0 if the pawn isn't in that clearing.
  int BattleWarriorCount(const Entity& nodeToBattleIn, Factions againstFaction) override;
  bool HasMercenaries(Factions) override { return false; }
  // Returns the player whose warriors fight on this player's side in the current battle. Returns null if there is none,
  // or if this player isn't the attacker.
  KavonPlayerEntity* GetAlliedPlayer() const;
  ActionPtr OfferProtection(KavonPlayerEntity& defender) override;
  std::shared_ptr<PerformBattle> InstigatedResolution() override;
  KavonPlayerEntity* OverridePickingPlayerForPiecesToRemove(KavonPlayerEntity& target) override;

  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  // Returns a question that asks the player to choose `amt` of these items and warriors. The chosen ones take the hits.
  TargetMap BuildTargetsForDamageAllocation(const std::vector<Entity*>& entsToRemove, int amt) const;
  Steps<ActionPtr> DamageThreeItems(KavonPlayerEntity* source, bool isRevolt) override;

  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes) override { return nullptr; }
  std::vector<Entity*> UnknownOwnerEntities() override { return AllItems(); }

 private:
  Entity& place() const { return *Wendrik()->Parent(); }
  std::vector<AbilityDefinition*> daylightAbilities() const;
  bool hasHammersFor(const Entity& card, const Entity& clearing, int extraHammers) const;
  std::vector<KavonBoardNode*> clearingsNextTo(KavonBoardNode& node);
  int bootsFor(const KavonBoardNode& destination, int bonusBoots) const;
};

// Returns the wanderer whose step `node` records. If the node's ChosenEntity is a wanderer, as in the set-up, returns
// that one, else the player whose turn it is.
WendrikPlayer& WandererOf(const UndoNode& node);

// Registers the player class of both wanderers, their abilities, and the functions that undo their steps.
void RegisterWendrik();

}  // namespace game
