/*
 * Loads scenes from JSON files, at once or in a later frame. Either way, readScene() finds and
 * parses the file, then load() has Scenes::Main() create the scene and fills it from the parsed
 * text in a callback. The delayed way is a coroutine on the main loop. It shares a SceneLoad with
 * the caller, who can hold it back and ask whether it is done.
 */
#include "platform/scene/scene_file.h"

#include "platform/content/bundle.h"
#include "platform/scene/scene_text.h"
#include "runtime/log.h"
#include "runtime/loop.h"

namespace platform {
namespace {

// For example, "menu" becomes "scenes/menu", while "levels/one" is used as it stands.
std::filesystem::path fileOf(std::string_view scene) {
  const bool isPath = scene.find('/') != scene.npos;
  return Content::Main().File((isPath ? "" : "scenes/") + std::string(scene), {".json"});
}

std::shared_ptr<const SceneText> readScene(std::string_view name) {
  const std::filesystem::path file = fileOf(name);
  if (file.empty()) {
    LogError("There is no scene {} in {}", name, Content::Main().Root().string());
    return nullptr;
  }
  try {
    return std::make_shared<SceneText>(file.string(), Content::ReadFile(file), IsPublished(name));
  } catch (const JsonError& error) {
    LogError("{}:{}: {}", file.string(), error.line, error.what());
  } catch (const std::exception& error) {
    LogError("{}: {}", file.string(), error.what());
  }
  return nullptr;
}

Scene& load(std::string_view name, LoadMode mode, const SceneText* text) {
  return Scenes::Main().Load(std::string(name), mode, [&](Scene& scene) {
    if (text) BuildScene(*text, scene);
  });
}

}  // namespace

// The temporary pointer from readScene() keeps the text alive until load() has returned.
Scene& LoadScene(std::string_view name, LoadMode mode) { return load(name, mode, readScene(name).get()); }

std::shared_ptr<SceneLoad> LoadSceneLater(std::string_view name, LoadMode mode) {
  auto operation = std::make_shared<SceneLoad>();
  // The lambda has parameters instead of captures. The coroutine goes on after this function has returned, and then its
  // parameters still exist, but the captures of the lambda don't.
  auto steps = [](std::shared_ptr<SceneLoad> operation, std::string name, LoadMode mode) -> Steps<Wait> {
    co_yield runtime::NextFrame{};
    const std::shared_ptr<const SceneText> text = readScene(name);
    // The file is parsed before this wait, so only building the scene is left when holdBack
    // becomes false.
    co_yield runtime::While{[operation] { return operation->holdBack; }};
    load(name, mode, text.get());
    operation->done = true;
  };
  Loop::Main().Start(nullptr, steps(operation, std::string(name), mode));
  return operation;
}

}  // namespace platform
