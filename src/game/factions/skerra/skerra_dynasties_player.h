#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/pickers/picker.h"
#include "game/entities/kavon_player_entity.h"
#include "game/factions/skerra/skerra_properties.h"

namespace game {

// Registers the class of the faction's player, and the functions that undo the faction's steps.
void RegisterSkerraDynasties();

// The decree faction. Each birdsong it adds cards to the four columns of its decree, and each daylight it must act once
// for every card there, in a clearing of the card's suit. When it can't, it falls into turmoil: the decree is discarded
// and the leader deposed. `deck` holds the leaders that have yet to serve, `discard` those that were deposed.
class SkerraDynastiesPlayer : public KavonPlayerEntity, public ISkerraPlayerProperties {
 public:
  SkerraDynastiesPlayer(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> settings, std::string entityName)
      : KavonPlayerEntity(match, std::move(settings), std::move(entityName)) {}
  SkerraDynastiesPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  // The columns of the decree, in the order in which they are resolved.
  static constexpr std::array Columns = {DecreeTypes::Recruit, DecreeTypes::Move, DecreeTypes::Battle,
                                         DecreeTypes::Build};

  KavonPlayArea* roosts = FindChild<KavonPlayArea>(*this, EntityNames::Roosts);
  KavonPlayArea* activeLeader = FindChild<KavonPlayArea>(*this, EntityNames::ActiveLeader);
  KavonPlayArea* recruitDecree = FindChild<KavonPlayArea>(*this, EntityNames::RecruitDecree);
  KavonPlayArea* moveDecree = FindChild<KavonPlayArea>(*this, EntityNames::MoveDecree);
  KavonPlayArea* battleDecree = FindChild<KavonPlayArea>(*this, EntityNames::BattleDecree);
  KavonPlayArea* buildDecree = FindChild<KavonPlayArea>(*this, EntityNames::BuildDecree);
  // The two bird cards that every leader has in the decree. Until a leader has put them there, they are children of the
  // player entity.
  Entity* vizierOne = nullptr;
  Entity* vizierTwo = nullptr;

  // ---- Functions that the base classes declare

  void Initialize() override;
  std::shared_ptr<PlayerSetupAction> GetSetupActions() override;
  ActionPtr GetBirdsongActions() override;
  ActionPtr GetDaylightActions() override;
  ActionPtr GetEveningActions() override;
  bool AtEndOfTurn() override;

  ExtraHits GetExtraHits(bool isAttacker, int warriorsInCombat) override;
  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes type) override;
  int AdditionalDraws() override;
  std::vector<Entity*> GetCraftingLocations() override { return GetActiveBuildings(BuildingTypes::Roost); }
  int GetCraftingVP(const Entity& card) override;

  KavonPlayerEntity& self() override { return *this; }
  KavonPlayArea& Roosts() override { return *roosts; }
  std::vector<Entity*> DecreeCards() override;

  // ---- The leader. If there is none, these functions log an error and return nullptr, false or 1.

  Entity* CurrentLeader() const;
  bool UsingLeader(const ArchetypeID& leader) const override;
  // Returns how many warriors a card in the recruit column of the decree places.
  int GetNumberToRecruit() const;

  // ---- The board

  bool HasRoostOnBoard() const;
  // Returns the clearings with a roost where the faction can place warriors. Empty if the supply has no warriors.
  std::vector<Entity*> GetPossibleRecruitNodes();
  // Returns the clearings where a roost can be built. `extraNodes` are treated as if the faction ruled them.
  std::vector<Entity*> GetPossibleBuildNodes(const std::vector<KavonBoardNode*>& extraNodes = {});

  // ---- The decree in birdsong

  // Returns the area of this column, or nullptr if the decree has no such column.
  KavonPlayArea* DecreePileForDecreeType(DecreeTypes column) const;
  // Returns the cards that were added to the decree this turn, in the order in which they were added.
  std::vector<Entity*> AssignedThisTurn() const;
  bool HasAssignedDecreeBirdCard() const;
  // Returns the cards of the hand that may be added to the decree, each with the columns to choose from. Only one bird
  // card may be added each turn.
  TargetMap GetDecreeAssignments(bool forced) const;
  // Returns the cards that may go back to the hand: from each column of the decree, the one that was added last this
  // turn.
  TargetMap GetDecreeCancellations() const;

  using CardsByColumn = OrderedMap<DecreeTypes, std::vector<Entity*>>;
  // Returns only the card that was added to the decree last this turn, under its column. Empty if there is none.
  CardsByColumn GroupedAssignedThisTurn() const;
  // Returns those of the given cards that couldn't be resolved on the board as it is now. The result has an entry for
  // every given column, even if it is empty.
  CardsByColumn GetBadDecreeAssignments(const CardsByColumn& assignments);

  // ---- The decree in daylight

  // The first column with a card that has yet to be resolved; Invalid when all are done.
  DecreeTypes GetNextAvailableDecree() const;
  // Returns the cards of a column that have yet to be resolved.
  std::vector<Entity*> GetAvailableCardsFromDecree(DecreeTypes column) const;
  // Like GetAvailableCardsFromDecree(), but returns only the cards that can be used in a clearing of `suit`.
  std::vector<Entity*> GetCardsFromDecreeValidForSuit(DecreeTypes column, Suits suit) const;
  // Returns what a card of the column could act on, whatever its suit: clearings to recruit or build in, warriors to
  // move, pieces to attack.
  std::vector<Entity*> GetAvailablePlaysForDecree(DecreeTypes column);
  // Like GetAvailablePlaysForDecree(), but returns only those for which the column has a card of a matching suit left.
  // Each comes with the cards to choose from.
  TargetMap GetDecreeSelections(DecreeTypes column);
  // Returns what the player may do besides resolving the decree: use cards, use abilities of the faction, and undo a
  // step.
  TargetMap GetDaylightAbilities(Context& context);

 private:
  void findViziers();
};

// Returns which column of the decree `area` is, or Invalid for any other entity.
DecreeTypes ColumnOf(const Entity& area);
// Returns the suit of the clearing where a play takes place. `play` is that clearing, or a piece in it.
Suits SuitOfPlay(const Entity& play);
// Returns the roost in the clearing, whichever of the two factions with roosts owns it, or nullptr.
Entity* RoostIn(const Entity& clearing);
// Returns a tag that shows the icon of a suit in a text. Empty for Suits::Invalid.
std::string FancySuitStr(Suits suit);

}  // namespace game
