/*
 * Adds and removes the Exhausted mark in an entity's StatusList, with both the undo of Exhaust and
 * UnexhaustAndSortHUD going through Unexhaust to clear it.
 */
#include "game/cards/exhaust.h"

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "game/attributes.h"
#include "game/cards/items.h"
#include "game/rules/presentation.h"
#include "game/setup/faction_utils.h"

namespace game {

Steps<ActionPtr> Exhaust::execute() {
  std::vector<Statuses> statuses = entity().GetAttributeValue(KavonAttributes::StatusList, {});
  statuses.push_back(Statuses::Exhausted);
  co_yield ChangeAttribute(entity(), KavonAttributes::StatusList, std::move(statuses));
  co_yield PlayFXAt("Exhaust", entity());
}

Steps<ActionPtr> Exhaust::undo(Context undone) { co_yield Make<Unexhaust>(exhausted ? *exhausted : undone.Target()); }

Steps<ActionPtr> Unexhaust::execute() {
  std::vector<Statuses> statuses = entity().GetAttributeValue(KavonAttributes::StatusList, {});
  // Removes every copy, because Exhaust appends without checking: after two Exhaust runs the list
  // holds the mark twice, and one Unexhaust clears both.
  std::erase(statuses, Statuses::Exhausted);
  co_yield ChangeAttribute(entity(), KavonAttributes::StatusList, std::move(statuses));
}

Steps<ActionPtr> UnexhaustAndSortHUD::execute() {
  Entity& item = entity();
  co_yield Make<Unexhaust>(item);

  // The holder is two levels up, as the parent of the area that the item lies in. An item whose
  // grandparent isn't a player stays where it is.
  auto* holder = dynamic_cast<KavonPlayerEntity*>(item.Parent()->Parent());
  if (!holder || !FactionUtils::IsWanderer(holder->faction) || IsDamaged(item)) co_return;
  Entity& home = ItemHomeOf(*holder, item);
  if (&home != item.Parent()) co_yield Make<Move>(item, home, match);
}

}  // namespace game
