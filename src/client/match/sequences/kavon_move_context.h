#pragma once

#include <string>

#include "client/match/match.h"
#include "client/ui/moves/move_context.h"
#include "client/ui/views/entity_view.h"
#include "foundation/util/ordered_map.h"

namespace client::match {

// A move or an effect of this game.
class KavonMoveContext : public MoveContext {
 public:
  using MoveContext::MoveContext;

  // They choose its path and its effect, together with those of its units and containers.
  OrderedSet<std::string> VFXFlavors;

  // Where an effect plays whose target is no container, and its place among its siblings; -1 is any.
  Ref<EntityView> FXAnchorView;
  Ref<SceneObject> FXAnchorTransform;
  int SiblingIndex = -1;
};

// A component in a view that knows where effects begin and end there.
class IEffectAnchors {
 public:
  virtual ~IEffectAnchors() = default;
  // For the effect or sequence of that name, or none.
  virtual SceneObject* GetFXTransform(const std::string& name) const = 0;
};

}  // namespace client::match
