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

// What a reaction waits for: that something of this name happens, and that all conditions hold for the context in which
// it happens. A name alone will do wherever an event is asked for.
//
//   Event("PrePlayerTurn").Where([player](const Context& turn) { return turn.source->owningPlayer == player; })
//
// Two events are never the same, whatever their names; a copy is the same event.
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

// Who reacts to what. A match has one.
class EventReactor {
 public:
  explicit EventReactor(Match& match) : match(match) {}

  // The action runs each time the event happens from now on, until it is removed.
  void When(const Event& event, ActionPtr response);
  void Remove(const Event& event, const Action* response);

  // What reacts to that, as one action: each reaction runs on the context of what happened. Reactions that come or go
  // afterwards make no difference to it.
  ActionPtr FireEvent(std::string_view name, const Context& context) const;

 private:
  struct Responses {
    std::optional<Event> event;  // none in a place that is free
    std::vector<ActionPtr> actions;
  };

  Responses* find(const Event& event);

  Match& match;
  // Reactions run in this order. An event that is new takes the place that was freed last.
  std::vector<Responses> places;
  std::vector<std::size_t> freePlaces;
};

}  // namespace engine
