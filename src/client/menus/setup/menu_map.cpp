/*
 * Shows the scenery of the map chosen in the prompt's data, or of Fall without such data.
 */
#include "client/menus/setup/menu_map.h"

#include <utility>

#include "client/menus/setup/match_config.h"
#include "platform/scene/scene_json.h"

namespace client::menus {

void ConfigureMenuMap::onUpdate() {
  const auto* setup = prompt && prompt->PromptData ? prompt->PromptData->TryGetOne<GameSetupData>() : nullptr;
  const MapLayout chosen = setup ? setup->Config().ChosenMap : MapLayout::Fall;
  // Objects are switched only when the choice changes. `active` starts as Invalid, so the first
  // update always switches them.
  if (std::exchange(active, chosen) == chosen) return;
  for (const Map& map : maps) map.mapAssets->SetActive(map.mapLayout == chosen);
}

DESCRIBE_RECORD(ConfigureMenuMap::Map, void, MEMBER(mapLayout, "mapLayout"), MEMBER(mapAssets, "mapAssets"))
DESCRIBE_RECORD(ConfigureMenuMap, void, MEMBER(maps, "maps"))

}  // namespace client::menus
