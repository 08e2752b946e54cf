#pragma once

#include <memory>
#include <optional>

#include "client/match/data/attribute_data.h"
#include "client/ui/entities/entity_component.h"
#include "foundation/util/ordered_map.h"
#include "game/enums.h"

namespace client::match {

class SelectionNode;

// Lets a lesson control how the open question is answered. If the lesson forces a choice, the client makes this choice
// by itself. If the lesson filters a choice, the player has to make it, but can only choose what the lesson wants.
// Outside of lessons, the player is free to choose anything.
//
// A question can have several steps, which form a tree of nodes. `stepOne` is what to choose at the root of the tree,
// and `stepTwo` is what to choose at the nodes below it.
class SelectionFiltersData : public Following<> {
 public:
  explicit SelectionFiltersData(const EntityComponent& entity);

  bool AutoSelectActive() const;
  // Makes the forced choice for this node, if there is one, and advances the question. Returns whether it did.
  bool AutoSelectIfNeeded(SelectionNode& node) const;

  bool FiltersActive() const;
  bool CanSelect(EntityID id, const SelectionNode& node) const;
  bool CanSelect(int number, const SelectionNode& node) const;
  bool CanCancel(const SelectionNode& node) const;
  // Whether "done" is all that the player may choose.
  bool MustAdvance() const { return filtered.IsDone(); }

  // What the lesson wants the player to choose. These return an empty ID, nullopt or null if the choice is free.
  EntityID FilteredEntity(const SelectionNode& node) const;
  std::optional<int> FilteredInt() const { return filtered.Number(); }
  std::shared_ptr<const OrderedMap<EbblingService, int>> FilteredPrices() const { return filtered.Prices(); }

  // Returns whether the camera must not fly to the choices.
  bool FilteredBlockCameraMove() const { return blockCamera.ValueOr(false); }

 private:
  // How a lesson controls a choice. An empty ID, a negative number and empty prices count as not set.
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
