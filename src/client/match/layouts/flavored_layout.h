#pragma once

#include <vector>

#include "client/match/layouts/layout_pile.h"
#include "client/match/views/flavors.h"

namespace client::match {

// Splits a pile into parts, each an object with PileFlavors and perhaps a layout of its own. A view belongs to the part
// with most flavours that its entity matches, the first of equals; without one it stands at the layout's own object.
class FlavoredLayout final : public Component, public IKavonViewLayout {
 public:
  std::vector<Ref<PileFlavors>> flavoredContainers;
  // A part is active only while it has a view, or one is on its way: a layout group then closes the row.
  bool disablePileOnEmpty = false;

  SceneObject& GetSlotFor(UnitView& view) override;
  void Layout(const UnitViews& views) override;
  void UpdatePosition(UnitView& view, UnitPosition& position) override;

  RECORD(FlavoredLayout);

 private:
  PileFlavors* partOf(const UnitView& view) const;
};

// Gives parts of a clearing to the seats, in their order: "Warrior" or "Pawn", and the faction.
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
