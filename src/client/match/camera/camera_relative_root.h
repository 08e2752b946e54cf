#pragma once

#include <string>

#include "client/match/match.h"
#include "client/ui/paths/root_modules.h"

namespace client::match {

// Keeps what flies in its place before the camera of a rig, while that moves.
class KavonCameraRelativePositionRootModule final : public CameraRelativePositionRootModule {
 public:
  std::string riggingName = "Playmat";

  RECORD(KavonCameraRelativePositionRootModule);

 private:
  SceneObject* findCamera() override;
};

}  // namespace client::match
