#pragma once

#include <vector>

#include "client/match/layouts/layout_pile.h"
#include "client/match/views/flavors.h"

namespace client::match {

// Splits a pile into parts. Each part is an object with PileFlavors, and may have a layout of its own. A view is placed
// in the part whose flavors match the view's entity. If several parts match, the one with the most flavors is chosen,
// or the first of these if there is a tie. For example, wood matches the parts "Token" and "Token, Wood", and is placed
// in the second one. A view that matches no part is placed at this object.
class FlavoredLayout final : public Component, public IKavonViewLayout {
 public:
  std::vector<Ref<PileFlavors>> flavoredContainers;
  // If true, a part of the pile is inactive while it is empty and no view is on its way there. So a layout group leaves
  // no gap for an empty part.
  bool disablePileOnEmpty = false;

  SceneObject& GetSlotFor(UnitView& view) override;
  void Layout(const UnitViews& views) override;
  void UpdatePosition(UnitView& view, UnitPosition& position) override;

  RECORD(FlavoredLayout);

 private:
  PileFlavors* partOf(const UnitView& view) const;
};

// Gives each player a part of a clearing for their pieces, in the order of the seats. The part shows pieces that have
// two keywords, called flavors: "Pawn" for a wanderer or "Warrior" for any other player, and the name of the player's
// faction.
class KavonUnitPileFlavorManager final : public Component {
 public:
  std::vector<Ref<PileFlavors>> pileFlavors;

  RECORD(KavonUnitPileFlavorManager);

 private:
  void onAwake() override;
  void registerPlayerPile(int index, const EntityComponent& player);

  Subscription players;
};

}  // namespace client::match
