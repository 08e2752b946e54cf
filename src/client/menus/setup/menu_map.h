#pragma once

#include <vector>

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "game/enums.h"

namespace client::menus {

// In a backdrop scene: shows the chosen map behind the screen on which a match is set up.
class ConfigureMenuMap final : public PromptBehaviour<> {
 public:
  struct Map {
    MapLayout mapLayout = MapLayout::Invalid;
    Ref<SceneObject> mapAssets;

    RECORD(Map);
  };
  std::vector<Map> maps;

  RECORD(ConfigureMenuMap);

 private:
  void onUpdate() override;

  MapLayout active = MapLayout::Invalid;
};

}  // namespace client::menus
