#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/platform.h"
#include "runtime/scene.h"

namespace platform {

// Loads content/scenes/NAME.json: {"objects": [...]}, each as in a template. A name with a slash is a path in content/.
// Without such a file the scene is empty, and the log says so.
Scene& LoadScene(std::string_view name, LoadMode mode = LoadMode::Single);

// A load that takes place between two frames.
class SceneLoad {
 public:
  // While this is set, everything is ready but the scene is not there yet.
  bool holdBack = false;

  // Up to 0.9 while it is held back, 1 when it is done.
  float Progress() const { return done ? 1 : ready ? 0.9f : 0; }
  bool Done() const { return done; }

 private:
  friend std::shared_ptr<SceneLoad> LoadSceneLater(std::string_view name, LoadMode mode);
  bool ready = false;
  bool done = false;
};
std::shared_ptr<SceneLoad> LoadSceneLater(std::string_view name, LoadMode mode = LoadMode::Single);

// Whether there is a file for a scene of this name.
bool SceneExists(std::string_view name);

// An object with all that is below it as the text of a template file.
std::string WriteTemplate(const SceneObject& object);

}  // namespace platform
