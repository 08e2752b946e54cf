#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/sequence.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_player_entity.h"
#include "game/match/kavon_match.h"
#include "game/match/presentation_names.h"
#include "game/records/playmat_records.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/remove_piece.h"
#include "game/rules/remove_pieces_util.h"

// How a seat loses pieces, and how it pays for the outrage that it has caused.
namespace game {

Entity& KavonPlayerEntity::GetWarriorRemoveDestination(KavonPlayerEntity& causePlayer) {
  Entity* captured = causePlayer.GetCaptureDestination(*this);
  return captured ? *captured : *warriorArea;
}

ActionPtr KavonPlayerEntity::RemoveThesePieces(std::vector<Entity*> pieces, KavonPlayerEntity& source,
                                               bool combatRemove, bool makeHostile, UndoNode* parentUndoNode) {
  const auto remove = [=, &source] { return RemovePieces(pieces, &source, combatRemove, makeHostile, parentUndoNode); };
  std::vector<ActionPtr> removal = {AsAction(remove, match),
                                    RemovePiecesUtil::FieldHospitalAction(pieces, match, parentUndoNode)};
  if (!combatRemove) return AsAction(std::move(removal), match);

  const SequenceHelper sequence(SequenceNames::BattleDamage, match);
  std::vector<ActionPtr> steps = {sequence.Start()};
  if (!pieces.empty()) {
    KavonGameLog casualties("Log.Casualties");
    casualties.WithFaction(*this).WithObject("[pieces]", LogBuilder::GetPieces(pieces));
    steps.push_back(AddGameLog(std::move(casualties), match));
  }
  std::ranges::move(removal, std::back_inserter(steps));
  if (std::ranges::count(pieces, PieceTypes::Building, [](Entity* piece) { return PieceType(*piece); }) >= 2) {
    steps.push_back(GeneralAchievementEvent(source.accountID, {"wrecking_ball"}, match));
  }
  steps.push_back(RemovePiecesUtil::LeaderPowerAction(pieces, source, parentUndoNode));
  steps.push_back(RemovePiecesUtil::WarTaxActions(pieces, *this, source));
  steps.push_back(RemovePiecesUtil::MechanicalHospitalsAction(pieces, match));
  steps.push_back(sequence.Stop());
  return AsAction(std::move(steps), match);
}

ActionPtr KavonPlayerEntity::RemoveThesePieces(KavonPlayerEntity& source) {
  return Make<AnonymousAction>(
      [this, &source](Context context) -> Steps<ActionPtr> {
        co_yield RemoveThesePieces(context.GetTarget<std::vector<Entity*>>(), source, true, true, nullptr);
      },
      match);
}

Steps<ActionPtr> KavonPlayerEntity::CheckOutrage(bool isResume) {
  if (match.WinnerExists()) co_return;  // an automated opponent could score for the outrage, and take the win away
  const EntityID location = GetAttributeValue(KavonAttributes::OutrageLocation);
  auto* clearing = dynamic_cast<KavonBoardNode*>(FindEntity(match, location));
  if (!clearing) {
    // In older saves, OutrageLocation may be the supply of an automated opponent instead of a clearing. Such a value
    // has no effect, but it must be cleared, because the player can't undo any step while OutrageLocation is set.
    if (location) co_yield ChangeAttribute(*this, KavonAttributes::OutrageLocation, EntityID::Empty);
    co_return;
  }
  for (KavonPlayerEntity* player : match.players) {
    if (const ActionPtr outrage = player->Outrage(*this, *clearing, isResume)) {
      co_yield outrage;
      co_return;
    }
  }
}

}  // namespace game
