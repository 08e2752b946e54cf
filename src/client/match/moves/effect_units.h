#pragma once

#include <string>
#include <vector>

#include "client/match/moves/kavon_move_context.h"

namespace platform {
class Animator;
}

namespace client::match {

// The service that spawns units, the views that show an effect and fly along its path. It uses the
// FlavoredUnitViewProvider on the same object.
class KavonVFXUnitProvider final : public Component {
 public:
  // Spawns a unit, whose template is chosen by the flavors of the move. The caller must Init() and despawn the unit.
  UnitView& GetVFXUnit(const KavonMoveContext& context);

  RECORD(KavonVFXUnitProvider);
};

struct FendrilAnchorInfo {
  std::string fxName;
  Ref<SceneObject> fendrilAnchor;

  RECORD(FendrilAnchorInfo);
};

struct AnimatorTrigger {
  std::string triggerName;
  Ref<Animator> fxAnimator;

  RECORD(AnimatorTrigger);
};

struct FXAnimatorInfo {
  std::string fxName;
  std::vector<AnimatorTrigger> fxAnimators;

  RECORD(FXAnimatorInfo);
};

// Belongs in a view's template. Says where effects appear in the view, and which animators they trigger, by the names
// of the effects. If a name occurs twice, the last entry counts.
class EntityFXLocator final : public Component {
 public:
  std::vector<FendrilAnchorInfo> fendrilAnchors;
  std::vector<FXAnimatorInfo> fxAnimators;

  // Returns the EntityFXLocator of a view, or nullptr.
  static const EntityFXLocator* Of(const EntityView& view);

  // If the name is unknown, GetFXTransform() returns nullptr and TryPlayFX() does nothing.
  SceneObject* GetFXTransform(const std::string& fxName) const;
  void TryPlayFX(const std::string& fxName) const;

  RECORD(EntityFXLocator);
};

// Returns the object in a view at which an effect appears. This is the view's own object, unless the view's locator
// names another one for the effect.
SceneObject& FXPlaceIn(EntityView& view, const std::string& fxName);

}  // namespace client::match
