#pragma once

#include <memory>
#include <vector>

#include "engine/actions/action.h"
#include "engine/entities/event.h"
#include "foundation/attributes/object_attributes.h"

namespace engine {

class PlayerEntity;

// One step of a lesson, such as a dialog or a highlight. It is described entirely by its attributes.
class TutorialAction : public ObjectAttributes {
 public:
  TutorialAction() = default;
  explicit TutorialAction(const SerializableAttributes& attributes) : ObjectAttributes(attributes) {}
};

// Sends steps of a lesson to one player, or to everybody.
class EmitTutorialEvent : public Action {
 public:
  EmitTutorialEvent(std::vector<TutorialAction> tutorialActions, Match& match, PlayerEntity* player = nullptr)
      : Action(match), tutorialActions(std::move(tutorialActions)), player(player) {}

 private:
  Steps<ActionPtr> execute() override;

  std::vector<TutorialAction> tutorialActions;
  PlayerEntity* player;
};

// The script of a lesson runs again when a match is resumed, but mustn't show anything twice. Therefore its reactions
// have numbers, and the match stores the numbers of those that have run. Such a reaction isn't registered again.
namespace TutorialScript {

// Runs `reaction` each time the event happens, until the match is left.
ActionPtr When(int number, const Event& event, ActionPtr reaction);
// Runs `reaction` only the first time that the event happens.
ActionPtr WhenOnce(int number, const Event& event, ActionPtr reaction);

bool HasRun(int number, const Match& match);

}  // namespace TutorialScript

}  // namespace engine
