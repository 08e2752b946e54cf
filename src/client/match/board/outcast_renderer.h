#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/ui/views/observer.h"
#include "game/enums.h"

namespace platform {
class Image;
}

namespace client::match {

// The suit that would become the outcast with these lost souls: the one of a clearing that has the most cards. Without
// such a one the present outcast stays.
Suits ProjectedOutcast(const EntityComponent& lostSouls, Suits present);

// Below any view, such as the cult's panel: its outcast, and the next one as things stand. An image is switched off
// while there is no such suit. Each of the three parts may be left out.
class OutcastRenderer final : public Observer {
 public:
  Ref<Image> outcastImage;
  Ref<SceneObject> hatedIndicator;
  Ref<Image> projectedImage;

  void DirtyUpdate() override;

  RECORD(OutcastRenderer);
};

}  // namespace client::match
