#pragma once

#include <string>
#include <utility>

#include "client/core/events/endorsement.h"
#include "client/shell/shell.h"
#include "foundation/commands/execute_enumerator.h"
#include "foundation/json/class_info.h"

namespace client::shell {

// Files of content/scenes/.
namespace KavonSceneNames {
inline constexpr char Main[] = "Main", Splash[] = "Splash", Menus[] = "Menus", Playmat[] = "Playmat";
// An almost empty scene, loaded between two others, for example if both don't fit into memory.
inline constexpr char EmptyScene[] = "MobileLoading";
}  // namespace KavonSceneNames

// The service that knows which scene is active. It survives changes of scene.
class SceneChangeModel final : public Component {
 public:
  // Empty before the first change.
  std::string CurrentScene;
  // The scene that is about to be loaded, or empty.
  std::string LoadingScene;

  bool IsInMatch() const { return CurrentScene.find(KavonSceneNames::Playmat) != std::string::npos; }

  RECORD(SceneChangeModel);
};

struct SceneChangeRequest final : Request {
  explicit SceneChangeRequest(std::string scene) : Scene(std::move(scene)) {}
  std::string Scene;
};

// The service whose subscribers may deny a change of scene. It survives the change.
class SceneChangeEndorser final : public SubscribableEndorser<SceneChangeRequest> {
 public:
  RECORD(SceneChangeEndorser);
};

// Marks the object that covers the window from the start until there is something to see.
class KavonLoadingBlackout final : public Component {
 public:
  RECORD(KavonLoadingBlackout);
};

// Returns a command that replaces all loaded scenes by `scene`, and frees the memory that the old ones used. Unless the
// change is `forced`, the SceneChangeEndorser is asked first. If the change is denied, as it is while another one is in
// progress, the command completes without doing anything. With `syncLoad`, the scene is loaded one frame earlier.
//
// Run the command with Execute(): if a component started it, it would end with that component's scene.
CommandPtr KavonChangeScene(std::string scene, bool forced = false, bool syncLoad = false);

// Runs steps that belong to the active scene, such as a dialog of the menus and everything that follows from it. They
// are stopped when that scene is unloaded. Steps that must be finished even then have to be run with Execute().
RoutineHandle ExecuteInScene(CommandPtr flow);
inline RoutineHandle ExecuteInScene(Steps<Wait> flow) { return ExecuteInScene(AsCommand(std::move(flow))); }

}  // namespace client::shell
