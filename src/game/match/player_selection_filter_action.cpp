/*
 * Replaces the selection filter that is stored in an entity's attributes. The action first
 * collects the changes that reset the previous filter, then those that copy the new one, and
 * yields them together within one sequence. The resets must come first, or they would wipe out the
 * new values. With an empty filter, only the resets remain.
 */
#include "game/match/player_selection_filter_action.h"

#include <type_traits>

#include "engine/actions/change_attribute.h"
#include "engine/actions/sequence.h"
#include "foundation/attributes/core_attributes.h"
#include "game/attributes.h"

namespace game {
namespace {

using Changes = std::vector<ActionPtr>;

// `nothing` is both the fallback for a missing attribute and the value to reset to, so an
// attribute that is missing or already reset causes no change. For example, ForceIntChoice goes
// from 3 to -1, but stays untouched at -1.
template <class V>
void clear(Changes& changes, Entity& target, const AttributeDefinition<V>& attribute, ContentOf<V> nothing) {
  if (target.GetAttributeValue(attribute, nothing) == nothing) return;
  changes.push_back(ChangeAttribute(target, attribute, std::move(nothing)));
}

// An attribute that a filter can set has to be reset here as well. Otherwise its old value would
// outlast the filter, unless the next one happens to overwrite it.
Changes clearFilter(Entity& target) {
  using namespace CoreAttributes;
  Changes changes;
  for (const auto* step :
       {&ForceSelectionStepOne, &ForceSelectionStepTwo, &FilterSelectionStepOne, &FilterSelectionStepTwo}) {
    clear(changes, target, *step, EntityID::Empty);
  }
  // The empty value is -1, so a stored 0 counts as a real number and is reset, too.
  for (const auto* number : {&ForceIntChoice, &FilterIntChoice}) clear(changes, target, *number, -1);
  for (const auto* isSet : {&FilterDone, &ForceDone, &KavonAttributes::ForceBlockCameraMove}) {
    clear(changes, target, *isSet, false);
  }
  for (const auto* prices : {&KavonAttributes::FilterPricesChoice, &KavonAttributes::ForcePricesChoice}) {
    clear(changes, target, *prices, {});
  }
  return changes;
}

// If the attribute's value has the type V, adds the action that copies it to `target`. Otherwise returns false.
template <class V>
bool copy(Changes& changes, Entity& target, const IAttribute& attribute) {
  const auto* typed = dynamic_cast<const Attribute<V>*>(&attribute);
  if (!typed) return false;
  // The check above only covers the attribute. This cast relies on an Attribute<V> having a
  // definition of the same V.
  const auto& definition = static_cast<const AttributeDefinition<V>&>(attribute.Definition());
  changes.push_back(ChangeAttribute(target, definition, typed->Value()));
  return true;
}

}  // namespace

Steps<ActionPtr> PlayerSelectionFilterAction::execute() {
  Changes changes = clearFilter(target);
  for (const IAttribute& attribute : filter) {
    // The chain stops at the first type that matches, so an attribute is copied at most once. One
    // whose type isn't listed is skipped, so a filter with a new type of value needs another
    // copy() here.
    copy<std::optional<int>>(changes, target, attribute) || copy<EntityID>(changes, target, attribute) ||
        copy<std::optional<bool>>(changes, target, attribute) ||
        copy<std::shared_ptr<std::vector<std::string>>>(changes, target, attribute) ||
        copy<std::shared_ptr<std::vector<EntityID>>>(changes, target, attribute) ||
        copy<std::shared_ptr<OrderedMap<EbblingService, int>>>(changes, target, attribute);
  }

  const SequenceHelper sequence("SelectionFiltering", match);
  co_yield sequence.Start();
  co_yield Each(changes);
  co_yield sequence.Stop();
}

}  // namespace game
