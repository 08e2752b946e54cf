#include "game/turn/reconnect.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/entities/ability.h"
#include "engine/pickers/target_picker.h"
#include "game/attributes.h"
#include "game/battle/battle.h"
#include "game/board/kavon_board.h"
#include "game/content/ability_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/records/playmat_records.h"
#include "game/rules/ability_triggers.h"
#include "game/setup/faction_utils.h"
#include "game/turn/checkpoints.h"
#include "runtime/log.h"

namespace game::ReconnectablePhaseUtils {
namespace {

// Returns whether the battle has been paid for. Older saves don't record this. In them, only a battle that a wanderer
// began with its own ability may still be unpaid.
bool isPaid(const CombatInfo& battle, const KavonPlayerEntity& player) {
  const auto* ability = dynamic_cast<const AbilityDefinition*>(
      FindEntity(player.match, player.GetAttributeValue(KavonAttributes::ChosenAbility)));
  return battle.isPaid || battle.serverPhase > ServerPhases::PayBattleCosts || !ability ||
         ability->GetAbilityID() != abilities::WendrikBattleAbility;
}

bool isResolvingBattleDecree(const KavonPlayerEntity& player) {
  const Entity* card = FindEntity(player.match, player.GetAttributeValue(KavonAttributes::ChosenCardForExhausting));
  return card && card->Parent() && card->Parent() == player.GetChild(EntityNames::BattleDecree);
}

std::vector<KavonPlayerEntity*> whoOwesThreeItems(const KavonMatch& match) {
  const auto isMarked = [](const Entity* entity) {
    return entity->GetAttributeValue(KavonAttributes::DamageThreeItems, false);
  };
  std::vector<KavonPlayerEntity*> marked;
  std::ranges::copy_if(match.players, std::back_inserter(marked), isMarked);
  if (!marked.empty() || !isMarked(match.playmat)) return marked;

  // Old saved games have the attribute DamageThreeItems on the playmat instead of on a player. Then the first wanderer
  // has to damage the items.
  for (Factions faction : {Factions::Wendrik, Factions::Wendbot}) {
    if (KavonPlayerEntity* wanderer = match.GetPlayerForFaction(faction)) return {wanderer};
  }
  return {};
}

}  // namespace

bool IsMidAbility(const KavonPlayerEntity& player) {
  return static_cast<bool>(player.GetAttributeValue(KavonAttributes::ChosenAbility));
}

bool IsMidScript(const KavonPlayerEntity& player) {
  return FactionUtils::IsTickwellFaction(player.faction) && player.CurrentTurnLocation() != Checkpoints::TurnStart;
}

Steps<ActionPtr> ReconnectActions(KavonPlayerEntity* player) {
  if (!IsMidAbility(*player)) co_return;
  const EntityID chosen = player->GetAttributeValue(KavonAttributes::ChosenAbility);
  // Wanderers may still have to damage items. If the player was crafting a favor card, this must wait until the card
  // has removed the remaining pieces. Resume() then does both.
  if (!player->GetAttributeValue(KavonAttributes::ChosenCraftCard)) co_yield Each(ReconnectDamageThreeActions(player));
  co_yield Each(ReconnectCombat(player));

  auto* ability = dynamic_cast<AbilityDefinition*>(FindEntity(player->match, chosen));
  if (auto* resumable = dynamic_cast<IResumableAbility*>(ability)) {
    co_yield Each(resumable->Resume());
  } else if (ability) {
    LogError("{}: Trying to resume ability {} without implementation!", player->ToString(), chosen.ToString());
  } else {
    LogError("{}: KavonAbilityDefinition was null for ChosenAbility ID on reconnect", player->ToString());
  }
  co_yield ChangeAttribute(*player, KavonAttributes::ChosenAbility, EntityID());
  if (!ability || player->CurrentTurnLocation() == Checkpoints::GameOver) co_return;
  // The field hospital and the other reactions may both cost the player a card, so their order matters. The field
  // hospital comes first, as it does after an ability that wasn't interrupted.
  co_yield Each(player->DeferredFieldHospital());
  co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(*player, {.saveGame = true});
}

Steps<ActionPtr> ReconnectCombat(KavonPlayerEntity* player) {
  KavonMatch& match = player->match;
  if (CurrentBattlePhase(match) == ServerPhases::None) co_return;
  const CombatInfo record = *match.GetCombatDetails();
  if (!isPaid(record, *player)) {
    // If the battle stayed on record, the next battle would take over its defender.
    co_yield ForgetBattle(match);
    co_return;
  }

  const auto battle = Make<Battle>(match, /*payBattleCost=*/false, /*reportLog=*/false);
  const Entity* piece = FindEntity(match, record.pieceAttacked);
  battle->isFought = !piece || !dynamic_cast<KavonBoardNode*>(piece->Parent());
  if (battle->isFought) {
    LogWarning("The battle to resume is over, as its piece isn't on the board: {}", record.ToString());
  }
  co_yield battle;
}

Steps<ActionPtr> ReconnectOpenCombat(KavonPlayerEntity* player) {
  if (!IsMidAbility(*player) && !isResolvingBattleDecree(*player)) co_yield Each(ReconnectCombat(player));
}

Steps<ActionPtr> ReconnectDamageThreeActions(KavonPlayerEntity* source) {
  for (KavonPlayerEntity* wanderer : whoOwesThreeItems(source->match)) {
    co_yield Each(wanderer->DamageThreeItems(source, /*isRevolt=*/false));
  }
}

}  // namespace game::ReconnectablePhaseUtils
