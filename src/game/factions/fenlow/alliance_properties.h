#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/enums.h"

namespace game {

class KavonBoardNode;
class KavonPlayArea;
class KavonPlayerEntity;

// A player with sympathy and bases: the insurgents, or the automated opponent that replaces them. Most rules are the
// same for both. These functions provide what differs.
class IAlliancePlayerProperties {
 public:
  virtual ~IAlliancePlayerProperties() = default;

  virtual KavonPlayerEntity& self() = 0;

  // Returns the supporter cards that can be spent on a clearing of this suit, in the order in which they are spent,
  // bird cards last. The automated opponent returns an empty list, because it spends none.
  virtual std::vector<Entity*> SupportersFor(Suits /*suit*/) const { return {}; }

  // Return how many supporters the next sympathy token costs in this clearing, and how many points it scores there.
  virtual int CostOfSpreadingSympathy(const Entity& nodeToSpreadTo) = 0;
  virtual int GetVPForSpreadingSympathy(const Entity& nodeToSpreadTo) = 0;

  // A player who causes outrage has to give up a card that matches the clearing. OutrageCardDestination() returns the
  // area that receives the card. If the player has no such card, OutrageNoCardAction() compensates self().
  virtual Entity& OutrageCardDestination(Entity& forCard) = 0;
  virtual ActionPtr OutrageNoCardAction() = 0;
};

// Functions that the insurgents and their automated counterpart share.
namespace IAlliancePlayerPropertiesUtils {

// Creates the warriors, bases, sympathy tokens and abilities for a new game. This doesn't set the costs, points and
// draws of the tracks. The caller has to do so with SetTrack().
void CommonAllianceInitialize(IAlliancePlayerProperties& alliance);

Entity& GetRemoveDestination(IAlliancePlayerProperties& alliance, Entity& piece, KavonPlayerEntity& causePlayer);
KavonPlayArea* SupplyForBuildingType(IAlliancePlayerProperties& alliance, BuildingTypes type);
// Removes the pieces that are lost to hits. If `interactive` is false, the player isn't asked which ones, and loses
// sympathy tokens before a base.
Steps<ActionPtr> GetDamageActions(IAlliancePlayerProperties* alliance, int damageAmt, Entity* source,
                                  Entity* nodeWhereBattleWas, bool interactive);

// Returns the clearings in which the seat may place the next sympathy token and can pay for it, in the order of the
// board. While there is no sympathy on the board, `requireNextToSympathy` has no effect.
std::vector<KavonBoardNode*> GetAvailableNodesForSympathy(IAlliancePlayerProperties& alliance,
                                                          bool requireNextToSympathy);
// Returns whether another faction has three or more warriors in the clearing, which makes sympathy more expensive.
bool IsUnderMartialLaw(IAlliancePlayerProperties& alliance, const Entity& node);

// Implements KavonPlayerEntity::Outrage(). The action makes `cause` give up a card that matches the clearing, if
// possible.
ActionPtr Outrage(IAlliancePlayerProperties& alliance, KavonPlayerEntity& cause, KavonBoardNode& node, bool isResume);

}  // namespace IAlliancePlayerPropertiesUtils

}  // namespace game
