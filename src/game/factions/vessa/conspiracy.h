#pragma once

#include "game/factions/pieces.h"
#include "game/factions/vessa/cult_ability.h"

namespace game {

// An ability of the cult in birdsong, which spends acolytes to act on a piece in a clearing of the outcast suit. The
// acolytes are only paid when the conspiracy is carried out. If the player cancels the conspiracy before that, it costs
// nothing.
//
// The attribute Cost only shows the price to players. The price that is paid is always calculated again.
class Conspiracy : public CultAbility, public IResumableAbility {
 public:
  Conspiracy(KavonMatch& match, const AbilityID& id, std::string name, int acolyteCost);
  Conspiracy(KavonMatch& match, const SerializedEntity& stored, Entity* parent) : CultAbility(match, stored, parent) {}

  virtual int BaseAcolyteCost() const = 0;
  // Returns BaseAcolyteCost(), or one less while OutcastType() is Hated.
  int RequiredAcolytes() const;

  CostPtr Cost(const Context& context) final;
  TargetInformations Targets(Context& context) final;
  Steps<ActionPtr> Action(Context context) final;
  // Does nothing when a match is resumed that was left during a conspiracy. The caller, ReconnectActions(), finishes
  // all that can be left to do: the battle of a crusade, and reactions to the conspiracy.
  Steps<ActionPtr> Resume() override { co_return; }

 protected:
  virtual const char* prompt() const = 0;
  // Returns the pieces in an outcast clearing that the conspiracy can act on.
  virtual Pieces targetsIn(KavonBoardNode& clearing) const = 0;
  // Returns whether this clearing is reason enough to offer the conspiracy.
  virtual bool isPossibleIn(KavonBoardNode& clearing) const { return !targetsIn(clearing).empty(); }
  // Carries out the conspiracy. `target` is a piece on the board.
  virtual Steps<ActionPtr> conspire(Entity* target) = 0;

  // Pays for the conspiracy with warriors from `acolytes`, which go to the supplies of their owners. The cult's own
  // warriors are paid first. `undo` is nullptr if the step can't be undone.
  Steps<ActionPtr> payAcolytes(UndoNode* undo) const;
  // Counts the conspiracies of this turn. The third one is an achievement.
  Steps<ActionPtr> countConspiracy(UndoNode* undo) const;
  // Undoes payAcolytes() and countConspiracy(). Warriors that the conspiracy took from the supply must already be back
  // there.
  Steps<ActionPtr> refund(UndoNode* node) const;
  // Returns `warrior` if it is in its owner's supply. Otherwise returns another warrior from this supply, because all
  // warriors of a faction are equal. If the supply is empty, returns `warrior` anyway.
  //
  // `warrior` may be missing in the supply because a later step placed it on the board, and undoing that step returned
  // another warrior.
  static Entity& fromSupply(Entity& warrior);
};

// Updates the attribute Cost of each conspiracy, after the outcast has changed.
Steps<ActionPtr> SetConspiracyCosts(VessaCultPlayer* cult);

}  // namespace game
