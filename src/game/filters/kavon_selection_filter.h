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

// Something that holds of the match or doesn't. It reads the match each time it is asked, and changes nothing.
using Condition = std::function<bool()>;

// Steers the questions with one prompt, in one turn, while a condition holds.
class KavonSelectionFilter : public SelectionFilter {
 public:
  using GetAttrsFunc = std::function<MutableAttributes(const SelectionMessage& question)>;

  // Turns count those of all players, from 0 on.
  static constexpr int AnyTurn = -1;

  // Without a condition, it always holds.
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

// The same filter, which from now on also keeps the camera still.
FilterPtr WithCameraBlock(FilterPtr filter);

// Beside the engine's And: for conditions, and for what is asked of entities.
template <class First, class Second>
auto Or(First first, Second second) {
  return [first = std::move(first), second = std::move(second)](const auto&... subject) {
    return first(subject...) || second(subject...);
  };
}

}  // namespace game
