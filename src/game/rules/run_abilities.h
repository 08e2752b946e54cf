#pragma once

#include "engine/pickers/target_response_queue.h"
#include "game/match/kavon_action.h"

namespace engine {
class UndoAbility;
}

namespace game {

// Pays for an ability and runs it on that target, which is mostly the queue of what the player chose for it. An ability
// that can't be taken back makes all steps before it final.
ActionPtr PayAndRun(AbilityDefinition& ability, Context context, Aim target);

// What a question runs that offers to take back a step beside its own choices, when the player chose that.
ActionPtr RunUndoAbility(UndoAbility& undo, const Context& context);

// Runs the first ability of that type which the target of its context has: a card. One without does nothing.
class RunAbilityWithType : public KavonAction {
 public:
  RunAbilityWithType(AbilityTypes type, TargetResponseQueue responses, KavonMatch& match)
      : KavonAction(match), type(type), responses(std::move(responses)) {}

 private:
  Steps<ActionPtr> execute() override;

  AbilityTypes type;
  TargetResponseQueue responses;
};

// The same by a trait of the ability. One that interrupts a battle is shown as such.
class RunAbilityWithTrait : public KavonAction {
 public:
  RunAbilityWithTrait(CardTrait trait, KavonMatch& match) : KavonAction(match), trait(trait) {}

 private:
  Steps<ActionPtr> execute() override;

  CardTrait trait;
};

}  // namespace game
