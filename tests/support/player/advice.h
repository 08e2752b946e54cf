#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/match/nodes/selection_node.h"
#include "foundation/json/value.h"
#include "support/player/sight.h"

namespace client::match {

// What the computer, at its best, would answer to the open question of a local match in the person's place. The rules
// hear nothing of it: whoever takes the advice has to make each choice on the screen.
class Advice {
 public:
  static Advice Ask();

  // Something to press.
  struct Aim {
    std::string name;
    // Of all that is in sight, the one that fits best is meant; 0 doesn't fit at all.
    std::function<int(const Sighted&)> fit;
    bool mayBeMissing = false;
  };
  // What to press in a step of that question, in this order and until the step is left. Nothing where the walk has
  // taken another way than the advice.
  std::vector<Aim> AimsIn(const SelectionNode& step) const;

 private:
  struct Choice {
    std::vector<EntityID> entities;
    std::optional<int> number;
  };
  Choice choiceIn(const SelectionNode& step) const;

  Value answer;
};

}  // namespace client::match
