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

// A question to a player, and the answer as soon as there is one.
struct ResponseInfo {
  int counter;
  PlayerEntity* player;  // null for a question to everybody
  Value response;
};

// A stack of running actions, and the questions that they wait for.
//
// This isn't a thread of the operating system. Run() steps through the actions on the stack before it returns, until
// the stack is empty or the top action has to wait. The next Run() continues at exactly that point. A match has one
// thread for the game, and others for what happens independently of it. Each has a name.
class MatchThread {
 public:
  static constexpr std::string_view Main = "match";
  static constexpr std::string_view Cheats = "cheats";
  static constexpr std::string_view Resign = "resign";

  MatchThread(std::string name, Match& match) : name(std::move(name)), match(match) {}
  MatchThread(const MatchThread&) = delete;

  const std::string name;

  // Puts an action on top of the stack, so that it runs before all actions that are there already. It doesn't start
  // within this call.
  void PushAction(ActionPtr action);

  // Runs the stack until it is empty or its top action waits. If an action throws an exception, it has ended, and the
  // exception is passed on to the caller. The next run then continues with the action's parent.
  //
  // If an action of this thread calls Run(), the new run starts when the current one has ended.
  void Run();

  // Whether a run is in progress.
  bool Running() const { return running; }
  // Calls `work` as soon as the run that is in progress has ended, so `work` may call Clear().
  void AfterRun(std::function<void()> work);

  // Drops all actions and all questions. Throws std::logic_error while a run is in progress.
  void Clear();

  // Adds a question to `player`, or to everybody if that is null. Its answer must carry the same `counter`. The
  // question is pending until it is answered.
  void AddPendingResponse(PlayerEntity* player, int counter);
  // Like AddPendingResponse(), but the question replaces all other questions to this player.
  void ForcePendingResponse(const SelectionMessage& selection, PlayerEntity& player);
  void ForgetResponses() { responses.clear(); }

  bool HasPendingResponses() const;
  bool HasPendingResponse(int counter) const;
  // Stores the answer to a question. Returns false and does nothing if no question with this counter is pending.
  bool ConsumeCounter(int counter, Value response);
  // Returns the answer to a question, and forgets the question, even if it is still pending. Returns a null Value if
  // there is no answer.
  Value GetResponse(int counter);
  // Like GetResponse(), but for the question that was answered last.
  Value GetLastResponse() { return GetResponse(lastResponse); }

  // Returns the player who was asked the question with this counter, or nullptr if it is unknown or went to everybody.
  PlayerEntity* GetPlayerEntityForCounter(int counter) const;
  // Returns the number that identifies the first question to this player, or -1 if there is none.
  int GetCounterForPlayerEntity(const PlayerEntity& player) const;

  // These return texts for logs: the questions to players, and the stack of actions from the top down.
  std::string DumpPendingResponses() const;
  std::string DebugInfo() const;

 private:
  // `steps` is declared last, and so destroyed first, because the coroutine uses the action.
  struct Frame {
    ActionPtr action;
    Steps<ActionPtr> steps;
  };

  void stepStack();

  Match& match;
  // The first element is the top of the stack. It is a list because a running step may push onto the stack, and its own
  // frame must not move then.
  std::list<Frame> stack;
  OrderedMap<int, ResponseInfo> responses;
  int lastResponse = 0;
  bool running = false;
  bool catchingUp = false;
  std::deque<std::function<void()>> afterRun;
};

}  // namespace engine
