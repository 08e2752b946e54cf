#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/match/nodes/selection_node.h"
#include "foundation/json/value.h"
#include "support/player/sight.h"

namespace client::match {

// The computer's advice on the open question of a local match: what a strong computer player would answer in the
// person's place. The answer isn't sent to the rules, so the caller has to make each choice on the screen.
class Advice {
 public:
  static Advice Ask();

  // Something to press.
  struct Aim {
    std::string name;
    // Returns how well something on the screen fits; 0 means not at all. The thing that fits best is pressed.
    std::function<int(const Sighted&)> fit;
    bool mayBeMissing = false;
  };
  // Returns what to press in a step of the question, in this order, until the step is left. Empty if the choices so far
  // differ from the advice.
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
