/*
 * Fits the shared rules of the insurgents to an automated player. Most rule questions are passed
 * on to IAlliancePlayerPropertiesUtils together with this object. What is decided here is how the
 * automated faction differs: its own tracks, a threshold that depends on the difficulty, an ambush
 * without a card, and its preference among clearings. The crackdown after the loss of a base is
 * also carried out here, with records for undoing it if the caller supplies a parent node.
 */
#include "game/factions/tickwell/automated_alliance_player.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/tc_attributes.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/tickwell/mechanical_mind.h"
#include "game/factions/tracks.h"
#include "game/match/kavon_match.h"
#include "game/records/playmat_records.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/undo_actions.h"

namespace game {

void AutomatedAlliancePlayer::Initialize() {
  // GetVPForSpreadingSympathy() reads its points from this track.
  SetTrack(*tokensArea, {.victoryPoints = {0, 1, 1, 1, 1, 2, 2, 3, 3, 4}});
  SetTrack(*buildingsArea, {.drawRate = {1, 1, 1}});
  IAlliancePlayerPropertiesUtils::CommonAllianceInitialize(*this);
  commonVornbotInitialize();
}

// ---- Sympathy and bases

int AutomatedAlliancePlayer::GetVPForSpreadingSympathy(const Entity& nodeToSpreadTo) {
  // Looks at the next step of the track, so the value has to be asked for before the token is
  // placed.
  const int points = Track(*tokensArea).Next().victoryPoints;
  // A step worth 4 points gives 3 under martial law, and a step worth 0 stays at 0 instead of
  // going negative.
  return IAlliancePlayerPropertiesUtils::IsUnderMartialLaw(*this, nodeToSpreadTo) ? std::max(points - 1, 0) : points;
}

std::vector<KavonBoardNode*> AutomatedAlliancePlayer::SympatheticClearings() const {
  std::vector<KavonBoardNode*> clearings;
  std::ranges::copy_if(match.playmat->board->nodes, std::back_inserter(clearings), &KavonBoardNode::HasSympathy);
  return clearings;
}

int AutomatedAlliancePlayer::GetWarriorThresholdForOrganize() const {
  // A lower threshold makes the faction organize with fewer warriors, so the harder levels do it
  // sooner.
  switch (GetDifficulty()) {
    case VornbotDifficulty::Easy:
      return 4;
    case VornbotDifficulty::Challenging:
    case VornbotDifficulty::Nightmare:
      return 2;
    default:
      return 3;
  }
}

std::weak_ordering AutomatedAlliancePlayer::RevoltClearingOrdering(const Entity* x, const Entity* y) {
  using namespace MechanicalMindUtils;
  const std::weak_ordering byEnemies =
      EnemyPiecesInClearing(Factions::AutomatedAlliance, *x) <=> EnemyPiecesInClearing(Factions::AutomatedAlliance, *y);
  // The arguments are swapped on purpose. With equal enemies and priorities 2 for `x` and 5 for
  // `y`, comparing `y` to `x` yields greater, so `x` is preferred.
  return byEnemies != 0 ? byEnemies : ClearingOrder(y, x);
}

KavonPlayArea* AutomatedAlliancePlayer::SupplyForBuildingType(BuildingTypes type) {
  return IAlliancePlayerPropertiesUtils::SupplyForBuildingType(*this, type);
}

bool AutomatedAlliancePlayer::GoodBuildingForZone(KavonBoardNode& zone, Entity& building) {
  return Suit(zone) == Suit(building);
}

ActionPtr AutomatedAlliancePlayer::Outrage(KavonPlayerEntity& cause, KavonBoardNode& node, bool isResume) {
  return IAlliancePlayerPropertiesUtils::Outrage(*this, cause, node, isResume);
}

Entity& AutomatedAlliancePlayer::OutrageCardDestination(Entity& forCard) {
  return match.playmat->GetDiscardFor(forCard);
}

ActionPtr AutomatedAlliancePlayer::OutrageNoCardAction() { return GainVP(*this, 1, "outrage", {.reportLog = false}); }

// ---- Battles and losses

ExtraHits AutomatedAlliancePlayer::GetExtraHits(bool isAttacker, int warriorsInCombat) {
  // The lookouts are consulted only if a defender has no warrior in the battle, since one warrior
  // is already enough.
  const bool ambushes = !isAttacker && (warriorsInCombat > 0 || lookoutsSeeBattle());
  return ambushes ? ExtraHits{1, FXNames::AutoAmbushDamage} : ExtraHits();
}

bool AutomatedAlliancePlayer::lookoutsSeeBattle() {
  const auto battle = match.GetCombatDetails();
  // Outside a battle there are no details, and the null pointer makes the answer false.
  const auto* clearing = battle ? dynamic_cast<KavonBoardNode*>(FindEntity(match, battle->nodeToBattleIn)) : nullptr;
  return clearing && clearing->HasSympathy() && HasTickwellTrait(archetypes::AutomatedAllianceLookouts);
}

Steps<ActionPtr> AutomatedAlliancePlayer::GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) {
  return IAlliancePlayerPropertiesUtils::GetDamageActions(this, damageAmt, source, nodeWhereBattleWas, false);
}

Entity& AutomatedAlliancePlayer::GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) {
  return IAlliancePlayerPropertiesUtils::GetRemoveDestination(*this, piece, causePlayer);
}

Steps<ActionPtr> AutomatedAlliancePlayer::BaseDestroyed(Entity* base, UndoNode* parentUndoNode) {
  // Without a parent node the sympathy is still removed, but nothing is recorded and no log entry
  // is written.
  UndoNode* crackdown = parentUndoNode ? &Create<UndoNode>(match, this) : nullptr;
  if (crackdown) {
    co_yield crackdown->Add(parentUndoNode);
    co_yield crackdown->ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::FenlowBaseDestroyed);
  }
  for (Entity* token : GetActiveTokens(TokenTypes::Sympathy)) {
    if (Suit(*token->Parent()) != Suit(*base)) continue;
    if (crackdown) {
      // One node for each token, beneath the crackdown node, which itself hangs beneath the
      // parent. Each holds the clearing and the token.
      UndoNode& undo = Create<UndoNode>(match, this);
      co_yield undo.Add(crackdown);
      // Has to be noted before the token moves, because its parent is then no longer the clearing.
      co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, token->Parent()->entityID);
      co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, {token->entityID});
    }
    // The faction counts as the cause of its own loss here, not the player who destroyed the base.
    co_yield Make<Move>(*token, GetRemoveDestination(*token, *this), match);
  }
  if (crackdown) co_yield AddGameLog(KavonGameLog("log.crackdown"), match, parentUndoNode);
}

}  // namespace game
