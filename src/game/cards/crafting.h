#pragma once

#include <string>
#include <vector>

#include "game/match/kavon_action.h"

namespace engine {
class SequenceHelper;
}

namespace game {

class KavonGameLog;

// The current player crafts a card of the hand, which must be one that CanCardBeCrafted(): exhausts the pieces that it
// costs, and then keeps the card, trades it for an item and points, or has its favour clear the clearings of a suit.
class Craft : public KavonAction {
 public:
  // The undo node learns what UndoCraft() has to know. A favour can't be taken back, and needs none.
  Craft(Entity& card, UndoNode* parentUndoNode, KavonMatch& match)
      : KavonAction(match), card(card), parentUndoNode(parentUndoNode) {}

 private:
  friend ActionPtr ResumeFavorCraft(KavonPlayerEntity& player);

  Steps<ActionPtr> execute() override;

  Entity& card;
  UndoNode* parentUndoNode;
};

// Goes on with the favour card that the player was crafting when the match was left: nothing is paid again, and only
// the clearings that are left are cleared. Does nothing when there is none.
ActionPtr ResumeFavorCraft(KavonPlayerEntity& player);

// Takes back the craft that is noted down on the node.
Steps<ActionPtr> UndoCraft(UndoNode* node);

// Tells the sequence of a craft that the card and its item seem to come from that place.
void RemapMoveAnimations(SequenceHelper& sequence, const Entity& card, const Entity* vfxLocator,
                         KavonPlayerEntity& player);

}  // namespace game
