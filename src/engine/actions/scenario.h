#pragma once

#include <string>
#include <vector>

#include "engine/actions/action.h"

// Tools of scripted scenarios.
namespace engine {

// Runs actions at the start of a player's turn, when that many turns have been played.
ActionPtr ScenarioTurnSetup(std::vector<ActionPtr> actions, int playerNum, int turn, Match& match);

// An action that chooses by itself to which events it responds.
class IEventFiredCommand {
 public:
  virtual ~IEventFiredCommand() = default;

  virtual bool FiredBy(const Context& eventContext) const = 0;
  // Whether it is still there once it has run.
  virtual bool IsRepeatable() const = 0;
};

// Each time the event happens, runs one of the actions: the first that responds to it. An action that is no
// IEventFiredCommand always does, and is never used up.
ActionPtr RunOnePerEventConditional(std::vector<ActionPtr> actions, std::string event, Match& match);

}  // namespace engine
