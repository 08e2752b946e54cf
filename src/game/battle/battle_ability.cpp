/*
 * Makes a battle available as an ability of the player. One list, GetTargetsToBattle(), serves
 * both as the condition in Cost and as the choices in Targets, so the ability can be paid for
 * exactly when there is a piece to choose. Action then starts a Battle with the chosen piece as
 * its target.
 */
#include "game/battle/battle_ability.h"

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/pickers/target_picker.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/battle/battle.h"
#include "game/entities/ai_judgement.h"

namespace game {

CostPtr BattleAbility::Cost(const Context&) { return BoolCost(!Player().GetTargetsToBattle().empty(), match); }

TargetInformations BattleAbility::Targets(Context&) {
  return BuildEntityListTI(Player().GetTargetsToBattle(), "kavon.varne.abilities.OstrelBryxAbilities.BattleAbility");
}

Steps<ActionPtr> BattleAbility::Action(Context context) {
  if (Entity* piece = GetAbilityEntityTarget(context)) {
    KavonPlayerEntity& player = Player();
    // The action is charged before the battle starts, and the battle itself is created with
    // payBattleCost false.
    if (player.decrementRemainingActionsInBattle) {
      co_yield Make<ModifyAttribute>(player, KavonAttributes::RemainingActions, -1);
    }
    co_yield SetChosenAbility();
    co_yield FireEvent("PostBattleLocationSelected", match);
    co_yield Targeting(Make<Battle>(match, /*payBattleCost=*/false, /*reportLog=*/true), *piece);
  }
  // Outside the condition, so the chosen ability is also cleared when no piece was targeted.
  co_yield ClearChosenAbility();
}

std::shared_ptr<AIChoice> BattleAbility::Evaluate(const KavonAIChoiceContext& context) {
  return context.player.aiProfile->EvaluateBattle(*this, context);
}

}  // namespace game
