/*
 * Describes the kinds of steps that a question can have, and builds the texts of some of them. The
 * reveal step extends the entity list step, while the knapsack and grouping steps derive from
 * TargetInformation and repeat members such as `forced`, because their `validTargets` have other
 * types. GetKind() prefers `overrideKind` to the class name, so one class can serve steps that are
 * presented differently. The serialized name of `knapsackSelectionMode` is just "selectionMode".
 */
#include "foundation/messages/selection_targets.h"

#include <fmt/format.h>

#include "foundation/attributes/attributes.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"

namespace foundation {

// clang-format off
DESCRIBE_AS(ClassKind::Hinted, TargetInformation, void,
            MEMBER(selected, "selected"),
            MEMBER(accountID, "accountID"),
            MEMBER(overrideKind, "overrideKind"),
            MEMBER(attributes, "attributes"),
            MEMBER(targetPrompt, "targetPrompt"))
DESCRIBE(EntityListTargetInformation, TargetInformation,
         MEMBER(validTargets, "validTargets"),
         MEMBER(numberToSelect, "numberToSelect"),
         MEMBER(forced, "forced"),
         MEMBER(minimumToSelect, "minimumToSelect"),
         MEMBER(hintTargetMap, "hintTargetMap"))
DESCRIBE(RevealEntityListTargetInformation, EntityListTargetInformation,
         MEMBER(allTargets, "allTargets"),
         MEMBER(undoTarget, "undoTarget"),
         MEMBER(revealEntities, "revealEntities"))
DESCRIBE(KnapsackEntityListTargetInformation, TargetInformation,
         MEMBER(validTargets, "validTargets"),
         MEMBER(targetWeight, "targetWeight"),
         MEMBER(knapsackSelectionMode, "selectionMode"),
         MEMBER(forced, "forced"),
         MEMBER(hintTargetMap, "hintTargetMap"))
DESCRIBE(EntityGroupingTargetInformation, TargetInformation,
         MEMBER(validTargets, "validTargets"),
         MEMBER(numberToSelect, "numberToSelect"),
         MEMBER(forced, "forced"),
         MEMBER(minimumToSelect, "minimumToSelect"),
         MEMBER(hintTargetMap, "hintTargetMap"))
DESCRIBE_RECORD(EntityGroupingTargetInformation::Grouping, void,
                MEMBER(items, "items"))
DESCRIBE(CustomChoiceTargetInformation, TargetInformation,
         MEMBER(sortType, "sortType"),
         MEMBER(choices, "choices"),
         MEMBER(titles, "titles"))
DESCRIBE(XTargetInformation, TargetInformation,
         MEMBER(forced, "forced"),
         MEMBER(min, "min"),
         MEMBER(max, "max"))
// clang-format on

std::string TargetInformation::GetKind() const { return overrideKind.value_or(std::string(Class().name)); }

// Leaves out how many entities may be chosen and whether the step is forced, so steps that differ
// only in these have the same text.
std::string EntityListTargetInformation::ToString() const {
  return fmt::format("[EntityListTargetInformation] ValidTargets ({})", JoinString(validTargets, ", "));
}

// Replaces the text of the base class and lists both sets. If all targets are A, B, C and the
// valid ones A, C, then B is only shown to the player.
std::string RevealEntityListTargetInformation::ToString() const {
  return fmt::format("[RevealEntityListTargetInformation] AllTargets {}, ValidTargets {}", JoinString(allTargets, ", "),
                     JoinString(validTargets, ", "));
}

std::string KnapsackEntityListTargetInformation::ToString() const {
  std::vector<std::string> entries;
  // Pairs each entity with its weight, such as "[A, 2], [B, 5]". The target weight and the mode
  // aren't part of the text, so it doesn't tell which totals are accepted: with a target of 6, A
  // and B together are too heavy in one mode and enough in the other.
  for (const auto& [entity, weight] : validTargets)
    entries.push_back(fmt::format("[{}, {}]", entity.ToString(), weight));
  return "[KnapsackEntityListTargetInformation] ValidTargets " + JoinString(entries, ", ");
}

}  // namespace foundation
