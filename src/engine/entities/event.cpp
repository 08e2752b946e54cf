/*
 * Matches a fired event against the registered ones and gathers their reactions into one action.
 * Copies of an Event share one definition, so a condition added with Where() also applies to
 * copies that are already registered. An entry of `places` is free while its index is in
 * `freePlaces`, and its `event` is then empty, so neither find() nor FireEvent() matches it.
 */
#include "engine/entities/event.h"

#include <algorithm>

#include "engine/actions/decorators.h"

namespace engine {

bool Event::FiredBy(std::string_view name, const Context& context) const {
  return definition->name == name &&
         std::ranges::all_of(definition->conditions, [&](const Condition& holds) { return holds(context); });
}

EventReactor::Responses* EventReactor::find(const Event& event) {
  const auto found = std::ranges::find(places, event, &Responses::event);
  return found == places.end() ? nullptr : &*found;
}

void EventReactor::When(const Event& event, ActionPtr response) {
  Responses* responses = find(event);
  if (!responses && freePlaces.empty()) {
    responses = &places.emplace_back();
  } else if (!responses) {
    // With entries X, Y, Z, removing Y's last reaction and then adding W gives X, W, Z.
    responses = &places[freePlaces.back()];
    freePlaces.pop_back();
  }
  responses->event = event;
  responses->actions.push_back(std::move(response));
}

void EventReactor::Remove(const Event& event, const Action* response) {
  Responses* responses = find(event);
  if (!responses) return;
  std::erase_if(responses->actions, [&](const ActionPtr& action) { return action.get() == response; });
  if (!responses->actions.empty()) return;
  responses->event.reset();
  // An index stays valid when `places` grows and moves its entries, which a pointer wouldn't.
  freePlaces.push_back(responses - places.data());
}

ActionPtr EventReactor::FireEvent(std::string_view name, const Context& context) const {
  std::vector<ActionPtr> reactions;
  for (const auto& [event, actions] : places) {
    if (event && event->FiredBy(name, context)) reactions.insert(reactions.end(), actions.begin(), actions.end());
  }
  if (reactions.empty()) return Make<NoopAction>(match);
  return AsAction(std::move(reactions), match);
}

Event& Event::Where(Condition condition) {
  definition->conditions.push_back(std::move(condition));
  return *this;
}

}  // namespace engine
