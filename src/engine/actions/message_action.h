#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/actions/action.h"
#include "foundation/json/json.h"

namespace foundation {
struct EffectMessage;
struct NetworkMessageEvent;
}  // namespace foundation

namespace engine {

class PlayerEntity;

// Sends a message to a seat, or to everybody when there is none: everything that the rules tell or ask leaves the match
// this way.
//
// A message that asks gets its counter here, and the action ends when the answer is there: the match hands it out by
// that counter. Where the computer plays the seat, the question doesn't leave the match.
class MessageAction : public Action {
 public:
  // Without `waitForResponse`, a question is registered beside those that are open, and the action goes on at once.
  MessageAction(std::shared_ptr<NetworkMessageEvent> message, PlayerEntity* player, Match& match,
                bool waitForResponse = true)
      : Action(match), message(std::move(message)), player(player), waitForResponse(waitForResponse) {}

 private:
  Steps<ActionPtr> execute() override;
  void dispatch();

  std::shared_ptr<NetworkMessageEvent> message;
  PlayerEntity* player;
  bool waitForResponse;
};

// To everybody.
ActionPtr Send(std::shared_ptr<NetworkMessageEvent> message, Match& match);
// To one seat.
ActionPtr SendTo(std::shared_ptr<NetworkMessageEvent> message, PlayerEntity& player, bool waitForResponse = true);
// To the owner of the context's source, or to everybody when nobody owns it.
ActionPtr SendTo(std::shared_ptr<NetworkMessageEvent> message, Context context, Match& match,
                 bool waitForResponse = true);
// Shows an effect to everybody.
ActionPtr Play(std::shared_ptr<EffectMessage> effect, Match& match);

// A message of its own, for one that refers to what may change later.
template <class T>
std::shared_ptr<T> CopyOf(const std::shared_ptr<T>& message) {
  return JSON::Parse<std::shared_ptr<T>>(JSON::ToJSON(message));
}

// Runs several actions side by side, one step of each in turn, the last one first. While all of them wait, so does
// this.
class SimultaneousAction : public Action {
 public:
  SimultaneousAction(std::vector<ActionPtr> actions, Match& match) : Action(match), actions(std::move(actions)) {}

 private:
  Steps<ActionPtr> execute() override;

  std::vector<ActionPtr> actions;
};

}  // namespace engine
