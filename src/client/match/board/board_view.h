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

// Where things are on the picture of a map, in its units from the upper left corner. The program that draws the map
// writes it.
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

  // The middle of the picture is the origin of the world, and a hundred of its units are one.
  vec3 InWorld(vec2 place) const { return vec3(place.x - size.x / 2, 0, size.y / 2 - place.y) / 100.0f; }

  RECORD(MapPlaces);
};

// At the top of a board's scene: puts a view on each clearing and forest of the map, and on each stretch of its river.
class BoardView final : public Component {
 public:
  MapLayout map = MapLayout::Fall;
  std::shared_ptr<const TextContent> places;
  TemplatePtr clearing, forest, river;
  // What grows in the forests: the sheet of their ForestCanopy.
  PicturePtr trees;
  // What shows until the picture of the land is there.
  Color background;

  MapPlaces Places() const;

  RECORD(BoardView);

 private:
  void onAwake() override;
};

// The light on the land tells the time of day.
class PhaseTint final : public VersionedDataComponentObserver<TurnPhaseData> {
 public:
  Ref<Graphic> land;
  // By Phases.
  std::vector<Color> colorsForPhase;
  float fadeTime = 1;

  RECORD(PhaseTint);

 private:
  void versionChanged() override;

  RoutineHandle fading;
};

// Below a view of the playmat: the fish that swims between two clearings, if one does.
class RiverFishRenderer final : public VersionedDataComponentObserver<FishData> {
 public:
  PathSegment segment;
  Ref<SceneObject> fish;

  RECORD(RiverFishRenderer);

 private:
  void versionChanged() override;
};

}  // namespace client::match
