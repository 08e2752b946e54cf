/*
 * Registers the component types of a battle: two groups directly, then the sequences and the
 * selections through functions of their own, so that one call covers the whole battle.
 */
#include "client/match/battle/battle_companions.h"
#include "client/match/battle/battle_director.h"
#include "client/match/battle/battle_selections.h"
#include "client/match/battle/battle_sequences.h"
#include "client/match/battle/battle_stage.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterBattle() {
  components::Register<BattleDirector, BattleStage, BattlePlace, BattleSideView, BattleRank, BattleFigure>();
  components::Register<HideHandDuringBattleIntro, KavonBattleStateAnimator, EnableAfterBattleAmbush,
                       QuestButtonBattleRenderer>();
  RegisterBattleSequences();
  RegisterBattleSelections();
}

}  // namespace client::match
