#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/match/data/playmat_data.h"
#include "client/ui/views/observer.h"
#include "game/enums.h"
#include "platform/content/picture.h"
#include "platform/content/text_content.h"
#include "platform/geometry.h"
#include "platform/scene/template.h"

namespace platform {
class Graphic;
}

namespace client::match {

// Positions on the picture of a map, measured from its upper left corner in units of the picture. The script that draws
// the map writes them.
struct MapPlaces {
  struct Node {
    int index = 0;
    vec2 position{0};
    RECORD(Node);
  };
  struct Way {
    int from = 0, to = 0;
    vec2 middle{0};
    RECORD(Way);
  };

  vec2 size{0};
  std::vector<Node> nodes;
  std::vector<Way> paths, rivers;

  // Converts to world coordinates. The middle of the picture is the origin of the world, and 100 units of the picture
  // are one of the world.
  vec3 InWorld(vec2 place) const { return vec3(place.x - size.x / 2, 0, size.y / 2 - place.y) / 100.0f; }

  RECORD(MapPlaces);
};

// Belongs on the root object of a board. Creates the views of the map's clearings, forests and stretches of river.
class BoardView final : public Component {
 public:
  MapLayout map = MapLayout::Fall;
  std::shared_ptr<const TextContent> places;
  TemplatePtr clearing, forest, river;
  // A picture of different trees side by side, for the ForestCanopy of each forest.
  PicturePtr trees;
  // Seen around the land, and until the picture of the land is loaded.
  Color background;

  MapPlaces Places() const;

  RECORD(BoardView);

 private:
  void onAwake() override;
};

// Tints the land by the phase of the turn, like the light at that time of day.
class PhaseTint final : public VersionedDataComponentObserver<TurnPhaseData> {
 public:
  Ref<Graphic> land;
  // Indexed by Phases.
  std::vector<Color> colorsForPhase;
  float fadeTime = 1;

  RECORD(PhaseTint);

 private:
  void versionChanged() override;

  RoutineHandle fading;
};

// Shows the fish that swims between two clearings, if there is one. Belongs on or below a view of the playmat.
class RiverFishRenderer final : public VersionedDataComponentObserver<FishData> {
 public:
  PathSegment segment;
  Ref<SceneObject> fish;

  RECORD(RiverFishRenderer);

 private:
  void versionChanged() override;
};

}  // namespace client::match
