#include "game/rules/ability_triggers.h"

#include <algorithm>

#include "engine/actions/decorators.h"
#include "engine/actions/sequence.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/match/presentation_names.h"
#include "game/match/save_game_action.h"
#include "game/records/playmat_records.h"
#include "game/setup/faction_utils.h"

namespace game::AbilityTriggerUtils {
namespace {

// Returns the players who may owe outrage after an action of `player`. Usually, this is only `player`. After an action
// of the insurgents, it may be any player, because the defender in their battle may have removed sympathy.
std::vector<KavonPlayerEntity*> playersInOutrage(KavonPlayerEntity& player) {
  if (FactionUtils::KindOf(player.faction) == Factions::FenlowAlliance) return player.match.players;
  return {&player};
}

// Lost trade posts cost funds. The trading player has a choice when the funds are of several factions.
bool mustChooseFunds(const KavonPlayerEntity& ebbling) {
  const Entity* box = ebbling.GetChild(EntityNames::Funds);
  if (!box) return false;
  const std::vector<Entity*>& funds = box->Children();
  return std::ranges::any_of(funds, [&](Entity* fund) { return Faction(*fund) != Faction(*funds.front()); });
}

Steps<ActionPtr> settle(KavonPlayerEntity* player, TriggerOptions options) {
  KavonMatch& match = player->match;
  if (options.saveGame) {
    co_yield Make<SaveGameAction>(*player, KavonPlayerEntity::SaveOptions{.clearDisplayActions = true});
  }
  // Reactions that are still pending when somebody wins don't matter any more.
  if (match.WinnerExists()) co_return;

  const SequenceHelper sequence(SequenceNames::PostResolveAbility, match);
  co_yield sequence.Start();
  if (KavonPlayerEntity* cult = match.GetPlayerForFaction(Factions::VessaCult)) {
    co_yield Each(cult->SettleLosses());
  }
  co_yield sequence.Stop();

  for (KavonPlayerEntity* guilty : playersInOutrage(*player)) {
    co_yield Each(guilty->CheckOutrage(options.isResume));
  }
  if (match.WinnerExists()) co_return;

  KavonPlayerEntity* ostrel = match.GetPlayerForFaction(Factions::OstrelBryx);
  if (ostrel && !options.skipOstrelKeepFieldHospital && FactionUtils::KindOf(player->faction) != Factions::OstrelBryx &&
      match.playmat->GetAttributeValue(KavonAttributes::FieldHospitalAtKeep, false)) {
    co_yield Each(ostrel->SettleLosses());
  }

  KavonPlayerEntity* ebbling = match.GetPlayerForFaction(Factions::EbblingCompany);
  if (!ebbling || ebbling->GetAttributeValue(KavonAttributes::EbblingLostTradePosts, {}).empty()) co_return;
  KavonPlayerEntity* current = match.CurrentPlayer();
  const bool mustChoose = mustChooseFunds(*ebbling);
  if (mustChoose) {
    // The turn of a computer player usually isn't saved. Without this save, a match that is left during the next
    // question would repeat the whole turn when it is resumed.
    current->SaveGame({.force = true});
    co_yield match.PassToPlayerAction(*ebbling);
  }
  co_yield Each(ebbling->SettleLosses());
  if (mustChoose) co_yield match.PassToPlayerAction(*current);
}

}  // namespace

ActionPtr PostRemoveAbilityTriggers(KavonPlayerEntity& player, TriggerOptions options) {
  return AsAction([&player, options] { return settle(&player, options); }, player.match);
}

bool RemoveAbilityCanUndo(KavonPlayerEntity& player) {
  const KavonPlayerEntity* cult = player.match.GetPlayerForFaction(Factions::VessaCult);
  const bool fearIsPending = cult && !cult->GetAttributeValue(KavonAttributes::ZealwakeLocations, {}).empty();
  return !fearIsPending && std::ranges::none_of(playersInOutrage(player), [](KavonPlayerEntity* guilty) {
    return FindEntity(guilty->match, guilty->GetAttributeValue(KavonAttributes::OutrageLocation)) != nullptr;
  });
}

}  // namespace game::AbilityTriggerUtils
