/*
 * Offers undo as an ability and carries it out. The methods that add it to a selection, and its
 * cost, all depend on undoIsAvailable(). Action() takes the latest node, moves it to the redo
 * entity, and then yields the undo actions of the game, of the ability that the node names, and of
 * the node itself. The order matters, as each yielded action runs before the next is requested.
 */
#include "engine/undo/undo_ability.h"

#include <algorithm>

#include "engine/actions/cost_action.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_node.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/selection_targets.h"

namespace engine {

const foundation::AbilityID UndoAbility::AbilityID("80908100-1769-4817-8b24-242393803ab3");

UndoAbility::UndoAbility(IHasUndoableActions& match)
    : AbilityDefinition(match.self(), "UndoAbility", nullptr), matchWithUndos(match) {}

UndoAbility::UndoAbility(IHasUndoableActions& match, const SerializedEntity& stored, Entity* parent)
    : AbilityDefinition(match.self(), stored, parent), matchWithUndos(match) {}

// Undo needs a stack with at least one node and the consent of the game. A null player skips the
// test for computer players, but the game still gets to see the null.
bool UndoAbility::undoIsAvailable(PlayerEntity* selectingPlayer) const {
  const Entity* stack = matchWithUndos.GetUndoEntity();
  return stack && !stack->Children().empty() && !(selectingPlayer && selectingPlayer->IsAI()) &&
         matchWithUndos.GameSpecificUndoIsAvailable(selectingPlayer);
}

UndoAbility* UndoAbility::GetUndoForSelection(PlayerEntity* selectingPlayer) {
  return undoIsAvailable(selectingPlayer) ? this : nullptr;
}

void UndoAbility::AddUndoToSelection(TargetMap& targets, PlayerEntity* selectingPlayer) {
  if (!undoIsAvailable(selectingPlayer)) return;
  // Targets() takes a non-const reference, so the context needs a variable of its own.
  Context context(*this);
  targets[entityID] = Targets(context);
}

void UndoAbility::AddUndoToSelection(std::vector<std::shared_ptr<ReadOnlyAttributes>>& buttons,
                                     PlayerEntity* selectingPlayer, const ReadOnlyAttributes& extraAttributes) {
  // Calling this twice for the same list leaves one button, since a button that already carries
  // this ability's ID is recognized.
  const bool isThere = std::ranges::any_of(buttons, [&](const std::shared_ptr<ReadOnlyAttributes>& button) {
    return button->GetAttributeValue(TCAttributes::UndoAbility) == entityID;
  });
  if (isThere || !undoIsAvailable(selectingPlayer)) return;
  auto button = Make<MutableAttributes>();
  button->SetAttribute(TCAttributes::UndoAbility, entityID);
  button->UpdateWith(extraAttributes);
  buttons.push_back(button);
}

// The step lists no valid targets. What is undone doesn't depend on a choice, because Action()
// finds the node itself.
std::vector<std::shared_ptr<TargetInformation>> UndoAbility::Targets(Context&) {
  auto target = Make<EntityListTargetInformation>();
  target->selected = false;
  target->numberToSelect = 1;
  target->targetPrompt = Make<LocalizableTextVariables>("undoAbility.prompt");
  return {target};
}

std::shared_ptr<CostAction> UndoAbility::Cost(const Context&) {
  // Availability is tested when the cost is requested, not when it is paid, and without regard to
  // who pays.
  return Make<BoolAction>(undoIsAvailable(nullptr), match);
}

Steps<ActionPtr> UndoAbility::Action(Context context) {
  UndoNode* node = GetLatestUndoNode(matchWithUndos);
  if (!node) co_return;  // An answer may name the ability although it wasn't offered.
  // The undo is credited to the player of the active account, whatever the context says.
  PlayerEntity* player = match.GetPlayerEntity(match.activeAccountID);
  // The node's ability is looked up before the node moves, and the steps below keep using these
  // two variables. Asking for the latest node again after the move could give an older one.
  IAbilityDefinitionWithUndo* ability = node->UndoAbility();

  co_yield Make<Move>(*node, *matchWithUndos.GetRedoEntity(), match);
  co_yield Each(matchWithUndos.GameSpecificUndoBehavior(player, node));
  // A node may have no ability of this kind. Then only the game's and the node's own actions undo
  // the step.
  if (ability) {
    co_yield Each(ability->Undo(node, context));
  }
  co_yield Each(node->ActionNodeUndoActs());
  co_yield Each(matchWithUndos.AfterUndo(player, node));
  // Fired last, so that whatever listens finds the undo complete, with the player as "Target".
  co_yield WithContext(FireEvent("UndoAbilityPlayed", match), context.Where("Target", player->entityID));
}

}  // namespace engine
