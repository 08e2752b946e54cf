#pragma once

#include "game/factions/pieces.h"
#include "game/factions/vessa/cult_ability.h"

namespace game {

// What the cult does in birdsong: it spends acolytes on a piece in a clearing of the outcast suit. The price is paid
// among the steps of the conspiracy, so one that is called off costs nothing.
//
// The Cost attribute shows the price to players. What is paid is always worked out anew.
class Conspiracy : public CultAbility, public IResumableAbility {
 public:
  Conspiracy(KavonMatch& match, const AbilityID& id, std::string name, int acolyteCost);
  Conspiracy(KavonMatch& match, const SerializedEntity& stored, Entity* parent) : CultAbility(match, stored, parent) {}

  virtual int BaseAcolyteCost() const = 0;
  // One less while the outcast is hated.
  int RequiredAcolytes() const;

  CostPtr Cost(const Context& context) final;
  TargetInformations Targets(Context& context) final;
  Steps<ActionPtr> Action(Context context) final;
  // The reactions to a conspiracy follow in a resumed match as they do after any ability.
  Steps<ActionPtr> Resume() override { co_return; }

 protected:
  virtual const char* prompt() const = 0;
  // What can be chosen in an outcast clearing, and whether that is reason enough to offer the conspiracy.
  virtual Pieces targetsIn(KavonBoardNode& clearing) const = 0;
  virtual bool isPossibleIn(KavonBoardNode& clearing) const { return !targetsIn(clearing).empty(); }
  // The conspiracy itself. The target stands on the board.
  virtual Steps<ActionPtr> conspire(Entity* target) = 0;

  // The acolytes go to their supply, the cult's own first. A step that can be taken back has a node.
  Steps<ActionPtr> payAcolytes(UndoNode* undo) const;
  // The third of a turn is an achievement.
  Steps<ActionPtr> countConspiracy(UndoNode* undo) const;
  // Takes back both. Whatever the conspiracy took from the supply must be back there.
  Steps<ActionPtr> refund(UndoNode* node) const;
  // The warrior, if it still waits in its owner's supply. Else one that has taken its place there: steps that are taken
  // back don't mind which of them goes where.
  static Entity& fromSupply(Entity& warrior);
};

// Brings the Cost of each conspiracy into line with the outcast.
Steps<ActionPtr> SetConspiracyCosts(VessaCultPlayer* cult);

}  // namespace game
