#pragma once

#include <string>

#include "engine/actions/action.h"

namespace engine {

class MatchThread;
class PlayerEntity;

// What a step yields to say what it waits for. A wait is never run: the thread asks it what to do.
class WaitMarker : public Action {
 public:
  using Action::Action;

  // Answers whether the run stops here. The step that waits goes on at the next run, whatever started that.
  virtual bool Stop(MatchThread& thread) = 0;

 private:
  Steps<ActionPtr> execute() override { co_return; }
};

// Waits for the answer to one question. All other questions are forgotten: late answers to them don't count.
class WaitForResponseAction : public WaitMarker {
 public:
  // Without a player, the question went to everybody.
  WaitForResponseAction(PlayerEntity* player, int counter, Match& match)
      : WaitMarker(match), playerEntity(player), counter(counter) {}

  PlayerEntity* const playerEntity;
  const int counter;

  bool Stop(MatchThread& thread) override;
  std::string ToString() const override;
};

// Registers a question beside those that are open, and goes on. WaitForParallelResponse then waits for all of them.
class ParallelResponseAction : public WaitMarker {
 public:
  ParallelResponseAction(PlayerEntity* player, int counter, Match& match)
      : WaitMarker(match), playerEntity(player), counter(counter) {}

  PlayerEntity* const playerEntity;
  const int counter;

  bool Stop(MatchThread& thread) override;
  std::string ToString() const override;
};

// Waits for whatever comes in next.
class WaitForParallelResponse : public WaitMarker {
 public:
  using WaitMarker::WaitMarker;

  bool Stop(MatchThread&) override { return true; }
  std::string ToString() const override { return "[WaitForParallelResponse]"; }
};

}  // namespace engine
