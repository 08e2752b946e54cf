/*
 * Makes the camera's component types known to the component registry, and ties one game message
 * and one sequence to the commands that handle them.
 */
#include "client/match/camera/camera_commands.h"
#include "client/match/camera/camera_followers.h"
#include "client/match/camera/camera_input.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/camera/camera_relative_root.h"
#include "client/match/camera/dolly.h"
#include "client/match/camera/rigs.h"
#include "client/match/camera/strategic_view.h"
#include "client/match/pump/command_tables.h"
#include "game/records/game_messages.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterCamera() {
  // The four calls differ only in the types that they list, roughly by subject: control and
  // locations, followers of the camera, input, and rigs with shots and the strategic view.
  components::Register<CameraControlProvider, CameraLocationManager, EntityCameraLocation, CameraFlight>();
  components::Register<ScaledBillboard, AbleComponentsWhenStrategicViewChanged>();
  components::Register<PlaymatDragHandler, PlaymatHotKeyMovementHandler, CameraScrollDisabler, CameraPanHotkeyDisabler,
                       DisableCameraScrollOnMouseOver, CameraFollowsSelection>();
  components::Register<KeyGrip, NamedRigging, AnimationActivatedRigging, DollyGrip, NamedDollyAnimation,
                       StrategicViewCanvas, StrategicViewElement, KavonCameraRelativePositionRootModule>();

  MessageCommands::Register<CameraMoved, CameraMovedCommand>();
  // Unlike the message above, which is bound by its type, the sequence is bound by this text, so
  // the compiler doesn't notice if the name changes elsewhere.
  SequenceCommands::Register<GameInitializedSequence>("GameInitialized");
}

}  // namespace client::match
