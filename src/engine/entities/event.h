#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/match/context.h"

namespace engine {

class Action;
using ActionPtr = std::shared_ptr<Action>;

// Describes the events that a reaction waits for: their name and, optionally, conditions for their context, which are
// added with Where(). A function that takes an Event can also be called with only a name.
//
//   Event("PrePlayerTurn").Where([player](const Context& turn) { return turn.source->owningPlayer == player; })
//
// An Event is only equal to its own copies, and not to other Events with the same name.
class Event {
 public:
  using Condition = std::function<bool(const Context&)>;

  Event(std::string_view name) : definition(std::make_shared<Definition>(std::string(name))) {}
  Event(const char* name) : Event(std::string_view(name)) {}
  Event(const std::string& name) : Event(std::string_view(name)) {}

  Event& Where(Condition condition);

  bool FiredBy(std::string_view name, const Context& context) const;

  friend bool operator==(const Event&, const Event&) = default;

 private:
  struct Definition {
    explicit Definition(std::string name) : name(std::move(name)) {}

    std::string name;
    std::vector<Condition> conditions;
  };
  std::shared_ptr<Definition> definition;
};

// The reactions to events. A match has one EventReactor.
class EventReactor {
 public:
  explicit EventReactor(Match& match) : match(match) {}

  // Runs the action each time the event happens from now on, until it is removed.
  void When(const Event& event, ActionPtr response);
  void Remove(const Event& event, const Action* response);

  // Returns one action that runs all reactions to the event `name` whose conditions hold for `context`. The reactions
  // run with the context that the returned action gets. The list of reactions is final: adding or removing reactions
  // later doesn't change the returned action.
  ActionPtr FireEvent(std::string_view name, const Context& context) const;

 private:
  struct Responses {
    std::optional<Event> event;  // nullopt if this entry of `places` is free
    std::vector<ActionPtr> actions;
  };

  Responses* find(const Event& event);

  Match& match;
  // One entry for each Event that has reactions. Reactions run in the order of this list. If an Event loses all of its
  // reactions, its entry stays in the list as a free place. The next new Event gets the place that was freed last. It
  // is only added at the end if no place is free.
  std::vector<Responses> places;
  std::vector<std::size_t> freePlaces;
};

}  // namespace engine
