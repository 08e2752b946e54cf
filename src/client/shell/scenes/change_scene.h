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
// Stands between two others where both don't fit into memory.
inline constexpr char EmptyScene[] = "MobileLoading";
}  // namespace KavonSceneNames

// The service that knows where the program is. It outlives the scenes.
class SceneChangeModel final : public Component {
 public:
  // Empty before the first change.
  std::string CurrentScene;
  // What a change is about to load, or empty.
  std::string LoadingScene;

  bool IsInMatch() const { return CurrentScene.find(KavonSceneNames::Playmat) != std::string::npos; }

  RECORD(SceneChangeModel);
};

struct SceneChangeRequest final : Request {
  explicit SceneChangeRequest(std::string scene) : Scene(std::move(scene)) {}
  std::string Scene;
};

// The service that is asked before a change. It outlives the scenes.
class SceneChangeEndorser final : public SubscribableEndorser<SceneChangeRequest> {
 public:
  RECORD(SceneChangeEndorser);
};

// Marks the cover that stays up from the start until there is something to see.
class KavonLoadingBlackout final : public Component {
 public:
  RECORD(KavonLoadingBlackout);
};

// Replaces all scenes by another, and frees what the old ones held. Unless it is `forced`, the endorser is asked first,
// and a change that is under way denies it: it then completes without having done anything. `syncLoad` saves the frame
// that a load otherwise waits.
//
// Run it with Execute(): a routine of a component would end with that component's scene.
CommandPtr KavonChangeScene(std::string scene, bool forced = false, bool syncLoad = false);

// Runs what belongs to the scene that is active, such as a dialog of the menus with all that comes of it. It ends with
// that scene, whatever it waits for; what has to come to its end even so is run by Execute() from there.
RoutineHandle ExecuteInScene(CommandPtr flow);
inline RoutineHandle ExecuteInScene(Steps<Wait> flow) { return ExecuteInScene(AsCommand(std::move(flow))); }

}  // namespace client::shell
