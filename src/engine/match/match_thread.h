#pragma once

#include <deque>
#include <functional>
#include <list>
#include <string>
#include <string_view>

#include "engine/actions/action.h"
#include "foundation/json/value.h"
#include "foundation/util/ordered_map.h"

namespace foundation {
struct SelectionMessage;
}

namespace engine {

class PlayerEntity;

// A question that was put to a seat, and its answer once there is one.
struct ResponseInfo {
  int counter;
  PlayerEntity* player;  // none for a question to everybody
  Value response;
};

// A stack of running actions, and the questions that they wait for.
//
// This is no thread of the machine: whoever calls Run() steps the stack, there and then, until it is empty or its top
// waits. The next Run() goes on exactly there. A match has one thread for the game and others for what happens beside
// it; each has a name.
class MatchThread {
 public:
  static constexpr std::string_view Main = "match";
  static constexpr std::string_view Cheats = "cheats";
  static constexpr std::string_view Resign = "resign";

  MatchThread(std::string name, Match& match) : name(std::move(name)), match(match) {}
  MatchThread(const MatchThread&) = delete;

  const std::string name;

  // The action runs next, before whatever is on the stack already. Nothing runs yet.
  void PushAction(ActionPtr action);

  // What an action throws comes out of this call. That action has then ended; the next run goes on with its parent.
  //
  // Called by an action of this very thread, it waits until the run in progress has ended.
  void Run();

  // Whether a run is in progress.
  bool Running() const { return running; }
  // Does `work` as soon as the run in progress has ended.
  void AfterRun(std::function<void()> work);

  // Drops all actions and all questions. Not while a run is in progress.
  void Clear();

  // The questions. Each has a counter, which its answer repeats; a question is pending until it is answered.
  void AddPendingResponse(PlayerEntity* player, int counter);
  // The same for a question that comes in place of all that its player was asked.
  void ForcePendingResponse(const SelectionMessage& selection, PlayerEntity& player);
  void ForgetResponses() { responses.clear(); }

  bool HasPendingResponses() const;
  bool HasPendingResponse(int counter) const;
  // Takes an answer. False, and nothing happens, when no such question is pending.
  bool ConsumeCounter(int counter, Value response);
  // Hands the answer over and forgets the question. Null when there is none, also for a question that is pending still.
  Value GetResponse(int counter);
  // The same for the answer that came last.
  Value GetLastResponse() { return GetResponse(lastResponse); }

  // The seat that was asked, or none.
  PlayerEntity* GetPlayerEntityForCounter(int counter) const;
  // The first question to this very seat, or -1.
  int GetCounterForPlayerEntity(const PlayerEntity& player) const;

  // For logs: the questions, and the actions from the top down.
  std::string DumpPendingResponses() const;
  std::string DebugInfo() const;

 private:
  // The steps go before the action that they belong to.
  struct Frame {
    ActionPtr action;
    Steps<ActionPtr> steps;
  };

  void stepStack();

  Match& match;
  // From the top down. A step may push onto the stack that it stands on, so frames stay where they are.
  std::list<Frame> stack;
  OrderedMap<int, ResponseInfo> responses;
  int lastResponse = 0;
  bool running = false;
  bool catchingUp = false;
  std::deque<std::function<void()>> afterRun;
};

}  // namespace engine
