#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/ui/views/container_view.h"
#include "platform/scene/template.h"

namespace client::ui {

// The seconds between the starts of two views in the same move. If the limits differ, each pause is random.
struct Stagger {
  float least = 0;
  float most = 0;
};

// Describes how some unit views move from one container to another.
class MoveContext {
 public:
  MoveContext() = default;
  // Sets `newSize` to the number of views in the destination before the move. MirrelMoveCommand adds the new ones.
  MoveContext(std::string sequenceName, ContainerView* start, ContainerView* dest);
  virtual ~MoveContext() = default;

  std::string sequenceName;
  Ref<ContainerView> start;  // nullptr if the views are new
  Ref<ContainerView> dest;
  std::vector<Ref<UnitView>> views;
  std::vector<int> slots;  // one for each view
  int newSize = -1;        // how many views the destination has afterwards; -1: not known
  int MoveLayer = MoveLayers::Moving;

  // The template of the path, with a PathAnimator on its top object; nullptr if the views don't fly. See PathProvider.
  TemplatePtr Path;
  Stagger stagger;

  void AddView(int slot, UnitView& view);

  bool HasStagger() const { return stagger.most > 0; }
  // In seconds.
  float GetStagger() const;
  // Returns whether both moves have a view in common.
  bool Overlaps(const MoveContext& other) const;
};

}  // namespace client::ui
