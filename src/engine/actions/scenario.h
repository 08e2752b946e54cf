#pragma once

#include <string>
#include <vector>

#include "engine/actions/action.h"

// Tools of scripted scenarios.
namespace engine {

// Runs `actions` once, when the player with the index `playerNum` begins a turn, and all players together have played
// `turn` turns so far.
ActionPtr ScenarioTurnSetup(std::vector<ActionPtr> actions, int playerNum, int turn, Match& match);

// Implemented by actions that decide themselves which events they respond to.
class IEventFiredCommand {
 public:
  virtual ~IEventFiredCommand() = default;

  virtual bool FiredBy(const Context& eventContext) const = 0;
  // Returns whether the action stays registered after it has run.
  virtual bool IsRepeatable() const = 0;
};

// Each time the event happens, runs one of the actions: the first that responds to the event. An IEventFiredCommand
// decides itself whether it responds, and whether it is removed after it has run. Any other action always responds, and
// is never removed.
ActionPtr RunOnePerEventConditional(std::vector<ActionPtr> actions, std::string event, Match& match);

}  // namespace engine
