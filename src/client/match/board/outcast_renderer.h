#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/ui/views/observer.h"
#include "game/enums.h"

namespace platform {
class Image;
}

namespace client::match {

// Returns the suit that would become the outcast with these lost souls: the clearing suit with the most cards. If
// several suits tie, `present` stays the outcast.
Suits ProjectedOutcast(const EntityComponent& lostSouls, Suits present);

// Shows the cult's outcast suit in `outcastImage`, and in `projectedImage` the suit that would be the next outcast as
// things stand, or an empty disc if that can't be known. An image is disabled while it has no suit to show. Belongs on
// or below any entity view. Each of the three references may be empty.
class OutcastRenderer final : public Observer {
 public:
  Ref<Image> outcastImage;
  Ref<SceneObject> hatedIndicator;
  Ref<Image> projectedImage;

  void DirtyUpdate() override;

  RECORD(OutcastRenderer);
};

}  // namespace client::match
