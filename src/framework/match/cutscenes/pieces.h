#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "client/ui/views/entity_view.h"
#include "framework/match/match.h"
#include "platform/geometry.h"

// How scene files name what lies on the table: "BoardNode_8/Sawmill" is the first sawmill in that clearing, and
// "Deck" a pile of the playmat.

namespace framework::match {

// None where the match has no such entity, or hasn't come yet.
EntityComponent* PieceAt(std::string_view path);
// What shows it on the table, or none.
EntityView* ViewAt(std::string_view path);

// Where a point of an object is seen, in pixels of the window.
vec2 ScreenPositionOf(const SceneObject& object, vec3 offset = {});

// Stands where such a piece is seen, also when that moves on: for what looks at it, or is put up there.
class StandsAtPiece final : public Component {
 public:
  std::string path;
  vec3 offset{0};
  // About how many seconds it takes to another place. 0: none.
  float glideTime = 0;

  // From now on at another piece.
  void GoTo(std::string newPath) { path = std::move(newPath); }
  // Where it stands. It may not have had its first frame yet.
  vec3 Place();

  RECORD(StandsAtPiece);

 private:
  void onLateUpdate() override;

  bool hasStood = false;
  vec3 velocity{0};
};

}  // namespace framework::match
