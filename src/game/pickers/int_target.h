#pragma once

#include "engine/pickers/target_picker.h"
#include "game/game.h"

namespace game {

// Lets a player choose a number. The answer isn't held against the limits.
class IntTarget : public TargetPicker<int> {
 public:
  IntTarget(int min, int max, Match& match) : TargetPicker(match), min(min), max(max) {}

  Steps<ActionPtr> PickTargets() override;
  std::vector<int> ParseResponse(const Value& answer) override;

 private:
  int min;
  int max;
};

}  // namespace game
