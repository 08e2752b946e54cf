#pragma once

#include <memory>
#include <optional>

#include "client/match/data/attribute_data.h"
#include "client/ui/entities/entity_component.h"
#include "foundation/util/ordered_map.h"
#include "game/enums.h"

namespace client::match {

class SelectionNode;

// How a lesson steers the open question. What is forced, the client chooses by itself; what is filtered, the player
// has to choose just so. Step one is the root of the question, step two any node below it. Outside of lessons nothing
// is forced and everything allowed.
class SelectionFiltersData : public Following<> {
 public:
  explicit SelectionFiltersData(const EntityComponent& entity);

  bool AutoSelectActive() const;
  // Makes the forced choice, if there is one for this node, advances, and answers whether it did.
  bool AutoSelectIfNeeded(SelectionNode& node) const;

  bool FiltersActive() const;
  bool CanSelect(EntityID id, const SelectionNode& node) const;
  bool CanSelect(int number, const SelectionNode& node) const;
  bool CanCancel(const SelectionNode& node) const;
  // Whether "done" is all that the player may choose.
  bool MustAdvance() const { return filtered.IsDone(); }

  // What the player has to choose; each is none where the choice is free.
  EntityID FilteredEntity(const SelectionNode& node) const;
  std::optional<int> FilteredInt() const { return filtered.Number(); }
  std::shared_ptr<const OrderedMap<EbblingService, int>> FilteredPrices() const { return filtered.Prices(); }

  // Whether the camera stays away from the targets.
  bool FilteredBlockCameraMove() const { return blockCamera.ValueOr(false); }

 private:
  // An empty identifier, a negative number and empty prices are as good as none.
  struct Steering {
    const Attribute<EntityID>& stepOne;
    const Attribute<EntityID>& stepTwo;
    const Attribute<std::optional<int>>& number;
    const Attribute<std::optional<bool>>& done;
    const Attribute<std::shared_ptr<OrderedMap<EbblingService, int>>>& prices;

    std::optional<int> Number() const { return number.ValueOr(-1) >= 0 ? number.Value() : std::nullopt; }
    bool IsDone() const { return done.ValueOr(false); }
    std::shared_ptr<const OrderedMap<EbblingService, int>> Prices() const {
      return OrEmpty(prices.Value()).empty() ? nullptr : prices.Value();
    }
    bool Active() const { return stepOne.Value() || stepTwo.Value() || Number() || IsDone() || Prices(); }
  };

  bool makeForcedChoice(SelectionNode& node) const;

  Steering forced;
  Steering filtered;
  const Attribute<std::optional<bool>>& blockCamera;
};

}  // namespace client::match
