#pragma once

#include <string>

#include "client/match/match.h"
#include "client/ui/paths/root_modules.h"

namespace client::match {

// Makes a path move together with the camera of a NamedRigging, so that what flies along it keeps its place on the
// screen.
class KavonCameraRelativePositionRootModule final : public CameraRelativePositionRootModule {
 public:
  std::string riggingName = "Playmat";

  RECORD(KavonCameraRelativePositionRootModule);

 private:
  SceneObject* findCamera() override;
};

}  // namespace client::match
