#pragma once

#include "engine/pickers/target_response_queue.h"
#include "game/match/kavon_action.h"

namespace engine {
class UndoAbility;
}

namespace game {

// Pays for an ability and runs it. `target` is passed on to the ability. Usually it contains the answers that the
// player has given for the ability. If the ability can be neither undone nor canceled, the player can't undo any
// earlier step, either.
ActionPtr PayAndRun(AbilityDefinition& ability, Context context, Aim target);

// Runs the undo ability. Called when a question offers it next to other choices, and the player has chosen it.
ActionPtr RunUndoAbility(UndoAbility& undo, const Context& context);

// Runs the first ability of this type that a card has. Does nothing if the card has none. The card is
// `context->Target()`.
class RunAbilityWithType : public KavonAction {
 public:
  RunAbilityWithType(AbilityTypes type, TargetResponseQueue responses, KavonMatch& match)
      : KavonAction(match), type(type), responses(std::move(responses)) {}

 private:
  Steps<ActionPtr> execute() override;

  AbilityTypes type;
  TargetResponseQueue responses;
};

// Like RunAbilityWithType, but finds the ability by a trait. If it interrupts a battle, it is shown as an interruption.
class RunAbilityWithTrait : public KavonAction {
 public:
  RunAbilityWithTrait(CardTrait trait, KavonMatch& match) : KavonAction(match), trait(trait) {}

 private:
  Steps<ActionPtr> execute() override;

  CardTrait trait;
};

}  // namespace game
