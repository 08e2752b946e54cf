#pragma once

#include "client/ui/paths/path_mirrel.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

namespace framework::ui {

// Holds the body on its object to a path: whatever pushes that, it only slides along.
class PathMirrelJoint final : public Component {
 public:
  Ref<PathMirrel> connectedPath;
  // How many places of the path are compared to find where the body is, and how many more around the nearest of them.
  int precision1 = 100;
  int precision2 = 200;
  bool followPathOrientation = false;
  // Pushes it along the path all the time.
  bool motor = false;
  int motorForce = 10;

  RECORD(PathMirrelJoint);

 private:
  void onUpdate() override;
  void hold(Body& body);

  FixedTimestep steps;
};

}  // namespace framework::ui
