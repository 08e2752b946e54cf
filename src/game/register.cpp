/*
 * Fills the shared tables through which classes, attributes, abilities and undo handlers are found
 * later. RegisterGame takes no match and returns nothing: its whole effect is on these tables. It
 * starts with the engine, continues with the attributes and messages of the game, then adds
 * abilities, cards, factions and campaigns, and ends with the undo handlers.
 */
#include "game/register.h"

#include "engine/register.h"
#include "foundation/attributes/attribute_definitions.h"
#include "foundation/json/json.h"
#include "game/abilities/card_ability.h"
#include "game/abilities/craft_abilities.h"
#include "game/abilities/dominance_abilities.h"
#include "game/attributes.h"
#include "game/battle/battle_ability.h"
#include "game/cards/draw.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/tickwell/vornbotic_player.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/records/game_messages.h"
#include "game/rules/remove_pieces_util.h"
#include "game/rules/undo_actions.h"
#include "game/scenarios/campaigns.h"

namespace game {

void RegisterGame() {
  // This brings in the engine's own classes, so a caller needs no second call for them.
  RegisterEngine();
  AttributeDefinitions::Initialize(KavonAttributes::Definitions());
  // records
  classes::Register<EbblingPricesRequired, ChosenEbblingPrices, GameResults>();
  // A new message needs an entry in these lists besides its DESCRIBE. GameResultsEntry isn't
  // listed, because it is only a member of GameResults and its type is known from there.
  classes::Register<CameraMoved, KavonPlayFX, KavonBattlePlayFX, RevealHand, MarkForOutrage, DecreeAssignedTo>();
  // the abilities that all factions have
  RegisterAbility<CraftAbility>(abilities::CraftAbility);
  RegisterAbility<CardCraftAbility>(abilities::CardCraftAbility);
  RegisterAbility<ActivateDominanceAbility>(abilities::ActivateDominanceAbility);
  RegisterAbility<ClaimDominanceAbility>(abilities::ClaimDominanceAbility);
  RegisterAbility<BattleAbility>(abilities::BattleAbility);
  RegisterBattleCards();
  RegisterPhaseStartCards();
  RegisterActivatedCards();
  // the factions
  RegisterOstrelBryx();
  RegisterFenlowAlliance();
  RegisterSkerraDynasties();
  RegisterWendrik();
  RegisterVessaCult();
  RegisterEbblingCompany();
  RegisterAutomatedOpponents();
  RegisterCampaigns();
  // handlers that undo steps
  KavonUndoActions::Add(ActionUndoIDs::DiscardAtLimit, UndoDiscardAtLimit);
  // The handlers are passed as functions and don't run here. Each is tied to the identifier of the
  // kind of step that it undoes.
  KavonUndoActions::Add(ActionUndoIDs::ReturnToPassedSelection, KavonUndoActions::UndoChildNodes);
  KavonUndoActions::Add(ActionUndoIDs::OstrelDeferFieldHospital, RemovePiecesUtil::UndoOstrelDeferFieldHospital);
}

}  // namespace game
