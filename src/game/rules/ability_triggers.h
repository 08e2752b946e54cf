#pragma once

#include "engine/pickers/target_response_queue.h"
#include "game/match/kavon_action.h"

namespace game {

// Runs the first ability of that type which a card has, on what the player chose for it. Cards without one do nothing.
ActionPtr RunAbilityWithType(AbilityTypes type, Entity& card, TargetResponseQueue responses, KavonMatch& match);

// Runs the first ability with that trait which the target of its context has. One that interrupts a battle is shown as
// such.
class RunAbilityWithTrait : public KavonAction {
 public:
  RunAbilityWithTrait(CardTrait trait, KavonMatch& match) : KavonAction(match), trait(trait) {}

 private:
  Steps<ActionPtr> execute() override;

  CardTrait trait;
};

// What must follow whatever may have removed pieces.
namespace AbilityTriggerUtils {

struct TriggerOptions {
  bool saveGame = false;
  bool skipOstrelKeepFieldHospital = false;
  bool isResume = false;
};
// The reactions that are pending, in their order: the cult's fear, outrage, the hospital at the keep, lost trade posts.
// The player is the one who acted.
ActionPtr PostRemoveAbilityTriggers(KavonPlayerEntity& player, TriggerOptions options = {});

// Whether what the player did can still be taken back: not while others have yet to react to it.
bool RemoveAbilityCanUndo(const KavonPlayerEntity& player);

}  // namespace AbilityTriggerUtils

}  // namespace game
