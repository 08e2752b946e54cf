#pragma once

#include <string>
#include <utility>

#include "client/match/views/flavors.h"
#include "client/ui/moves/path_provider.h"

namespace client::match {

// A move of this game: of pieces or cards, or of an effect.
class KavonMoveContext final : public MoveContext {
 public:
  using MoveContext::MoveContext;

  // Where an effect plays that has no container to go to: the view, and a named place in it.
  Ref<EntityView> FXAnchorView;
  Ref<SceneObject> FXAnchorTransform;
  // Where an effect sets out that has no container to leave; without one, at its anchor.
  Ref<SceneObject> FXSource;
  // The effect's place among its siblings; -1: any.
  int SiblingIndex = -1;
  // They join those by which its path and its effect are chosen.
  OrderedSet<std::string> VFXFlavors;

  void WithFlavor(std::string flavor) { VFXFlavors.insert(std::move(flavor)); }
  template <class Flavors>
  void WithFlavors(const Flavors& flavors) {
    for (const std::string& flavor : flavors) WithFlavor(flavor);
  }
};

// The context with the flavours of a move:
//
//   its sequence's name, its own flavours, and the tags that the rules have disabled
//   "Move", "From<pile>", "To<pile>", "OnRiver"    between two piles, each by its destinationID or its entity's name
//   "Introduce", "To<pile>"                        into a pile
//   "At<entity>"                                   without a pile, at its anchor
//   "Hidden", "PnPOpponent"                        where both piles are so
//   "Attacker", "Defender", "QuickBattle"          in a battle, by the owners of the piles or else of the anchor
TemplateFlavorContext WithMoveContext(TemplateFlavorContext context, const MoveContext& move);

// The context with the flavours of a camera's flight, such as "DistanceNear", "FromHigh" and "ToMid".
TemplateFlavorContext WithCameraMoveContext(TemplateFlavorContext context, vec3 from, vec3 to);

// Chooses among the paths of content/match/paths/ by the flavours of the move, of its first entity and of that one's
// owner. Where none suits, the move has no path.
class FlavoredPathProvider final : public PathProvider {
 public:
  void AddPathToContext(MoveContext& context) override;

  RECORD(FlavoredPathProvider);
};

// Beside a path: how several units take it. Read it from PoolManager::Prototype().
class MultiMoveData final : public Component {
 public:
  float minimumStaggerDelay = 0;
  float maximumStaggerDelay = 0;
  // How many units an effect sends along it.
  int FXUnitCount = 1;

  RECORD(MultiMoveData);
};

}  // namespace client::match
