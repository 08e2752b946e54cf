/*
 * Removes pieces from the board and settles what each loss brings about. For one piece, the order
 * is fixed: points and the owner's reactions come first, while the piece still stands in its node,
 * then the move, then the marks, effects and events that follow from the loss. RemovePieces() runs
 * this for a whole list and compares the source's score before and after each piece, so that a
 * single log entry can cover them all. Losses to be settled later are left as attributes on the
 * players.
 */
#include "game/rules/remove_piece.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "game/attributes.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/setup/faction_utils.h"
#include "game/setup/match_init_data.h"

namespace game {
namespace {

// Adds an ID to one of the lists of losses that a player has yet to settle.
ActionPtr note(KavonPlayerEntity& player, const ListKey<EntityID>& list, const EntityID& id) {
  // The list is read when this is called, not when the action runs. So the action must run before
  // another ID is noted in the same list, or the later write would drop the earlier ID. IDs may
  // occur twice, for example when two gardens are lost in one clearing.
  std::vector<EntityID> ids = player.GetAttributeValue(list, {});
  ids.push_back(id);
  return ChangeAttribute(player, list, std::move(ids));
}

}  // namespace

Steps<ActionPtr> RemovePiece::execute() {
  context->target = piece;  // for the reactions to the events that are fired here
  const PieceTypes type = PieceType(piece);
  const TokenTypes token = TokenType(piece);
  const BuildingTypes building = BuildingType(piece);
  // Kept now because after the move Parent() is no longer the node where the piece was lost, and
  // outrage and gardens need that node.
  Entity& node = *piece.Parent();
  auto* const owner = dynamic_cast<KavonPlayerEntity*>(piece.owningPlayer);
  // Compared with the value after the move, to show the loss of a card draw only if there was one.
  const int drawsBefore = owner ? owner->AdditionalDraws() : 0;

  int points = 0;
  if (type == PieceTypes::Building || type == PieceTypes::Token) {
    points = pointsFor(building);
    if (owner && token == TokenTypes::Wood) co_yield PlayFXAt(FXNames::DecreaseWood, *owner);
    // The check for a positive score keeps the toll from pushing the owner below zero.
    if (owner && source.HasTickwellTrait(archetypes::ElectricSkerraPointToll) && VictoryPoints(*owner) > 0) {
      co_yield Each(takePoint(owner));
    }
  }

  const bool inOwnBattle = combatRemove && source.accountID == match.activeAccountID;
  // Determined before BecomeHostile() runs, so the warrior that turns its faction hostile doesn't
  // earn the extra point for an enemy. Later warriors of that faction can. In the source's own
  // battle, an enemy's building gives 1 + 1 = 2 points if the scenario adds nothing, and an enemy
  // warrior gives 0 + 1 = 1.
  const bool isEnemy = source.IsHostileWith(Faction(piece));
  if (inOwnBattle && (isEnemy || (source.faction == Factions::Wendbot && type == PieceTypes::Warrior))) ++points;
  if (makeHostile && !isEnemy && type == PieceTypes::Warrior) {
    co_yield Each(source.BecomeHostile(Faction(piece), parentUndoNode));
  }

  // This must follow all additions, because it cancels the extra point for an enemy as well.
  if (owner && token == TokenTypes::Sympathy && owner->HasTickwellTrait(archetypes::AutomatedAllianceNoBounty)) {
    points = 0;
  }
  if (points > 0) {
    if (combatRemove && !FactionUtils::IsWanderer(source.faction)) {
      co_yield FirstTimeHint(FirstTimeHints::FirstScoredBattleVP, source);
    }
    // No log entry is made here, since RemovePieces() reports the sum. The piece hasn't moved yet,
    // so it can still serve as the source of the effect on the board.
    co_yield GainVP(source, points, "removedPieces",
                    {.reportLog = false,
                     .undoNode = parentUndoNode,
                     .boardSource = &piece,
                     .boardFXName = FXNames::RemovalVPOnBoard});
  }

  if (owner && building == BuildingTypes::Base) {
    co_yield Each(owner->BaseDestroyed(&piece, parentUndoNode));
  }
  if (owner && token == TokenTypes::TradePost) {
    co_yield note(*owner, KavonAttributes::EbblingLostTradePosts, piece.entityID);
  }
  if (owner && combatRemove) {
    co_yield Each(owner->BeforeCombatRemoval(&piece));
  }

  // A piece without an owner has nobody to choose its destination and goes to the box.
  co_yield Make<Move>(piece, owner ? owner->GetRemoveDestination(piece, source) : *match.playmat->box, match);

  if (token == TokenTypes::Sympathy) {
    if (KavonPlayerEntity* alliance = match.GetPlayerForFaction(Factions::FenlowAlliance)) {
      co_yield FirstTimeHint(FirstTimeHints::FirstLostSympathy, *alliance);
    }
    // Set even if no player has the alliance. It holds one node, so a second loss of sympathy
    // overwrites the first unless it was dealt with in between.
    co_yield ChangeAttribute(source, KavonAttributes::OutrageLocation, node.entityID);
  }
  if (building == BuildingTypes::Garden) {
    if (KavonPlayerEntity* cult = match.GetPlayerForFaction(Factions::VessaCult)) {
      co_yield FirstTimeHint(FirstTimeHints::FirstLostGarden, *cult);
      co_yield note(*cult, KavonAttributes::ZealwakeLocations, node.entityID);
    }
  }

  if (owner && owner->AdditionalDraws() < drawsBefore) co_yield PlayFXAt(FXNames::DecreaseCardDraw, *owner);
  if (owner && type == PieceTypes::Warrior) co_yield PlayFXAt(FXNames::DecreaseWarrior, *owner);
  if (building == BuildingTypes::Roost) co_yield FireEvent("RoostDestroyed", match);
  if (token == TokenTypes::Keep) co_yield FireEvent("KeepDestroyed", match);
}

// Returns 1, plus the extra points that the scenario gives for this type of building.
int RemovePiece::pointsFor(BuildingTypes building) const {
  // Several entries for the same building type add up: with extras of 1 and 2, the result is 1 + 1
  // + 2 = 4. Tokens are passed through here as well.
  int points = 1;
  for (const ScoreForBuilding& extra : *match.matchInitData->scoreForBuildings) {
    if (extra.buildingType == building) points += extra.amount;
  }
  return points;
}

// Takes a point from the owner of the piece, as the toll of an automated opponent.
Steps<ActionPtr> RemovePiece::takePoint(KavonPlayerEntity* victim) {
  const int left = VictoryPoints(*victim) - 1;
  // The counter goes down with each toll, so three tolls leave it at -3 if it started at 0.
  // WarTaxPaid() turns the sign around.
  --victim->pointSources["pointToll"];
  co_yield ChangeAttribute(*victim, KavonAttributes::VictoryPoints, left);
  co_yield PlayFXAt(FXNames::WarTax, *victim, ObjectAttributes().Has(KavonAttributes::VictoryPoints, left));
}

Steps<ActionPtr> RemovePieces(std::vector<Entity*> pieces, KavonPlayerEntity* source, bool combatRemove,
                              bool makeHostile, UndoNode* parentUndoNode) {
  // Losing a base may also remove sympathy from the board. If this sympathy is among `pieces`, it must be removed
  // first, because otherwise it wouldn't cause outrage. So bases are removed last.
  std::ranges::stable_partition(pieces, [](Entity* piece) { return BuildingType(*piece) != BuildingTypes::Base; });
  const int pointsAtFirst = VictoryPoints(*source);
  std::vector<Entity*> scoredFor;
  for (Entity* piece : pieces) {
    // A piece is listed only if the score rose during its own removal. If the source starts at 7
    // and three pieces bring 1, 0 and 2 points, the entry reports 10 - 7 = 3 and lists the first
    // and the third piece.
    const int pointsBefore = VictoryPoints(*source);
    co_yield Make<RemovePiece>(*piece, *source, combatRemove, makeHostile, parentUndoNode);
    if (VictoryPoints(*source) > pointsBefore) scoredFor.push_back(piece);
  }
  if (scoredFor.empty()) co_return;
  KavonGameLog line("Log.Removal.Scoring");
  line.WithFaction(*source).WithAmt(VictoryPoints(*source) - pointsAtFirst).WithPieceList(scoredFor);
  co_yield AddGameLog(std::move(line), source->match, parentUndoNode);
}

}  // namespace game
