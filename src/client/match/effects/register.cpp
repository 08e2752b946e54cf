/*
 * Registers the components of the effects by type, and the commands that carry out three kinds of
 * messages.
 */
#include "client/match/effects/effect_commands.h"
#include "client/match/effects/effect_looks.h"
#include "client/match/effects/effect_paths.h"
#include "client/match/effects/idle_hint.h"
#include "client/match/effects/phase_music.h"
#include "client/match/effects/run_effect.h"
#include "client/match/effects/stage_directions.h"
#include "client/match/effects/table_sounds.h"
#include "client/match/effects/targeted_effect.h"
#include "client/match/pump/command_tables.h"
#include "game/records/game_messages.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterEffects() {
  // TimedPath is left out because it is abstract; its two subclasses are registered instead.
  components::Register<HideVFXFendril, HoveringPath, PresentingPath, EffectRenderer, TableSounds, AudioPhaseMapToggle,
                       HintOnIdleTurn, FaceForwardRootModule, SetAttachedUnitAnimParam>();
  // Both this message and the next become a KavonPlayFXUnit, which has a constructor for each.
  MessageCommands::Register<KavonPlayFX, KavonPlayFXUnit>();
  MessageCommands::Register<PlayFXUnit, KavonPlayFXUnit>();
  MessageCommands::Register<AttackEffect, TargetedEffect>();
  RegisterStageDirections();
}

}  // namespace client::match
