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

// Determines what a player chooses when a question is asked. Used by lessons and scripted opponents.
//
// The choice is described by attributes whose names begin with "Force" or "Filter". For example, if `ForceIntChoice` is
// 2, then 2 is chosen on the player's behalf. If `FilterIntChoice` is 2, the player makes the choice, but can't choose
// anything except 2.
class SelectionFilter {
 public:
  virtual ~SelectionFilter() = default;

  // Whether the filter is meant for this question.
  virtual bool IsValid(const SelectionMessage& question) const = 0;
  // Returns the attributes that determine what the player chooses, such as `FilterIntChoice`. Returns no attributes if
  // the question doesn't offer that choice.
  virtual MutableAttributes GetAttributes(const SelectionMessage& question) const = 0;
};

// Holds the SelectionFilters of a match, which determine what players choose. Its functions, such as ForceIntChoice(),
// make the attributes that a filter can return from GetAttributes().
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

  // These return the first filter that is meant for the question, or nullptr.
  const SelectionFilter* GetValidSelectionFilter(const SelectionMessage& question) const;
  const SelectionFilter* GetValidAISelectionFilter(const SelectionMessage& question) const;

  // These return attributes for the first entity on offer that passes the filter. "Force" chooses it for the player,
  // and "Filter" allows no other. The attributes are empty if there is no such entity, or if the question isn't about
  // targets.
  MutableAttributes ForceSelectionStepOne(const SelectionMessage& question, const EntityFilter& filter) const;
  MutableAttributes FilterSelectionStepOne(const SelectionMessage& question, const EntityFilter& filter) const;
  // Like ForceSelectionStepOne() and FilterSelectionStepOne(), but for the target that the player then chooses for the
  // entity. This is the first one that passes `selectionTwo`, among the targets of entities that pass `selectionOne`.
  // If these targets aren't offered as a list of entities, std::bad_cast is thrown.
  MutableAttributes ForceSelectionStepTwo(const SelectionMessage& question, const EntityFilter& selectionOne,
                                          const EntityFilter& selectionTwo) const;
  MutableAttributes FilterSelectionStepTwo(const SelectionMessage& question, const EntityFilter& selectionOne,
                                           const EntityFilter& selectionTwo) const;

  // These return attributes for the choice of a number, or of the button with this index. "Force" makes the choice for
  // the player, and "Filter" allows no other.
  static MutableAttributes ForceIntChoice(int choice);
  static MutableAttributes FilterIntChoice(int choice);
  // Like `FilterIntChoice()`, but takes the localization key of the button's text.
  static MutableAttributes FilterCustomChoice(const SelectionMessage& question, std::string_view choice);

  // With DoneSelection(), the player can only finish the question. ForceDoneSelection() finishes it for the player.
  static MutableAttributes DoneSelection();
  static MutableAttributes ForceDoneSelection();
};

// A condition for filters that always holds, whatever its arguments are.
inline constexpr auto True = [](const auto&...) { return true; };

// Returns a condition that holds if both conditions do. `second` isn't called if `first` returns false.
template <class First, class Second>
auto And(First first, Second second) {
  return [first = std::move(first), second = std::move(second)](const auto&... subject) {
    return first(subject...) && second(subject...);
  };
}

}  // namespace engine
