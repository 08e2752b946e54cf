#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/ui/views/container_view.h"
#include "platform/scene/template.h"

namespace client::ui {

// The time between the starts of two units of a move: drawn anew for each, where the limits differ.
struct Stagger {
  float least = 0;
  float most = 0;
};

// Some unit views on their way from one container to another.
class MoveContext {
 public:
  MoveContext() = default;
  // The new size begins as the number of views that the destination has.
  MoveContext(std::string sequenceName, ContainerView* start, ContainerView* dest);
  virtual ~MoveContext() = default;

  std::string sequenceName;
  Ref<ContainerView> start;  // none for what appears
  Ref<ContainerView> dest;
  std::vector<Ref<UnitView>> views;
  std::vector<int> slots;  // one for each view
  int newSize = -1;        // how many views the destination has afterwards; -1: not known
  int MoveLayer = MoveLayers::Moving;

  // A template with a PathAnimator at its top, or none: see PathProvider.
  TemplatePtr Path;
  Stagger stagger;

  void AddView(int slot, UnitView& view);

  bool HasStagger() const { return stagger.most > 0; }
  // In seconds.
  float GetStagger() const;
  // Whether they have a view in common.
  bool Overlaps(const MoveContext& other) const;
};

}  // namespace client::ui
