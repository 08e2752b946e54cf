#pragma once

#include <concepts>
#include <optional>
#include <vector>

#include "engine/entities/entity.h"
#include "engine/pickers/properties_phrase.h"
#include "engine/pickers/target_picker.h"
#include "foundation/messages/selection_targets.h"

namespace engine {

// Asks a player for entities. `forced` means that the player can't choose fewer than the minimum.
class EntityPicker : public TargetPicker<Entity*> {
 public:
  using TargetPicker::TargetPicker;

  bool autoForceOuter = false;     // the player can't close the question as a whole, either
  Entity* targetEntity = nullptr;  // in whose name the entities are offered; without one, it is the player who is asked

  // An answer that names an entity which the match doesn't have is no use as a whole.
  std::vector<Entity*> ParseResponse(const Value& answer) override;

 protected:
  ActionPtr askFor(std::shared_ptr<TargetInformation> step);
};

// Lets a player choose some entities of a list, in any order. See TargetPicker for how a rule asks.
class SelectedFrom : public EntityPicker {
 public:
  template <std::derived_from<Entity> T>
  SelectedFrom(const std::vector<T*>& entities, Match& match)
      : EntityPicker(match), entities(entities.begin(), entities.end()) {}
  // The children of a pile, as they are now.
  SelectedFrom(const Entity& pile, Match& match) : SelectedFrom(pile.Children(), match) {}

  int max = 1;
  int min = -1;  // -1: as many as `max`

  // Conditions on the entities, which are tested when the picker runs.
  std::vector<PropertiesPhrase> propertiesPhrases;

  // Takes all that can be chosen, and doesn't ask, when the choice is forced and there are no more than the player must
  // choose.
  bool autoSelect = false;

  HintTargetMap hintTargetMap;                               // entities that are highlighted
  std::shared_ptr<ReadOnlyAttributes> targetInfoAttributes;  // further hints

  Steps<ActionPtr> PickTargets() override;
  std::vector<Entity*> ParseResponse(const Value& answer) override;

 private:
  std::vector<Entity*> entities;
  std::optional<std::vector<Entity*>> autoSelected;
};

// Lets a player choose entities by their weight, up to a total.
class KnapsackSelectedFrom : public EntityPicker {
 public:
  KnapsackSelectedFrom(const OrderedMap<Entity*, int>& weights, int targetWeight, KnapsackSelectionMode mode,
                       Match& match);
  ~KnapsackSelectedFrom() override;

  Steps<ActionPtr> PickTargets() override;

 private:
  OrderedMap<Entity*, int> weights;
  int targetWeight;
  KnapsackSelectionMode mode;
};

// Takes the first children of a pile for whom all conditions hold. Nobody is asked.
class TakeFrom : public TargetPicker<Entity*> {
 public:
  // A negative number takes all.
  TakeFrom(int number, const Entity& pile, Match& match) : TargetPicker(match), number(number), pile(pile) {}

  std::vector<PropertiesPhrase> propertiesPhrases;

  std::vector<Entity*> ParseResponse(const Value& answer) override;

 private:
  int number;
  const Entity& pile;
};

class AllFrom : public TakeFrom {
 public:
  AllFrom(const Entity& pile, Match& match) : TakeFrom(-1, pile, match) {}
};

class SingleFrom : public TakeFrom {
 public:
  SingleFrom(const Entity& pile, Match& match) : TakeFrom(1, pile, match) {}
};

}  // namespace engine
