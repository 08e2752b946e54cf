#include "game/factions/vessa/revealed_cards.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/factions/pieces.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/rules/undo_actions.h"

namespace game {
namespace {

std::vector<EntityID> listWith(const Entity& card, const Entity& holder, const ListKey<EntityID>& list) {
  std::vector<EntityID> ids = holder.GetAttributeValue(list, {});
  ids.push_back(card.entityID);
  return ids;
}

}  // namespace

Steps<ActionPtr> RevealCardCost::execute() {
  co_yield Each(chooseCard());
  succeeded = card != nullptr;
  if (!succeeded) co_return;

  co_yield Make<Move>(*card, *player.revealArea, match);
  if (ritual) {
    const auto entry = match.CreateNewUndoEntry(player, ritual);
    undoNode = &entry.node;
    co_yield entry.add;
  }
  co_yield undoNode->ChangeAttribute(KavonAttributes::ChosenTargets,
                                     listWith(*card, *undoNode, KavonAttributes::ChosenTargets));
  co_yield ChangeAttribute(player, KavonAttributes::RevealedHand,
                           listWith(*card, player, KavonAttributes::RevealedHand));
}

Steps<ActionPtr> RevealCardCost::chooseCard() {
  const Pieces matching = player.HandOfSuit(suit);
  if (matching.empty()) co_return;
  if (ritual && matching.size() == 1) {
    card = matching.front();
    co_return;
  }

  const auto pick = Make<SelectedFrom>(matching, match);
  pick->Ask(player, VessaPrompts::Reveal);
  pick->forced = false;
  pick->Has(KavonAttributes::StepTwoSelectionPhaseButton,
            {{player.entityID, ritual ? PhaseButtonTypes::Cancel : PhaseButtonTypes::Skip}});
  co_yield pick;
  if (pick->succeeded && std::ranges::count(matching, pick->targets.front()) > 0) card = pick->targets.front();
}

Steps<ActionPtr> TakeBackReveal(UndoNode* node) {
  VessaCultPlayer& cult = CultOf(*node);
  const Pieces cards = Noted(*node, KavonAttributes::ChosenTargets);
  co_yield MoveAll(cards, *cult.hand);
  co_yield ChangeAttribute(cult, KavonAttributes::RevealedHand,
                           Without(cult.GetAttributeValue(KavonAttributes::RevealedHand, {}), IDsOf(cards)));
}

Steps<ActionPtr> ReturnRevealed::execute() {
  co_yield FireEvent("PreReturnRevealed", match);
  const Pieces cards = player.revealArea->Children();
  co_yield MoveAll(cards, *player.hand);

  // Undoing the latest step must also reveal the cards again. So its ActionUndoID is replaced by that of
  // UndoReturnRevealed().
  //
  // This is only done if cards were revealed. Then the latest step is a ritual or a later step, and doesn't need its
  // old ActionUndoID. Otherwise it may be an older step, which needs its ActionUndoID to undo a change of the outcast.
  if (UndoNode* latest = GetLatestUndoNode(match); latest && !cards.empty()) {
    co_yield latest->ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::VessaCultReturnRevealed);
    UndoNode& undo = Create<UndoNode>(match, &player);
    co_yield undo.Add(latest);
    co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::VessaCultReturnRevealed);
    co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(cards));
  }
  co_yield FireEvent("PostReturnRevealed", match);
}

// Reveals the cards again that were returned to the hand in the evening. `node` is the step that the player undoes. If
// it is a ritual, the cards revealed for it stay in the hand, where they were before.
Steps<ActionPtr> UndoReturnRevealed(UndoNode* node) {
  const auto child = std::ranges::find_if(node->Children(), [](const Entity* one) {
    return one->GetAttributeValue(TCAttributes::ActionUndoID) == ActionUndoIDs::VessaCultReturnRevealed;
  });
  if (child == node->Children().end()) co_return;
  const Pieces cards =
      Without(Noted(**child, KavonAttributes::ChosenTargets), Noted(*node, KavonAttributes::ChosenTargets));
  co_yield AsSequence(MoveAll(cards, *CultOf(*node).revealArea), "UndoReturnRevealed");
}

}  // namespace game
