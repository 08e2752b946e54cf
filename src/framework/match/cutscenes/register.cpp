/*
 * Makes the cut-scene components known to the scene system and connects the rules' message to its
 * command.
 */
#include "client/match/pump/command_tables.h"
#include "engine/messages/messages.h"
#include "framework/match/cutscenes/actions.h"
#include "framework/match/cutscenes/camera_positions.h"
#include "framework/match/cutscenes/cut_scene.h"
#include "framework/match/cutscenes/pieces.h"
#include "platform/scene/components.h"

namespace framework::match {

void RegisterCutScenes() {
  // A new component type of this folder has to be added to one of these lists, too.
  components::Register<StandsAtPiece, EnvironmentCameraPosition, TargetedCameraPosition, EnvironmentCameraManager>();
  components::Register<CutScene, CutSceneSession, CutSceneManager, ShowCutSceneOnClick, EmitSignalWhenVisible>();
  components::Register<CutSceneCameraAction, CutSceneCameraDrag, CutSceneSaveCameraAction, CutSceneLoadCameraAction,
                       CutSceneEmitSignal, CutSceneWaitForSignal, CutScenePlayAnimation, CutScenePlayFX,
                       CutScenePlayCutscene, CutSceneSetHighlight, CutSceneSetHintsOnUnits,
                       CutSceneRequireInteractionWithUnits>();
  // Pairs the message type with the command that is built from it, which either presents a
  // cut-scene or skips the current one.
  MessageCommands::Register<ShowCutScene, ShowCutSceneCommand>();
}

}  // namespace framework::match
