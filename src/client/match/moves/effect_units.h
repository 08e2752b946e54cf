#pragma once

#include <string>
#include <vector>

#include "client/match/moves/kavon_move_context.h"

namespace platform {
class Animator;
}

namespace client::match {

// The service that spawns the units which carry an effect along its path, through the FlavoredUnitViewProvider beside
// it.
class KavonVFXUnitProvider final : public Component {
 public:
  // By the flavours of the move. The caller binds it, and despawns it.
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

// In a view: where the effects of some names appear, and what they set going there. Of equal names the last counts.
class EntityFXLocator final : public Component {
 public:
  std::vector<FendrilAnchorInfo> fendrilAnchors;
  std::vector<FXAnimatorInfo> fxAnimators;

  // That of a view, or none.
  static const EntityFXLocator* Of(const EntityView& view);

  // None, and nothing, for an unknown name.
  SceneObject* GetFXTransform(const std::string& fxName) const;
  void TryPlayFX(const std::string& fxName) const;

  RECORD(EntityFXLocator);
};

// The place in a view where an effect of this name appears: the view's own object, unless its locator knows better.
SceneObject& FXPlaceIn(EntityView& view, const std::string& fxName);

}  // namespace client::match
