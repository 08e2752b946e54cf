/*
 * Takes a tutorial match's settings from a temporary holder of presets, which it puts into the
 * active scene.
 */
#include "support/menus/lesson_preset.h"

#include "client/menus/local_play/presets.h"
#include "runtime/scene.h"

namespace client::menus {

std::shared_ptr<KavonMatchInitData> LessonPreset(const std::string& scenario) {
  SceneObject& holder = Scenes::Main().Active().Create("Presets");
  auto& presets = holder.Add<KavonOfflineMatches>();
  presets.matchSetsToLoad = {"KavonTutorialMatches"};
  // The clone outlives the holder, which is destroyed before returning.
  const std::shared_ptr<KavonMatchInitData> settings = presets.GetMatch(scenario).KavonClone();
  holder.Destroy();
  return settings;
}

}  // namespace client::menus
