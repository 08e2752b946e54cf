/*
 * Maps a map layout to its pair of scenes, and a loaded board scene back to its layout.
 */
#include "client/match/host/load_board.h"

#include <algorithm>
#include <iterator>

#include "platform/scene/scene_file.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

struct MapScenes {
  MapLayout map;
  const char* board;
  const char* battle;
};

// The first row is also the fallback of LoadBoard(), so autumn must stay there.
constexpr MapScenes mapScenes[] = {
    {MapLayout::Fall, "DefaultBoard", "Playmat_Battle"},
    {MapLayout::Winter, "WinterBoard", "Playmat_WinterBattle"},
};

}  // namespace

Steps<Wait> LoadBoard(MapLayout map) {
  const auto row = std::ranges::find(mapScenes, map, &MapScenes::map);
  const MapScenes scenes = row == std::end(mapScenes) ? mapScenes[0] : *row;
  const auto board = LoadSceneLater(scenes.board, LoadMode::Additive);
  const auto battle = LoadSceneLater(scenes.battle, LoadMode::Additive);
  // Both loads have been requested by now, so neither waits for the other, and the slower one ends
  // the wait.
  co_yield Until{[&] { return board->Done() && battle->Done(); }};
}

MapLayout CurrentlyLoadedBoardMapLayout() {
  for (const MapScenes& scenes : mapScenes) {
    if (std::ranges::count(Scenes::Main().Loaded(), scenes.board, &Scene::Name)) return scenes.map;
  }
  return MapLayout::Invalid;
}

}  // namespace client::match
