#pragma once

#include <string>
#include <vector>

#include "engine/pickers/picker.h"
#include "game/factions/wendrik/wendrik_properties.h"

namespace game {

// A wanderer, the first of a match or the second. It pays for all that it does by exhausting items, and scores by
// quests and by its relationships: the tokens area holds a marker for each faction that is no wanderer.
//
// The queries about its place expect that the pawn isn't lost.
class WendrikPlayer : public KavonPlayerEntity, public IWendrikPlayerProperties {
 public:
  WendrikPlayer(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> settings, std::string entityName);
  WendrikPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  // The tracks hold fresh items only: any number of tea pots and coins, and three sacks. All else is in the satchel.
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

  // Those of the tracks first.
  std::vector<Entity*> AllItems() const override;
  // Those that are fresh, and those that aren't.
  std::vector<Entity*> GetAllUnexhaustedItems() const;
  std::vector<Entity*> GetAllExhaustedOrDamagedItems() const;
  std::vector<Entity*> GetAllDamagedItems() const;
  int FreshItems(ItemTypes type) const;
  // Exhausted ones as well.
  int UndamagedSwords() const;

  KavonItemArea* GetItemArea() override { return satchel; }
  KavonItemArea& GetItemHome(const Entity& item) const override { return GetItemHome(ItemType(item)); }
  KavonItemArea& GetItemHome(ItemTypes type) const;
  ActionPtr GetHUDItemVFXAction(const Entity& item, std::string_view sequenceContext) override;
  // The key of the achievement when the player has an item of every type; else empty.
  std::string CollectorAchievement() const;

  // What birdsong may refresh, and how many of them.
  std::vector<Entity*> GetRefreshOptions() const;
  int GetRefreshAmount() const;
  int AdditionalDraws() override;
  // How many items are too many for the satchel in the evening, and the question for them.
  int GetItemsForDiscard() const;
  TargetMap GetSelectedItemsForDiscard() const;
  // How many more the satchel has room for; below zero when it holds too many.
  int OpenItemSlots() const;

  // ---- Relationships

  // The zones of a marker. Aid moves it up from the start, one at a time.
  static constexpr int HostileZone = 0;
  static constexpr int StartingZone = 1;
  static constexpr int AlliedZone = 4;

  // The marker, or none.
  Entity* GetRelationshipToken(Factions other) const;
  // 0 without a marker, although such a faction isn't hostile.
  int GetCurrentRelationshipZone(Factions other) const;
  // How often the player has to aid the faction within one turn to move its marker up; 10 where aid doesn't.
  int GetCurrentRelationshipThreshold(Factions other) const;
  // What reaching a zone scores.
  static int GetVPForZone(int zone);

  bool IsAlliedWith(Factions other) const override;
  bool IsHostileWith(Factions other) const override;
  Steps<ActionPtr> BecomeHostile(Factions other, UndoNode* parentUndoNode) override;

  // Joining an enemy makes peace with it.
  Steps<ActionPtr> FormCoalition(KavonPlayerEntity* partner, Entity* card, UndoNode* parent) override;
  Steps<ActionPtr> UndoCoalition(UndoNode* child) override;
  std::vector<Factions> FindAllCoalitionFactions() override;
  GameResultsEntry CreateGameResultsEntry() override;
  // The character, as the results call it in diagnosis.
  std::string WendrikName() const;

  // ---- What daylight offers

  // The abilities of the faction and of the character; or what a lesson allows of them, with the undo ability.
  std::vector<EntityID> GetPossibleDaylightAbilities() const;
  // Those that can be paid for now.
  std::vector<AbilityDefinition*> GetChoiceAbilities(const Context& context) const;

  // The cards of the hand, and of the discard pile, that match the pawn's clearing.
  std::vector<Entity*> GetCardsForAiding() const;
  std::vector<Entity*> GetCardsForSalvage() const;
  // One piece of each other faction there.
  std::vector<Entity*> GetPlayersToAid() const;
  // Of each faction there the warriors; its buildings and tokens only when it has none.
  std::vector<Entity*> GetOpponentPiecesForStrike() const;
  // The open quests that the fresh items complete in a clearing: the pawn's, unless another is given.
  std::vector<Entity*> GetAvailableQuestsToComplete(const Entity* location = nullptr) const;
  int CompletedQuests(Suits suit) const;

  // Each fresh hammer is a crafting piece of the suit of the pawn's clearing.
  bool CanCardBeCrafted(const Entity& card, const Entity* inLocation = nullptr, int withCraftingPieceDiff = 0) override;
  bool CanCraftExceptForItem() override;

  // ---- Movement: a boot a move, and one more into a hostile clearing

  std::vector<PieceTypes> GetValidMovePieces() override { return {PieceTypes::Pawn, PieceTypes::Warrior}; }
  bool RequireRuleToMove(KavonBoardNode&, KavonBoardNode&) override { return false; }
  std::vector<EntityID> GetNodesToMoveTo(KavonBoardNode& originEntity, int bonusBoots) override;
  // These mark every clearing next to the pawn with the boots that it takes, also one that is too dear.
  OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>> GetMoveTargetHighlights(
      const std::vector<KavonBoardNode*>& nodes, int bonusBoots) override;
  ReadOnlyAttributes GetMoveTargetHighlight(KavonBoardNode& node, int bonusBoots) override;
  HintTargetMap GetMoveTargetHighlightsOld(const std::vector<KavonBoardNode*>& nodes, int bonusBoots) override;

  // ---- Battle

  std::vector<Entity*> GetTargetsToBattle(const std::vector<Entity*>& extraNodes = {}) override;
  ActionPtr BattleCosts() override;
  // Its undamaged swords and the warriors of its ally, where the pawn stands.
  int BattleWarriorCount(const Entity& nodeToBattleIn, Factions againstFaction) override;
  bool HasMercenaries(Factions) override { return false; }
  // Whose warriors fight along in the battle in progress, when this player attacks; else none.
  KavonPlayerEntity* GetAlliedPlayer() const;
  ActionPtr OfferProtection(KavonPlayerEntity& defender) override;
  std::shared_ptr<PerformBattle> InstigatedResolution() override;
  KavonPlayerEntity* OverridePickingPlayerForPiecesToRemove(KavonPlayerEntity& target) override;

  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  // The question for so many of these items and warriors, which take the hits.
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

// Who takes a step back: the wanderer that is the node's ChosenEntity, as in the set-up; else the one whose turn it is.
WendrikPlayer& WandererOf(const UndoNode& node);

// Enters the seat of both wanderers, their abilities, and what takes back their steps.
void RegisterWendrik();

}  // namespace game
