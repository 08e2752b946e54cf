#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/enums.h"

namespace game {

class KavonBoardNode;
class KavonPlayArea;
class KavonPlayerEntity;

// A seat with sympathy and bases: the insurgents, or the automated opponent that stands for them. The rules that both
// follow ask here wherever the two differ.
class IAlliancePlayerProperties {
 public:
  virtual ~IAlliancePlayerProperties() = default;

  virtual KavonPlayerEntity& self() = 0;

  // The supporters that can be spent on a clearing of that suit, in the order in which they are: birds last. The
  // automated opponent has none, and needs none.
  virtual std::vector<Entity*> SupportersFor(Suits /*suit*/) const { return {}; }

  // How many supporters the next sympathy token costs in that clearing, and what it scores there.
  virtual int CostOfSpreadingSympathy(const Entity& nodeToSpreadTo) = 0;
  virtual int GetVPForSpreadingSympathy(const Entity& nodeToSpreadTo) = 0;

  // Where a card goes that outrage has won, and what makes up for it when the culprit has none to give.
  virtual Entity& OutrageCardDestination(Entity& forCard) = 0;
  virtual ActionPtr OutrageNoCardAction() = 0;
};

// What both seats answer alike.
namespace IAlliancePlayerPropertiesUtils {

// Makes the warriors, bases, sympathy tokens and abilities of a new game. The tables of the tracks are the seat's own.
void CommonAllianceInitialize(IAlliancePlayerProperties& alliance);

Entity& GetRemoveDestination(IAlliancePlayerProperties& alliance, Entity& piece, KavonPlayerEntity& causePlayer);
KavonPlayArea* SupplyForBuildingType(IAlliancePlayerProperties& alliance, BuildingTypes type);
// Without `interactive` nobody is asked: sympathy falls before a base.
Steps<ActionPtr> GetDamageActions(IAlliancePlayerProperties* alliance, int damageAmt, Entity* source,
                                  Entity* nodeWhereBattleWas, bool interactive);

// The clearings that the next sympathy token may go to and that the seat can pay for, in the order of the board. The
// first token on the map needs no neighbour.
std::vector<KavonBoardNode*> GetAvailableNodesForSympathy(IAlliancePlayerProperties& alliance,
                                                          bool requireNextToSympathy);
// Whether three or more warriors of one other faction stand there, which makes sympathy dearer.
bool IsUnderMartialLaw(IAlliancePlayerProperties& alliance, const Entity& node);

// What KavonPlayerEntity::Outrage answers: the culprit hands over a card that matches the clearing.
ActionPtr Outrage(IAlliancePlayerProperties& alliance, KavonPlayerEntity& cause, KavonBoardNode& node, bool isResume);

}  // namespace IAlliancePlayerPropertiesUtils

}  // namespace game
