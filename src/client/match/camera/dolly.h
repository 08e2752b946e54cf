#pragma once

#include <string>

#include "client/match/match.h"
#include "client/shell/prompts/vignette.h"
#include "foundation/json/class_info.h"
#include "platform/ui/live.h"
#include "runtime/component.h"

namespace client::match {

// A shot in which the board's camera moves as in a film. An animation clip moves `cameraAnchor`, an object below this
// one, and the camera follows that object. The TriggeredBlockingAnimation on the same object as this component plays
// the clip, and the name of its trigger is the name of the shot.
class NamedDollyAnimation final : public Component {
 public:
  Ref<SceneObject> cameraAnchor;

  const std::string& ShotName() const;
  // Plays the shot. Afterwards, the camera is back where the player left it.
  Steps<Wait> TriggerAndBlock();

  RECORD(NamedDollyAnimation);

 private:
  const Listed<NamedDollyAnimation> listed{*this};
};

// The service that plays a camera shot by its name. Does nothing for an unknown name.
class DollyGrip final : public Component, public IDollyGrip {
 public:
  Steps<Wait> PlayDollyAnimation(std::string name) override;

  RECORD(DollyGrip);
};

}  // namespace client::match
