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

  bool Done() const { return done; }

 private:
  friend std::shared_ptr<SceneLoad> LoadSceneLater(std::string_view name, LoadMode mode);
  bool done = false;
};
std::shared_ptr<SceneLoad> LoadSceneLater(std::string_view name, LoadMode mode = LoadMode::Single);

}  // namespace platform
