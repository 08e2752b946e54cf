/*
 * Listens for loaded scenes from onAwake() on, and instantiates all templates anew each time the
 * playmat scene loads, while other scenes are ignored.
 */
#include "framework/match/model/laid_table.h"

#include "client/shell/scenes/change_scene.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace framework::match {

void LaidTable::onAwake() {
  loads = Scenes::Main().OnLoaded.Listen([this](const Scene& scene, LoadMode) {
    if (scene.Name() != KavonSceneNames::Playmat) return;
    for (const TemplatePtr& each : templates) each->Instantiate();
  });
}

DESCRIBE_RECORD(LaidTable, void, MEMBER(templates, "templates"))

}  // namespace framework::match
