/*
 * Routes incoming messages by name and feeds the players' answers to the main thread of the match.
 * `Handle` looks for a subrouter first and falls back on the router's own `handle`. For an answer,
 * the main router finds the counter, has the main thread consume it, stops the timer through the
 * subrouters for clearing, and only then lets the rules run on. An answer that comes during a run
 * takes the same path once that run is over.
 */
#include "engine/messages/message_router.h"

#include <stdexcept>

#include "engine/match/match.h"
#include "engine/match/save_data.h"
#include "foundation/logging/debug.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/timers.h"
#include "runtime/clock.h"

namespace engine {
namespace {

// Returns the number of the question that a message answers; nullopt if the message isn't an answer.
std::optional<int> counterOf(const Value& answer) {
  // An answer without a class of its own is read as a map: {"counter": 7} gives 7, and a map
  // without that member gives nullopt.
  if (auto counted = answer.AsObject<ISelectionCounter>()) return counted->GetCounter();
  const auto* members = answer.As<Value::Map>();
  const Value* counter = members ? members->Find("counter") : nullptr;
  if (!counter) return std::nullopt;
  if (const int* number = counter->As<int>()) return *number;
  throw std::invalid_argument("The counter of an answer must be a number");
}

}  // namespace

void MessageRouter::InstallSubrouter(std::string_view name, std::shared_ptr<MessageRouter> router) {
  if (!subrouters.try_emplace(name, std::move(router)).second) {
    throw std::logic_error("There is a router for " + std::string(name) + " already");
  }
}

MessageRouter* MessageRouter::GetSubrouter(std::string_view name) const {
  const std::shared_ptr<MessageRouter>* router = subrouters.Find(name);
  return router ? router->get() : nullptr;
}

bool MessageRouter::Handle(const Value& message, std::string_view name, const AccountID& account) {
  // The subrouter gets the same name, so the search goes down the tree until a router has no
  // subrouter for it.
  if (MessageRouter* router = GetSubrouter(name)) return router->Handle(message, name, account);
  return handle(message, name, account);
}

MainMessageRouter::MainMessageRouter(Match& match)
    : MessageRouter(match), mainThread(match.GetThread(MatchThread::Main)) {}

bool MainMessageRouter::handle(const Value& answer, std::string_view name, const AccountID& account) {
  // The host may answer from within its `messageDispatcher`, while the rules are still running and don't wait for the
  // answer yet. The answer is then handled after that run.
  if (mainThread.Running()) {
    // The name is copied into a string, because the caller's view may be gone when the stored call
    // runs. The result of that call is dropped, so the caller gets true even if the answer then
    // matches no question.
    mainThread.AfterRun([this, answer, name = std::string(name), account] { handle(answer, name, account); });
    return true;
  }
  if (answer.IsNull() || !mainThread.HasPendingResponses()) return false;
  const std::optional<int> counter = counterOf(answer);
  if (!counter) return false;
  if (!mainThread.ConsumeCounter(*counter, answer)) {
    Debug::LogError("[MainMessageRouter] Trying to process message but could not find a matching response. Message: " +
                    JSON::ToJSON(answer));
    return false;
  }
  if (match.saveData && !match.forceGameOver) match.saveData->lastPlayed = Clock::Main().LocalMilliseconds();
  // This must come before `Run()`: the rules may ask the next question there, and `match.timerID`
  // would then name the new timer.
  stopTimer(account);
  match.activeSimultaneousAccounts.erase(account);
  mainThread.Run();
  return true;
}

// Stops the timer of a question that was answered. Called before the game continues.
void MainMessageRouter::stopTimer(const AccountID& account) {
  if (!match.timerID) return;
  if (match.timerType == "SetTimer" && GetSubrouter("ClearTimer")) {
    auto message = std::make_shared<ClearTimer>();
    message->gameID = match.gameID;
    // Taking the ID out of the match also keeps an expiry that is still pending from acting.
    message->timerID = std::exchange(match.timerID, TimerID());
    Handle(message, "ClearTimer", account);
  } else if (match.timerType == "SetSimultaneousTimer" && GetSubrouter("ClearSimultaneousTimer")) {
    auto message = std::make_shared<ClearSimultaneousTimer>();
    message->gameID = match.gameID;
    // The ID stays in the match here, because other players may still be answering under the same
    // timer.
    message->timerID = match.timerID;
    message->accountID = account;
    Handle(message, "ClearSimultaneousTimer", account);
  }
}

bool ResignMatchRouter::handle(const Value&, std::string_view name, const AccountID&) {
  if (name != MessageName) return false;
  match.Resign();
  return true;
}

}  // namespace engine
