#pragma once

#include "client/ui/paths/path_mirrel.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

namespace framework::ui {

// Lets the body on its object move only along a path, whatever pushes it.
class PathMirrelJoint final : public Component {
 public:
  Ref<PathMirrel> connectedPath;
  // `precision1` positions on the path are compared to find the one nearest to the body, then `precision2` more on each
  // side of it.
  int precision1 = 100;
  int precision2 = 200;
  bool followPathOrientation = false;
  // Constantly pushes the body along the path.
  bool motor = false;
  int motorForce = 10;

  RECORD(PathMirrelJoint);

 private:
  void onUpdate() override;
  void hold(Body& body);

  FixedTimestep steps;
};

}  // namespace framework::ui
