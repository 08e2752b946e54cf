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

  bool autoForceOuter = false;     // the player can't decline the question as a whole
  Entity* targetEntity = nullptr;  // the entity on whose behalf the player chooses; by default the player

  // Returns an empty list if the answer names any entity that the match doesn't have.
  std::vector<Entity*> ParseResponse(const Value& answer) override;

 protected:
  ActionPtr askFor(std::shared_ptr<TargetInformation> step);
};

// Lets a player choose some entities of a list, in any order. There is an example at TargetPicker (target_picker.h).
class SelectedFrom : public EntityPicker {
 public:
  template <std::derived_from<Entity> T>
  SelectedFrom(const std::vector<T*>& entities, Match& match)
      : EntityPicker(match), entities(entities.begin(), entities.end()) {}
  // Offers the children that the pile has now.
  SelectedFrom(const Entity& pile, Match& match) : SelectedFrom(pile.Children(), match) {}

  int max = 1;
  int min = -1;  // -1: as many as `max`

  // Conditions on the entities, which are tested when the picker runs.
  std::vector<PropertiesPhrase> propertiesPhrases;

  // If this is true, the player isn't asked when the choice is forced and would have to include all entities that can
  // be chosen. All of them are then picked.
  bool autoSelect = false;

  HintTargetMap hintTargetMap;                               // entities that are highlighted
  std::shared_ptr<ReadOnlyAttributes> targetInfoAttributes;  // more data for the question, such as hints for the player

  Steps<ActionPtr> PickTargets() override;
  std::vector<Entity*> ParseResponse(const Value& answer) override;

 private:
  std::vector<Entity*> entities;
  std::optional<std::vector<Entity*>> autoSelected;
};

// Lets a player choose entities that have weights. Depending on `mode`, `targetWeight` is the highest or the lowest
// total weight that the player may choose.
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

// Picks the first children of a pile for which all conditions hold, without asking anybody.
class TakeFrom : public TargetPicker<Entity*> {
 public:
  // If `number` is negative, all matching children are picked.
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
