/*
 * Runs a stack of actions step by step and keeps the questions that they ask. PushAction() turns
 * an action into a frame, and stepStack() steps the top frame and pushes the actions that it
 * yields, so a child ends before its parent goes on. Questions are kept apart from the stack: they
 * are added, answered by ConsumeCounter() and taken out by GetResponse(). The flags `running` and
 * `catchingUp` keep nested calls of Run() out of loops that are already active.
 */
#include "engine/match/match_thread.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/actions/waits.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "foundation/messages/selection_request.h"

namespace engine {
namespace {

// Sets a bool to true, and to false again when this object is destroyed.
class Flag {
 public:
  explicit Flag(bool& flag) : flag(flag) { flag = true; }
  ~Flag() { flag = false; }

 private:
  bool& flag;
};

}  // namespace

void MatchThread::PushAction(ActionPtr action) {
  Steps<ActionPtr> steps = action->Begin();
  stack.push_front({std::move(action), std::move(steps)});
}

void MatchThread::Run() {
  if (running) return AfterRun([this] { Run(); });
  // If an action throws, the queue below isn't reached, and its work stays there for a later run.
  stepStack();

  // This function may have been called by `work()` in the loop below. Then it returns here, because the outer call is
  // still in that loop, and will also do the work that was added in the meantime.
  if (catchingUp) return;
  const Flag whileCatchingUp(catchingUp);
  while (!afterRun.empty()) {
    // The work leaves the queue before it is called, so it can queue more, and isn't repeated if
    // it throws.
    const std::function<void()> work = std::move(afterRun.front());
    afterRun.pop_front();
    work();
  }
}

void MatchThread::AfterRun(std::function<void()> work) { afterRun.push_back(std::move(work)); }

void MatchThread::stepStack() {
  const Flag whileRunning(running);
  while (!stack.empty() && !match.matchDisposed) {
    const auto top = stack.begin();
    // The step may have pushed other frames above this one. Erasing through `top` still removes
    // the frame that has ended, not the new first one.
    if (!top->steps.Step()) {
      stack.erase(top);
      continue;
    }
    const ActionPtr next = top->steps.Current();
    // A null action means a pause. The frame stays, and the next run steps it again.
    if (!next) return;
    if (auto* wait = dynamic_cast<WaitMarker*>(next.get())) {
      // Wait markers are never pushed. If this one doesn't stop the thread, the same frame is
      // stepped again at once.
      if (wait->Stop(*this)) return;
      continue;
    }
    // This comes before PushAction(), which calls Begin(), so the child already has its context
    // there.
    next->InheritContext(*top->action);
    PushAction(next);
  }
}

// The frames go from the top down, so children leave the stack before their parents.
void MatchThread::Clear() {
  if (running) throw std::logic_error("A match thread can't be cleared by its own actions");
  while (!stack.empty()) stack.pop_front();
  ForgetResponses();
}

void MatchThread::AddPendingResponse(PlayerEntity* player, int counter) {
  responses[counter] = {counter, player, nullptr};
}

void MatchThread::ForcePendingResponse(const SelectionMessage& selection, PlayerEntity& player) {
  // Compares accounts, not pointers, so it also finds questions to another entity of the same
  // account. Questions to everybody have no player and stay.
  erase_if(responses, [&](const auto& entry) {
    const PlayerEntity* asked = entry.second.player;
    return asked && asked->accountID == player.accountID;
  });
  AddPendingResponse(&player, selection.counter);
}

bool MatchThread::HasPendingResponses() const {
  return std::ranges::any_of(responses, [](const auto& entry) { return entry.second.response.IsNull(); });
}

bool MatchThread::HasPendingResponse(int counter) const {
  const ResponseInfo* question = responses.Find(counter);
  return question && question->response.IsNull();
}

// A null response marks a question as pending. So a second answer is refused, but a question that
// is "answered" with null stays pending.
bool MatchThread::ConsumeCounter(int counter, Value response) {
  if (!HasPendingResponse(counter)) return false;
  responses.at(counter).response = std::move(response);
  lastResponse = counter;
  return true;
}

Value MatchThread::GetResponse(int counter) {
  ResponseInfo* question = responses.Find(counter);
  if (!question) return {};
  Value response = std::move(question->response);
  responses.erase(counter);
  return response;
}

PlayerEntity* MatchThread::GetPlayerEntityForCounter(int counter) const {
  const ResponseInfo* question = responses.Find(counter);
  return question ? question->player : nullptr;
}

int MatchThread::GetCounterForPlayerEntity(const PlayerEntity& player) const {
  const auto found = std::ranges::find_if(responses, [&](const auto& entry) { return entry.second.player == &player; });
  return found == responses.end() ? -1 : found->first;
}

std::string MatchThread::DumpPendingResponses() const {
  std::string text;
  for (const auto& [counter, question] : responses) {
    text += fmt::format("(counter: {}, player: {}, responseInfo: {})", counter,
                        question.player ? question.player->ToString() : "", JSON::ToJSON(question.response));
  }
  return text;
}

std::string MatchThread::DebugInfo() const {
  std::string actions;
  for (const Frame& frame : stack) actions += (actions.empty() ? "" : ", ") + frame.action->ToString();
  return "MatchThread(" + actions + ")";
}

}  // namespace engine
