#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/pickers/picker.h"
#include "game/entities/kavon_player_entity.h"
#include "game/factions/skerra/skerra_properties.h"

namespace game {

// Enters the seat of the faction, and what takes back its steps.
void RegisterSkerraDynasties();

// The faction of the decree. Each birdsong it adds cards to four columns, and each daylight it must act once for every
// card there, in a clearing of the card's suit. When it can't, it falls into turmoil: the decree is discarded and the
// leader deposed. `deck` holds the leaders that have yet to serve, `discard` those that were deposed.
class SkerraDynastiesPlayer : public KavonPlayerEntity, public ISkerraPlayerProperties {
 public:
  SkerraDynastiesPlayer(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> settings, std::string entityName)
      : KavonPlayerEntity(match, std::move(settings), std::move(entityName)) {}
  SkerraDynastiesPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  // The columns, in the order in which they are resolved.
  static constexpr std::array Columns = {DecreeTypes::Recruit, DecreeTypes::Move, DecreeTypes::Battle,
                                         DecreeTypes::Build};

  KavonPlayArea* roosts = FindChild<KavonPlayArea>(*this, EntityNames::Roosts);
  KavonPlayArea* activeLeader = FindChild<KavonPlayArea>(*this, EntityNames::ActiveLeader);
  KavonPlayArea* recruitDecree = FindChild<KavonPlayArea>(*this, EntityNames::RecruitDecree);
  KavonPlayArea* moveDecree = FindChild<KavonPlayArea>(*this, EntityNames::MoveDecree);
  KavonPlayArea* battleDecree = FindChild<KavonPlayArea>(*this, EntityNames::BattleDecree);
  KavonPlayArea* buildDecree = FindChild<KavonPlayArea>(*this, EntityNames::BuildDecree);
  // The two bird cards that serve every leader. Without one they wait beneath the seat itself.
  Entity* vizierOne = nullptr;
  Entity* vizierTwo = nullptr;

  // ---- What every seat answers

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

  // ---- The leader. Whoever asks expects one: where there is none, an error is logged.

  Entity* CurrentLeader() const;
  bool UsingLeader(const ArchetypeID& leader) const override;
  // How many warriors a card of the recruit column places.
  int GetNumberToRecruit() const;

  // ---- The board

  bool HasRoostOnBoard() const;
  // The clearings of the roosts; none while the supply has no warrior.
  std::vector<Entity*> GetPossibleRecruitNodes();
  // Where a roost can be built. The extra nodes count as if the faction ruled them.
  std::vector<Entity*> GetPossibleBuildNodes(const std::vector<KavonBoardNode*>& extraNodes = {});

  // ---- The decree in birdsong

  // None for what is no column of this faction.
  KavonPlayArea* DecreePileForDecreeType(DecreeTypes column) const;
  // The cards that were added this birdsong, in that order.
  std::vector<Entity*> AssignedThisTurn() const;
  bool HasAssignedDecreeBirdCard() const;
  // The cards of the hand that may be added, each with the columns to choose from. Only one a turn may be a bird.
  TargetMap GetDecreeAssignments(bool forced) const;
  // The cards that may be taken back to the hand: of each column the one that was added last this birdsong.
  TargetMap GetDecreeCancellations() const;

  using CardsByColumn = OrderedMap<DecreeTypes, std::vector<Entity*>>;
  // The card that was added last, if any, under its column.
  CardsByColumn GroupedAssignedThisTurn() const;
  // Those of the cards that couldn't be resolved on the board as it is. Every column that is given is answered.
  CardsByColumn GetBadDecreeAssignments(const CardsByColumn& assignments);

  // ---- The decree in daylight

  // The first column with a card that has yet to be resolved; Invalid when all are done.
  DecreeTypes GetNextAvailableDecree() const;
  // The cards of a column that have yet to be resolved; and those of them that fit a clearing of that suit.
  std::vector<Entity*> GetAvailableCardsFromDecree(DecreeTypes column) const;
  std::vector<Entity*> GetCardsFromDecreeValidForSuit(DecreeTypes column, Suits suit) const;
  // What a card of the column could act on, whatever its suit: clearings to recruit or build in, warriors to move,
  // pieces to attack.
  std::vector<Entity*> GetAvailablePlaysForDecree(DecreeTypes column);
  // Those plays for which the column has a card left, each with the cards to choose from.
  TargetMap GetDecreeSelections(DecreeTypes column);
  // What the player may do beside the decree: cards, abilities of the faction, and taking back a step.
  TargetMap GetDaylightAbilities(Context& context);

 private:
  void findViziers();
};

// The column that an area of the decree is; Invalid for any other entity.
DecreeTypes ColumnOf(const Entity& area);
// The suit that counts for a play: that of the clearing, or of the clearing where the piece stands.
Suits SuitOfPlay(const Entity& play);
// The roost that stands there, of either faction that has them; or none.
Entity* RoostIn(const Entity& clearing);
// The icon of a suit in the faction's prompts.
std::string FancySuitStr(Suits suit);

}  // namespace game
