/*
 * Builds the actions that follow when several pieces are removed together: noting warriors for the
 * field hospital, returning warriors to a keep, scoring for a leader and announcing the war tax.
 * Each of these looks at the pieces or players when it is called and returns an action to run
 * later, which does nothing if its conditions aren't met. Where pieces' nodes or the toll paid so
 * far are read, the call has to come before the removal and the action has to run after it. The
 * toll itself is taken by RemovePiece, and is only counted and reported here.
 */
#include "game/rules/remove_pieces_util.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_node.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/content/archetype_ids.h"
#include "game/match/kavon_match.h"
#include "game/records/playmat_records.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/undo_actions.h"

namespace game {
namespace {

// For each clearing, the number of warriors lost there in each removal.
using LossesByClearing = OrderedMap<EntityID, std::vector<int>>;

bool isTokenOrBuilding(const Entity* piece) {
  return PieceType(*piece) == PieceTypes::Token || PieceType(*piece) == PieceTypes::Building;
}
bool isWarrior(const Entity* piece) { return PieceType(*piece) == PieceTypes::Warrior; }

// Returns the player of MechanicalOstrel if one of the pieces belongs to it, otherwise null.
KavonPlayerEntity* findMechanicalOstrel(const std::vector<Entity*>& pieces) {
  for (const Entity* piece : pieces) {
    // For a piece without an owner, the cast of a null pointer gives null, and the search goes on.
    auto* owner = dynamic_cast<KavonPlayerEntity*>(piece->owningPlayer);
    if (owner && owner->faction == Factions::MechanicalOstrel) return owner;
  }
  return nullptr;
}

}  // namespace

ActionPtr RemovePiecesUtil::FieldHospitalAction(const std::vector<Entity*>& pieces, KavonMatch& match,
                                                UndoNode* parentUndoNode) {
  OrderedMap<EntityID, int> lost;
  for (const Entity* piece : pieces) {
    // The parent is the clearing only as long as the warrior hasn't been removed, which is why the
    // losses are counted at the call and not inside the action.
    if (isWarrior(piece) && Faction(*piece) == Factions::OstrelBryx) ++lost[piece->Parent()->entityID];
  }
  if (lost.empty()) return Make<NoopAction>(match);

  KavonPlayerEntity& player = *match.GetPlayerForFaction(Factions::OstrelBryx);
  // This copy is extended now and later written back as a whole, so a change to the attribute
  // between the call and the action would be lost. If clearing A has [3] pending and now loses 2
  // warriors while B loses 1, `pending` becomes A: [3, 2], B: [1], and `added` holds A: [2], B:
  // [1].
  LossesByClearing pending = player.GetAttributeValue(KavonAttributes::FieldHospitalLocations, {});
  LossesByClearing added;
  for (const auto& [clearing, warriors] : lost) {
    pending[clearing].push_back(warriors);
    added[clearing] = {warriors};
  }

  // The undo node is only created when this action runs, after the pieces were removed. If it were created now, the
  // match would have the node during the removal, but the players' programs wouldn't know it yet.
  return AsAction(
      [&match, &player, parentUndoNode, added, pending]() -> Steps<ActionPtr> {
        // Without a parent node the losses still become pending, but no record is kept for undoing
        // them. The node stores only `added`, so that undoing it leaves the losses from other
        // removals alone.
        if (parentUndoNode) {
          UndoNode& undo = Create<UndoNode>(match, &player);
          co_yield undo.Add(parentUndoNode);
          co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::OstrelDeferFieldHospital);
          co_yield undo.ChangeAttribute(KavonAttributes::FieldHospitalLocations, added);
        }
        co_yield ChangeAttribute(player, KavonAttributes::FieldHospitalLocations, pending);
      },
      match);
}

Steps<ActionPtr> RemovePiecesUtil::UndoOstrelDeferFieldHospital(UndoNode* node) {
  const auto& match = dynamic_cast<KavonMatch&>(node->match);
  KavonPlayerEntity& player = *match.GetPlayerForFaction(Factions::OstrelBryx);
  LossesByClearing pending = player.GetAttributeValue(KavonAttributes::FieldHospitalLocations, {});
  // Losses that the field hospital has already dealt with aren't pending any more.
  for (const auto& [clearing, losses] : node->GetAttributeValue(KavonAttributes::FieldHospitalLocations, {})) {
    // With [3, 2] waiting and [2] recorded on the node, [3] remains.
    std::vector<int>* waiting = pending.Find(clearing);
    if (!waiting) continue;
    *waiting = Without(*waiting, losses);
    // A clearing with no losses left is dropped, so that no empty entry stays in the map.
    if (waiting->empty()) pending.erase(clearing);
  }
  co_yield ChangeAttribute(player, KavonAttributes::FieldHospitalLocations, std::move(pending));
}

ActionPtr RemovePiecesUtil::MechanicalHospitalsAction(const std::vector<Entity*>& pieces, KavonMatch& match) {
  KavonPlayerEntity* bot = findMechanicalOstrel(pieces);
  // The bot's warriors return only in another player's turn, and only if at least two warriors are
  // among the pieces.
  if (!bot || !bot->HasTickwellTrait(archetypes::MechanicalOstrelInfirmary) ||
      bot->accountID == match.activeAccountID || std::ranges::count_if(pieces, isWarrior) < 2) {
    return Make<NoopAction>(match);
  }
  // The supply is read at the call. At most two warriors return: three in the supply give two, a
  // single one returns alone.
  std::vector<Entity*> returning = bot->warriorArea->Children();
  if (returning.size() > 2) returning.resize(2);
  // Without a keep on the board, the warriors have nowhere to return to. The keep may be removed together with them.
  const std::vector<Entity*> keeps = bot->GetActiveTokens(TokenTypes::Keep);
  // The emptiness check must come first, because keeps.front() needs an element. A keep that is
  // among the pieces still counts as active if it hasn't been removed yet, so it is looked for
  // separately.
  if (returning.empty() || keeps.empty() || std::ranges::count(pieces, keeps.front()) > 0) {
    return Make<NoopAction>(match);
  }
  const Entity& keep = *keeps.front();
  auto* clearing = dynamic_cast<KavonBoardNode*>(keep.Parent());

  SequenceHelper sequence(SequenceNames::FieldHospital, match);
  // Only the first warrior gets the keep as its source for the animation.
  sequence.Has(KavonAttributes::AnimationSourceOverrides, {{returning.front()->entityID, keep.entityID}});
  std::vector<ActionPtr> actions = {sequence.Start()};
  for (Entity* warrior : returning) actions.push_back(Make<Move>(*warrior, *clearing, match));
  actions.push_back(sequence.Stop());
  // This comes after the moves, because the returned warriors can change who rules the clearing.
  actions.push_back(Make<AssignNodeRulingFactions>(std::vector{clearing}, match));
  actions.push_back(AddGameLog(
      returning.size() == 2 ? KavonGameLog("Log.trait.Hospitals").WithAmt(2) : KavonGameLog("Log.trait.Hospitals.one"),
      match));
  return AsAction(std::move(actions), match);
}

ActionPtr RemovePiecesUtil::LeaderPowerAction(const std::vector<Entity*>& pieces, KavonPlayerEntity& source,
                                              UndoNode* parentUndoNode) {
  KavonMatch& match = source.match;
  // However many tokens or buildings are removed, the leader gives a single point. If
  // PointsToScore() yields 0, the log entry is left out too, so that it doesn't report a point
  // that wasn't gained.
  if (!source.UsingLeader(archetypes::WreckerLeader) || std::ranges::none_of(pieces, isTokenOrBuilding) ||
      PointsToScore(source, 1) == 0) {
    return Make<NoopAction>(match);
  }
  return AsAction({GainVP(source, 1, "wreckerAbility", {.reportLog = false, .undoNode = parentUndoNode}),
                   AddGameLog(KavonGameLog("Log.Wrecker.Power").WithFaction(source), match, parentUndoNode)},
                  match);
}

ActionPtr RemovePiecesUtil::WarTaxActions(std::vector<Entity*> pieces, KavonPlayerEntity& victim,
                                          KavonPlayerEntity& source) {
  // `paidBefore` is evaluated when the lambda is created, so it holds the toll from before the
  // removal. The conditions inside are tested only when the action runs, and thus see the battle
  // as it is then.
  const auto announce = [pieces = std::move(pieces), &victim, &source,
                         paidBefore = WarTaxPaid(victim)]() -> Steps<ActionPtr> {
    KavonMatch& match = source.match;
    const auto battle = match.GetCombatDetails();
    const int removed = static_cast<int>(std::ranges::count_if(pieces, isTokenOrBuilding));
    if (!battle || battle->serverPhase != 0 || removed == 0 ||
        !source.HasTickwellTrait(archetypes::ElectricSkerraPointToll)) {
      co_return;
    }
    co_yield TellWarTax(victim, removed, paidBefore);
  };
  return AsAction(announce, source.match);
}

ActionPtr RemovePiecesUtil::TellWarTax(const KavonPlayerEntity& victim, int piecesLost, int paidBefore) {
  KavonMatch& match = victim.match;
  SequenceHelper sequence(SequenceNames::WarTax, match);
  // The sequence carries the number of pieces lost, but the log entry the points really paid. The
  // two differ when the victim runs out of points: three pieces lost with 2 points left give 3
  // here and 2 in the log.
  sequence.Has(KavonAttributes::VictoryPoints, piecesLost);
  KavonGameLog line("log.trait.wartax");
  line.WithFaction(victim).WithAmt(WarTaxPaid(victim) - paidBefore);
  return AsAction({sequence.Start(), AddGameLog(std::move(line), match), sequence.Stop()}, match);
}

int RemovePiecesUtil::WarTaxPaid(const KavonPlayerEntity& player) {
  // The toll is stored as a negative number: -4 gives 4. A player who has never paid has no entry
  // and gets 0.
  return -player.pointSources.GetOrElse("pointToll", 0);
}

}  // namespace game
