#pragma once

#include <string>
#include <utility>

#include "client/match/views/flavors.h"
#include "client/ui/moves/path_provider.h"

namespace client::match {

// Describes how pieces, cards or an effect move on the screen.
class KavonMoveContext final : public MoveContext {
 public:
  using MoveContext::MoveContext;

  // Where an effect appears if it doesn't fly to a container: a view, and an object in that view.
  Ref<EntityView> FXAnchorView;
  Ref<SceneObject> FXAnchorTransform;
  // The object where an effect's units start. If it isn't set, new units start at the container `start`, or without
  // that, where the effect appears.
  Ref<SceneObject> FXSource;
  // Not used.
  int SiblingIndex = -1;
  // Additional keywords for choosing the templates of the path and of the view that shows an effect.
  OrderedSet<std::string> VFXFlavors;

  void WithFlavor(std::string flavor) { VFXFlavors.insert(std::move(flavor)); }
  template <class Flavors>
  void WithFlavors(const Flavors& flavors) {
    for (const std::string& flavor : flavors) WithFlavor(flavor);
  }
};

// Returns a copy of `context` with these additional flavors, the keywords by which a path for `move` is chosen:
//
//   the sequence's name, the VFXFlavors, and the playmat's attribute DisabledMoveTags
//   "Move", "From<pile>", "To<pile>"    for a move from one pile to another
//   "OnRiver"                           if a river connects the two piles
//   "Introduce", "To<pile>"             for a move into a pile, if it doesn't come from another pile
//   "At<entity>"                        for an effect without piles, with the name of the FXAnchorView's entity
//   "Hidden"                            if each of the two piles is a HiddenPile or has the flavor "Hidden"
//   "PnPOpponent"                       if both piles have the flavor "PnPOpponent"
//   "Attacker", "Defender"              in a battle, if the owner of one of the piles attacks or defends
//   "QuickBattle"                       in a battle for which UseQuickBattle() is true
//
// <pile> is the pile's destinationID. If that is empty, <pile> is the name of the pile's entity. For "Attacker" and
// "Defender", the owner of the FXAnchorView counts if neither pile has an owner.
TemplateFlavorContext WithMoveContext(TemplateFlavorContext context, const MoveContext& move);

// Returns the context with the flavors of a camera flight, such as "DistanceNear", "FromHigh" and "ToMid".
TemplateFlavorContext WithCameraMoveContext(TemplateFlavorContext context, vec3 from, vec3 to);

// Chooses a path from content/match/paths/ by keywords that describe the move, its first entity and that entity's
// owner. If none fits, the move has no path.
class FlavoredPathProvider final : public PathProvider {
 public:
  void AddPathToContext(MoveContext& context) override;

  RECORD(FlavoredPathProvider);
};

// Says how several units travel along a path. Belongs on the same object as the path. Read it from the path's template,
// with PoolManager::Prototype().
class MultiMoveData final : public Component {
 public:
  float minimumStaggerDelay = 0;
  float maximumStaggerDelay = 0;
  // How many units are created for an effect that takes this path.
  int FXUnitCount = 1;

  RECORD(MultiMoveData);
};

}  // namespace client::match
