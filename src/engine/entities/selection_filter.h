#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/engine.h"
#include "foundation/attributes/attributes.h"

namespace foundation {
struct SelectionMessage;
}

namespace engine {

class Entity;
class Match;

// Lessons and scripted opponents steer what is chosen in a question.
//
// A filter names a choice by an attribute. With a "Force..." attribute the choice is made on the player's behalf; with
// a "Filter..." attribute it is the only one that stays open.
class SelectionFilter {
 public:
  virtual ~SelectionFilter() = default;

  // Whether the filter is meant for this question.
  virtual bool IsValid(const SelectionMessage& question) const = 0;
  // The choice. Empty when the question doesn't offer it.
  virtual MutableAttributes GetAttributes(const SelectionMessage& question) const = 0;
};

// The filters of a match, and the attributes of which they are made.
class PlayerSelectionFiltering {
 public:
  using EntityFilter = std::function<bool(const Entity&)>;

  explicit PlayerSelectionFiltering(Match& match) : match(match) {}
  virtual ~PlayerSelectionFiltering() = default;

  Match& match;
  std::vector<std::shared_ptr<SelectionFilter>> filters;    // for persons
  std::vector<std::shared_ptr<SelectionFilter>> aiFilters;  // for the computer

  // Fills both lists. Called once, before the first question.
  virtual void Init() {}

  // The first filter for a question, or none.
  const SelectionFilter* GetValidSelectionFilter(const SelectionMessage& question) const;
  const SelectionFilter* GetValidAISelectionFilter(const SelectionMessage& question) const;

  // The first entity offered that passes the filter. Only for questions about targets.
  MutableAttributes ForceSelectionStepOne(const SelectionMessage& question, const EntityFilter& filter) const;
  MutableAttributes FilterSelectionStepOne(const SelectionMessage& question, const EntityFilter& filter) const;
  // The first target that passes the second filter, of an entity that passes the first. Only for questions whose first
  // step is a list of entities.
  MutableAttributes ForceSelectionStepTwo(const SelectionMessage& question, const EntityFilter& selectionOne,
                                          const EntityFilter& selectionTwo) const;
  MutableAttributes FilterSelectionStepTwo(const SelectionMessage& question, const EntityFilter& selectionOne,
                                           const EntityFilter& selectionTwo) const;

  // A number, or the index of a button.
  static MutableAttributes ForceIntChoice(int choice);
  static MutableAttributes FilterIntChoice(int choice);
  // The button whose text has that key.
  static MutableAttributes FilterCustomChoice(const SelectionMessage& question, std::string_view choice);

  // To choose nothing, or no more.
  static MutableAttributes DoneSelection();
  static MutableAttributes ForceDoneSelection();
};

// For conditions of filters: holds always, whatever it is asked about.
inline constexpr auto True = [](const auto&...) { return true; };

// Holds when both hold. The second isn't asked when the first fails.
template <class First, class Second>
auto And(First first, Second second) {
  return [first = std::move(first), second = std::move(second)](const auto&... subject) {
    return first(subject...) && second(subject...);
  };
}

}  // namespace engine
