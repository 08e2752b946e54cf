/*
 * Hides presents on the board, pays them out and takes a payout back. A present exists only as a
 * count on its clearing. DeployEggs() raises that count, CrackEggs() lowers it by one for a point,
 * and OpenEggs() trades the whole count for warriors and leaves a note from which CloseEggs() can
 * reverse the trade.
 */
#include "game/scenarios/delivery_challenge.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "foundation/util/shuffle.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/records/playmat_records.h"
#include "game/rules/gain_vp.h"
#include "game/rules/move_pieces.h"
#include "game/rules/presentation.h"

namespace game::DeliveryChallenge {
namespace {

int presentsIn(const Entity& clearing) {
  return clearing.GetAttributeValue(KavonAttributes::DeliveryChallengePresents, 0);
}

ActionPtr setPresents(Entity& clearing, int count) {
  return ChangeAttribute(clearing, KavonAttributes::DeliveryChallengePresents, count);
}

// With several matches, the board's node order decides. Returns null if there is none, which
// CrackEggs() and OpenEggs() take as nothing to do.
KavonBoardNode* firstWithPresentsFor(const KavonPlayerEntity& player) {
  for (KavonBoardNode* node : player.match.playmat->board->nodes) {
    if (presentsIn(*node) > 0 && std::ranges::count(node->Children(), &player, &Entity::owningPlayer)) return node;
  }
  return nullptr;
}

}  // namespace

Steps<ActionPtr> DeployEggs(KavonMatch* match) {
  const auto isOwn = [person = match->GetHumanPlayer()->faction](Entity* piece) { return Faction(*piece) == person; };
  Pieces clearings;
  for (KavonBoardNode* node : match->playmat->board->nodes) {
    if (node->IsClearing() && std::ranges::none_of(node->Children(), isOwn)) clearings.push_back(node);
  }
  Shuffle(clearings);
  for (Entity* clearing : FirstOf(clearings, match->random.Next(2) + 1)) {
    co_yield MoveCameraTo(*clearing);
    // Adds to what is there: a clearing that still holds 1 present goes to 2.
    co_yield setPresents(*clearing, presentsIn(*clearing) + 1);
  }
}

Steps<ActionPtr> CrackEggs(KavonMatch* match) {
  KavonPlayerEntity& player = *match->CurrentPlayer();
  KavonBoardNode* clearing = firstWithPresentsFor(player);
  if (!clearing) co_return;
  co_yield GainVP(player, 1, "egg");
  co_yield setPresents(*clearing, presentsIn(*clearing) - 1);
}

Steps<ActionPtr> OpenEggs(MovePieces* move) {
  KavonMatch& match = move->match;
  KavonPlayerEntity& person = *match.GetHumanPlayer();
  KavonBoardNode* clearing = firstWithPresentsFor(person);
  if (!clearing) co_return;
  // Read before the count is set to 0, because the note needs the old number.
  const int presents = presentsIn(*clearing);
  const Pieces warriors = FirstOf(person.warriorArea->Children(), presents);
  co_yield MoveAll(warriors, *clearing);
  co_yield setPresents(*clearing, 0);
  co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);

  UndoNode& note = Create<UndoNode>(match, &person);
  note.SetAttribute(KavonAttributes::ChosenEntity, clearing->entityID);
  // Presents and warriors are noted separately, since the supply may hold fewer warriors than
  // there were presents. With 3 presents and 2 warriors left, undoing recalls 2 warriors but
  // restores 3 presents.
  note.SetAttribute(KavonAttributes::DeliveryChallengePresents, presents);
  note.SetAttribute(KavonAttributes::ChosenTargets, IDsOf(warriors));
  move->addedByScenario = &note;
}

Steps<ActionPtr> CloseEggs(Entity* note) {
  const int presents = presentsIn(*note);
  // A note without presents records no opening, so there is nothing to take back.
  if (presents < 1) co_return;
  Entity* clearing = Noted(*note, KavonAttributes::ChosenEntity);
  // In older saves, `note` is the undo node of the whole move.
  if (const auto move = note->GetAttributeValue(KavonAttributes::MoveInformation)) {
    clearing = move->GetDestination(note->match);
  }
  KavonPlayerEntity& person = *dynamic_cast<KavonMatch&>(note->match).GetHumanPlayer();
  const Pieces warriors = Noted(*note, KavonAttributes::ChosenTargets);
  co_yield RecallWarriors(person, *clearing, static_cast<int>(warriors.size()));
  co_yield setPresents(*clearing, presents);
}

}  // namespace game::DeliveryChallenge
