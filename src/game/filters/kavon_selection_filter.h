#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/entities/selection_filter.h"
#include "game/game.h"

namespace game {

class KavonMatch;

// A condition on the state of the match. It is evaluated again at each call, and changes nothing.
using Condition = std::function<bool()>;

// Steers the player's choice in questions with a certain prompt, in a certain turn, while a condition holds.
class KavonSelectionFilter : public SelectionFilter {
 public:
  using GetAttrsFunc = std::function<MutableAttributes(const SelectionMessage& question)>;

  // Turns are numbered from 0, across all players.
  static constexpr int AnyTurn = -1;

  // If `isValid` is empty, the condition always holds.
  KavonSelectionFilter(const KavonMatch& match, int turn, std::string_view prompt, Condition isValid,
                       GetAttrsFunc attrs)
      : match(match), turn(turn), prompt(prompt), isValid(std::move(isValid)), attrs(std::move(attrs)) {}

  bool IsValid(const SelectionMessage& question) const override;
  MutableAttributes GetAttributes(const SelectionMessage& question) const override;

  bool blocksCamera = false;

 private:
  const KavonMatch& match;
  int turn;
  std::string prompt;
  Condition isValid;
  GetAttrsFunc attrs;
};

using FilterPtr = std::shared_ptr<KavonSelectionFilter>;

// Makes the filter also stop the camera from flying to the targets, and returns the filter.
FilterPtr WithCameraBlock(FilterPtr filter);

// Like the engine's And(), but holds if either of the two holds. It can combine conditions as well as entity filters.
template <class First, class Second>
auto Or(First first, Second second) {
  return [first = std::move(first), second = std::move(second)](const auto&... subject) {
    return first(subject...) || second(subject...);
  };
}

}  // namespace game
