#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "client/ui/views/entity_view.h"
#include "framework/match/match.h"
#include "platform/geometry.h"

// Finds pieces and piles by the paths that scene files use: "BoardNode_8/Sawmill" is the first sawmill in clearing 8,
// and "Deck" is a pile of the playmat.

namespace framework::match {

// Returns the entity at this path, or nullptr if there is none or no match yet.
EntityComponent* PieceAt(std::string_view path);
// Returns the view that shows the entity on the table, or nullptr.
EntityView* ViewAt(std::string_view path);

// Where a point of an object is seen, in pixels of the window.
vec2 ScreenPositionOf(const SceneObject& object, vec3 offset = {});

// Moves its object along with a piece, for cameras that look at the piece and for effects that are shown there.
class StandsAtPiece final : public Component {
 public:
  std::string path;
  vec3 offset{0};
  // About how many seconds the object takes to follow the piece. If this is 0, it follows at once.
  float glideTime = 0;

  // Makes the object follow another piece from now on.
  void GoTo(std::string newPath) { path = std::move(newPath); }
  // Returns the object's position, which is right even before its first frame.
  vec3 Place();

  RECORD(StandsAtPiece);

 private:
  void onLateUpdate() override;

  bool hasStood = false;
  vec3 velocity{0};
};

}  // namespace framework::match
