#pragma once

#include <ranges>
#include <vector>

#include "foundation/commands/command.h"

namespace foundation {

// Runs steps one after the other. Steps that end at once don't cost a frame.
class ExecuteSerial : public Command {
 public:
  // Takes any list of commands or other routines.
  template <std::ranges::input_range Routines>
  explicit ExecuteSerial(const Routines& routines) : commands(routines.begin(), routines.end()) {}
  std::string ToString() const override;

 protected:
  Steps<Wait> execute() override;

 private:
  std::vector<RoutinePtr> commands;
};

}  // namespace foundation
