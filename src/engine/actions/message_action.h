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

// Sends a message to one player, or to everybody if `player` is null. Nearly everything that the rules announce or ask
// leaves the match this way.
//
// Each question has a number, its counter. A question that has none yet gets one here. The action then waits for the
// answer, which Match::GetSelectionResponse() returns for this counter. If the computer plays for the player who is
// asked, the question doesn't leave the match.
class MessageAction : public Action {
 public:
  // If `waitForResponse` is false, the action doesn't wait for the answer to a question. The question is then added to
  // those that are still open, and doesn't replace them.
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

// Sends a message to everybody.
ActionPtr Send(std::shared_ptr<NetworkMessageEvent> message, Match& match);
// Sends a message to one player.
ActionPtr SendTo(std::shared_ptr<NetworkMessageEvent> message, PlayerEntity& player, bool waitForResponse = true);
// Sends a message to the player who owns `context.source`, or to everybody if that entity has no owner.
ActionPtr SendTo(std::shared_ptr<NetworkMessageEvent> message, Context context, Match& match,
                 bool waitForResponse = true);
// Shows an effect to everybody.
ActionPtr Play(std::shared_ptr<EffectMessage> effect, Match& match);

// Returns a separate copy of a message. Needed if the message points to objects that may change later.
template <class T>
std::shared_ptr<T> CopyOf(const std::shared_ptr<T>& message) {
  return JSON::Parse<std::shared_ptr<T>>(JSON::ToJSON(message));
}

// Runs several actions at the same time by taking one step of each in turn, beginning with the last one. While all of
// them wait, this action waits, too.
class SimultaneousAction : public Action {
 public:
  SimultaneousAction(std::vector<ActionPtr> actions, Match& match) : Action(match), actions(std::move(actions)) {}

 private:
  Steps<ActionPtr> execute() override;

  std::vector<ActionPtr> actions;
};

}  // namespace engine
