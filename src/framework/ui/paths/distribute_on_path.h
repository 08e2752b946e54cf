#pragma once

#include "client/ui/paths/path_mirrel.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

namespace framework::ui {

// Sets up copies of a template in a row along a stretch of a path, as children of its object. The last one stands a
// step before the end of the stretch, so on a loop none stands twice.
class DistributeOnPath final : public Component {
 public:
  TemplatePtr target;
  int count = 0;
  float startingFrom = 0;
  float endTo = 1;
  Ref<PathMirrel> path;

  // Keeps the children that it has, as far as they are needed.
  void Generate();

  RECORD(DistributeOnPath);
};

}  // namespace framework::ui
