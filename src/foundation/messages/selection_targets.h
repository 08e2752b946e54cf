#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "foundation/util/ordered_map.h"

// What a player may choose in one step of a selection.
namespace foundation {

class LocalizableText;
class LocalizableTextVariables;
class ReadOnlyAttributes;

VORN_ENUM(TargetStrength, Strong, Weak, Negative, Forced, Enhanced, Depleted, Super, CanAutoSelect, Any);
VORN_ENUM(TargetPreference, Optimal, Suboptimal, ForcedAttacker, Depleted, Super);
VORN_ENUM(KnapsackSelectionMode, AsMuchAsPossibleButNoMoreThan, AsLittleAsPossibleButNoLessThan);

// The base of all steps.
struct TargetInformation : Object {
  bool selected = true;  // otherwise the player isn't asked, and no answer comes for this step
  AccountID accountID;
  std::optional<std::string> overrideKind;
  std::shared_ptr<ReadOnlyAttributes> attributes;
  std::shared_ptr<LocalizableTextVariables> targetPrompt;

  // What tells how the step is presented: the name of its class, unless it has a kind of its own.
  std::string GetKind() const;
  DESCRIBED(TargetInformation);

 protected:
  TargetInformation() = default;
};

using HintTargetMap = OrderedMap<TargetStrength, std::vector<EntityID>>;

// Choose some of these entities.
struct EntityListTargetInformation : TargetInformation {
  std::vector<EntityID> validTargets;
  int numberToSelect = 0;
  bool forced = false;
  int minimumToSelect = 0;
  HintTargetMap hintTargetMap;

  std::string ToString() const override;
  DESCRIBED(EntityListTargetInformation);
};

// The same with all entities shown, also those that can't be chosen.
struct RevealEntityListTargetInformation : EntityListTargetInformation {
  std::vector<EntityID> allTargets;
  EntityID undoTarget;  // stands for taking the step back
  OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>> revealEntities;

  std::string ToString() const override;
  DESCRIBED(RevealEntityListTargetInformation);
};

// Choose entities by their weight.
struct KnapsackEntityListTargetInformation : TargetInformation {
  OrderedMap<EntityID, int> validTargets;
  int targetWeight = 0;
  KnapsackSelectionMode knapsackSelectionMode{};
  bool forced = false;
  HintTargetMap hintTargetMap;

  std::string ToString() const override;
  DESCRIBED(KnapsackEntityListTargetInformation);
};

// Choose groups of entities that go together.
struct EntityGroupingTargetInformation : TargetInformation {
  struct Grouping {
    std::vector<EntityID> items;

    RECORD(Grouping);
  };

  std::vector<Grouping> validTargets;
  int numberToSelect = 0;
  bool forced = false;
  int minimumToSelect = 0;
  HintTargetMap hintTargetMap;

  DESCRIBED(EntityGroupingTargetInformation);
};

struct CustomChoiceTargetInformation : TargetInformation {
  std::string sortType;
  std::vector<std::shared_ptr<LocalizableText>> choices;
  std::vector<std::shared_ptr<LocalizableText>> titles;

  DESCRIBED(CustomChoiceTargetInformation);
};

// Choose a number.
struct XTargetInformation : TargetInformation {
  bool forced = true;
  int min = 0;
  int max = 0;

  DESCRIBED(XTargetInformation);
};

}  // namespace foundation
