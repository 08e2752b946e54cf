/*
 * Holds the steps that automated opponents share: the frame of a scripted set-up, battles,
 * marches, recruiting, building and their log lines. Most are coroutines that yield actions in
 * order, so each action can build on the state that the previous one left. They keep pointers to
 * the player and the pieces, which have to outlive the steps.
 */
#include "ai/automated/script_steps.h"

#include <vector>

#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/target_picker.h"
#include "game/battle/battle.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/factions/pieces.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/gain_vp.h"
#include "game/rules/move_pieces.h"
#include "game/rules/presentation.h"

namespace ai {

Steps<ActionPtr> ScriptedSetup::execute() {
  if (match.forceGameOver) co_return;
  co_yield Each(placePieces());
  co_yield PlayerSetupActionUtils::MoveToNextPlayerSetup(bot);
}

// Invalid differs from Bird, so a bot without a card doesn't count as escalated.
Suits OrderSuit(const VornboticPlayer& bot) { return bot.OrderCard() ? Suit(*bot.OrderCard()) : Suits::Invalid; }

KavonGameLog LogAt(std::string_view key, const VornboticPlayer& bot, const Entity& clearing) {
  return KavonGameLog(key).WithFaction(bot).WithSuit(clearing).WithZoom(clearing);
}

KavonGameLog LogRecruits(const VornboticPlayer& bot, const Entity& clearing, int warriors) {
  return LogAt(warriors > 1 ? "Log.Recruit.several" : "Log.Recruit.single", bot, clearing).WithAmt(warriors);
}

Steps<ActionPtr> Attack(VornboticPlayer* bot, Entity* piece) {
  co_yield Targeting(Make<Battle>(bot->match, /*payBattleCost=*/false, /*reportLog=*/true), *piece);
  // Reactions come after the battle, when its losses are known.
  co_yield ReactionsToBattle(*bot);
}

ActionPtr ReactionsToBattle(VornboticPlayer& bot) {
  return AbilityTriggerUtils::PostRemoveAbilityTriggers(bot, {.skipOstrelKeepFieldHospital = true});
}

Steps<ActionPtr> March(VornboticPlayer* bot, KavonBoardNode* from, KavonBoardNode* to, int warriors) {
  co_yield MovePiecesUtil::AutoMovePieces(*bot, *from, *to, warriors);
  // Checked after the move, once the warriors have arrived.
  co_yield Each(bot->CheckOutrage(/*isResume=*/false));
}

Steps<ActionPtr> Muster(VornboticPlayer* bot, KavonBoardNode* clearing, Entity* building, int warriors) {
  SequenceHelper sequence("Recruit", bot->match);
  // The building is listed once per warrior, so three recruits give three entries.
  ShowRecruitsFrom(Pieces(warriors, building), *bot, sequence);
  co_yield sequence.Start();
  if (building) co_yield PlayFXAt("Recruit", *building);
  co_yield MoveAll(FirstOf(bot->warriorArea->Children(), warriors), *clearing);
  co_yield sequence.Stop();
}

// The ruler is worked out last, when the building already stands in the clearing.
Steps<ActionPtr> Erect(VornboticPlayer* bot, Entity* building, KavonBoardNode* clearing) {
  co_yield MoveCameraTo(*clearing, {.suppressForPlayer = bot});
  co_yield Make<Move>(*building, *clearing, bot->match);
  co_yield AddGameLog(LogAt("Log.Build", *bot, *clearing).WithBuildingName(*building), bot->match);
  co_yield UpdateRuler(*clearing);
}

ActionPtr UpdateRuler(KavonBoardNode& clearing) {
  return Make<AssignNodeRulingFactions>(std::vector{&clearing}, clearing.match);
}

Steps<ActionPtr> ScoreNightmare(VornboticPlayer* bot) {
  // The points scored just before may have decided the match, and then the extra point is left
  // out.
  if (bot->GetDifficulty() != VornbotDifficulty::Nightmare || bot->match.WinnerExists()) co_return;
  co_yield GainVP(*bot, 1, "nightmare");
}

}  // namespace ai
