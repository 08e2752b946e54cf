#pragma once

#include "client/ui/paths/path_mirrel.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

namespace framework::ui {

// Places copies of a template along a part of a path, as children of this component's object. The last copy is one step
// before the end, so that it doesn't coincide with the first one on a loop.
class DistributeOnPath final : public Component {
 public:
  TemplatePtr target;
  int count = 0;
  float startingFrom = 0;
  float endTo = 1;
  Ref<PathMirrel> path;

  // Places `count` copies of `target` on the path. If the object already has children, they are used as copies.
  // Children that aren't needed are destroyed.
  void Generate();

  RECORD(DistributeOnPath);
};

}  // namespace framework::ui
