#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/platform.h"
#include "runtime/scene.h"

namespace platform {

// Loads content/scenes/NAME.json. src/platform/README.md describes the format of the file. A name with a slash is a
// path in content/. If the file is missing or broken, an error is logged and the scene is empty.
Scene& LoadScene(std::string_view name, LoadMode mode = LoadMode::Single);

// A load that LoadSceneLater() has begun. It takes place in a later frame.
class SceneLoad {
 public:
  // While this is true, the scene isn't created, even if its file has been read.
  bool holdBack = false;

  bool Done() const { return done; }

 private:
  friend std::shared_ptr<SceneLoad> LoadSceneLater(std::string_view name, LoadMode mode);
  bool done = false;
};
std::shared_ptr<SceneLoad> LoadSceneLater(std::string_view name, LoadMode mode = LoadMode::Single);

}  // namespace platform
