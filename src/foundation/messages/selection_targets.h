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

// One step of a question to a player. Each derived class is another kind of step, such as choosing entities or a
// number.
struct TargetInformation : Object {
  bool selected = true;  // if false, the player isn't asked, and the answer has no response for this step
  AccountID accountID;
  std::optional<std::string> overrideKind;
  std::shared_ptr<ReadOnlyAttributes> attributes;
  std::shared_ptr<LocalizableTextVariables> targetPrompt;

  // Returns the name that determines how this step is presented: `overrideKind`, or else the name of the class.
  std::string GetKind() const;
  DESCRIBED(TargetInformation);

 protected:
  TargetInformation() = default;
};

using HintTargetMap = OrderedMap<TargetStrength, std::vector<EntityID>>;

// Asks for some of `validTargets`.
struct EntityListTargetInformation : TargetInformation {
  std::vector<EntityID> validTargets;
  int numberToSelect = 0;
  bool forced = false;
  int minimumToSelect = 0;
  HintTargetMap hintTargetMap;

  std::string ToString() const override;
  DESCRIBED(EntityListTargetInformation);
};

// Like EntityListTargetInformation, but the player also sees the entities that can't be chosen.
struct RevealEntityListTargetInformation : EntityListTargetInformation {
  std::vector<EntityID> allTargets;
  EntityID undoTarget;  // choosing this entity undoes the step
  OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>> revealEntities;

  std::string ToString() const override;
  DESCRIBED(RevealEntityListTargetInformation);
};

// Asks for some of `validTargets`, which have weights. Depending on `knapsackSelectionMode`, the total weight of the
// chosen entities must be at most or at least `targetWeight`.
struct KnapsackEntityListTargetInformation : TargetInformation {
  OrderedMap<EntityID, int> validTargets;
  int targetWeight = 0;
  KnapsackSelectionMode knapsackSelectionMode{};
  bool forced = false;
  HintTargetMap hintTargetMap;

  std::string ToString() const override;
  DESCRIBED(KnapsackEntityListTargetInformation);
};

// Asks for groups of entities. Each group can only be chosen as a whole.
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

// Asks for a number.
struct XTargetInformation : TargetInformation {
  bool forced = true;
  int min = 0;
  int max = 0;

  DESCRIBED(XTargetInformation);
};

}  // namespace foundation
