/*
 * Builds the board from the places on the map's picture, and keeps its tint and fish in step with
 * the match. BoardView creates the views once, on waking, and gives each one the node index or
 * river segment that ties it to the game's data. PhaseTint and RiverFishRenderer then react to
 * each new version of their data.
 */
#include "client/match/board/board_view.h"

#include <cstddef>

#include "client/match/board/forest.h"
#include "client/match/camera/rigs.h"
#include "client/match/views/data_providers.h"
#include "foundation/commands/finder.h"
#include "game/board/board_layout.h"
#include "platform/animation/tween.h"
#include "platform/content/picture.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/ui/image.h"

namespace client::match {

// Parses the text again on every call, and throws if `places` isn't set.
MapPlaces BoardView::Places() const { return JSON::Parse<MapPlaces>(OrThrow(places.get()).text); }

void BoardView::onAwake() {
  const MapPlaces drawn = Places();
  for (const MapPlaces::Node& node : drawn.nodes) {
    const bool isForest = GetLayout(map).nodes.at(node.index).nodeType == NodeTypes::Forest;
    (isForest ? forest : clearing)->Instantiate(&Object(), [&](SceneObject& view) {
      view.SetName(view.Name() + std::to_string(node.index));
      // On a picture of 2000 by 1000, a node at (1500, 250) comes to (5, 0, 2.5). The position is
      // local, so it matches the world only while the board's root is at the origin.
      TransformOf(view).SetLocalPosition(drawn.InWorld(node.position));
      OrThrow(view.Find<BoardNodeDataProvider>()).nodeIndex = node.index;
      if (isForest) OrThrow(view.FindBelow<ForestCanopy>(Inactive::Include)).sheet = trees;
    });
  }
  for (const MapPlaces::Way& way : drawn.rivers) {
    river->Instantiate(&Object(), [&](SceneObject& view) {
      TransformOf(view).SetLocalPosition(drawn.InWorld(way.middle));
      OrThrow(view.Find<RiverFishRenderer>()).segment = {way.from, way.to};
    });
  }
  // A scene without a KeyGrip keeps its camera's background.
  if (const auto* grip = Finder::TryFind<KeyGrip>()) grip->MainCamera->background = background;
}

void PhaseTint::versionChanged() {
  // Starting from the tint on screen avoids a jump if the phase changes during a fade.
  const Color from = land->Tint();
  // Without a phase, the color of Setup is used. A phase that has no entry in colorsForPhase
  // throws.
  const Color to = colorsForPhase.at(static_cast<std::size_t>(Model()->Phase().value_or(Phases::Setup)));
  // Must come before the comparison, or an unfinished fade would go on towards the color of an
  // earlier phase.
  fading.Stop();
  if (from == to) return;
  fading = Start(Tween(fadeTime, [this, from, to](float way) {
    land->SetTint(Color{glm::mix(from.r, to.r, way), glm::mix(from.g, to.g, way), glm::mix(from.b, to.b, way)});
  }));
}

void RiverFishRenderer::versionChanged() {
  const auto& swimming = Model()->Fish();
  // A segment without an entry counts as Invalid, which hides the fish.
  const Suits suit = swimming.contains(segment) ? swimming.at(segment) : Suits::Invalid;
  fish->SetActive(suit != Suits::Invalid);
  if (suit == Suits::Invalid) return;
  OrThrow(fish->Find<Image>()).SetShown(Content::Main().Load<Picture>("art/markers/Fish" + EnumUtil::ToString(suit)));
}

DESCRIBE_RECORD(MapPlaces::Node, void, MEMBER(index, "index"), MEMBER(position, "position"))
DESCRIBE_RECORD(MapPlaces::Way, void, MEMBER(from, "from"), MEMBER(to, "to"), MEMBER(middle, "middle"))
DESCRIBE_RECORD(MapPlaces, void, MEMBER(size, "size"), MEMBER(nodes, "nodes"), MEMBER(paths, "paths"),
                MEMBER(rivers, "rivers"))
DESCRIBE_RECORD(BoardView, void, MEMBER(map, "map"), MEMBER(places, "places"), MEMBER(clearing, "clearing"),
                MEMBER(forest, "forest"), MEMBER(river, "river"), MEMBER(trees, "trees"),
                MEMBER(background, "background"))
DESCRIBE_RECORD(PhaseTint, void, MEMBER(land, "land"), MEMBER(colorsForPhase, "colorsForPhase"),
                MEMBER(fadeTime, "fadeTime"))
DESCRIBE_RECORD(RiverFishRenderer, void, MEMBER(fish, "fish"))

}  // namespace client::match
