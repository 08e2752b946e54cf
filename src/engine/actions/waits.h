#pragma once

#include <string>

#include "engine/actions/action.h"

namespace engine {

class MatchThread;
class PlayerEntity;

// Yielded by an action that has to wait. The match thread doesn't run a WaitMarker, but calls its Stop() to find out
// what to do.
class WaitMarker : public Action {
 public:
  using Action::Action;

  // Returns whether the thread stops running here. If so, the action that yielded this marker continues when the thread
  // runs again, whatever the reason for that run is. Otherwise, the action continues at once.
  virtual bool Stop(MatchThread& thread) = 0;

 private:
  Steps<ActionPtr> execute() override { co_return; }
};

// Waits for the answer to one question. All other questions are forgotten, so late answers to them are ignored.
class WaitForResponseAction : public WaitMarker {
 public:
  // If `player` is null, the question went to everybody.
  WaitForResponseAction(PlayerEntity* player, int counter, Match& match)
      : WaitMarker(match), playerEntity(player), counter(counter) {}

  PlayerEntity* const playerEntity;
  const int counter;

  bool Stop(MatchThread& thread) override;
  std::string ToString() const override;
};

// Adds a question to those that are still open, without waiting for the answer. WaitForParallelResponse then waits
// until any of them is answered.
class ParallelResponseAction : public WaitMarker {
 public:
  ParallelResponseAction(PlayerEntity* player, int counter, Match& match)
      : WaitMarker(match), playerEntity(player), counter(counter) {}

  PlayerEntity* const playerEntity;
  const int counter;

  bool Stop(MatchThread& thread) override;
  std::string ToString() const override;
};

// Waits until the match thread runs again, which usually happens when an answer has arrived.
class WaitForParallelResponse : public WaitMarker {
 public:
  using WaitMarker::WaitMarker;

  bool Stop(MatchThread&) override { return true; }
  std::string ToString() const override { return "[WaitForParallelResponse]"; }
};

}  // namespace engine
