#pragma once

#include <string>

#include "client/match/match.h"
#include "client/shell/prompts/vignette.h"
#include "foundation/json/class_info.h"
#include "platform/ui/live.h"
#include "runtime/component.h"

namespace client::match {

// A shot of the board's camera that a clip has drawn: an object below this one shows where the camera is. The clip is
// that of the TriggeredBlockingAnimation beside it, whose trigger names the shot.
class NamedDollyAnimation final : public Component {
 public:
  Ref<SceneObject> cameraAnchor;

  const std::string& ShotName() const;
  // In the end the camera is back where the player left it.
  Steps<Wait> TriggerAndBlock();

  RECORD(NamedDollyAnimation);

 private:
  const Listed<NamedDollyAnimation> listed{*this};
};

// The service that plays such a shot by its name. An unknown name is over at once.
class DollyGrip final : public Component, public IDollyGrip {
 public:
  Steps<Wait> PlayDollyAnimation(std::string name) override;

  RECORD(DollyGrip);
};

}  // namespace client::match
