#pragma once

#include <memory>
#include <vector>

#include "engine/actions/action.h"
#include "engine/entities/event.h"
#include "foundation/attributes/object_attributes.h"

namespace engine {

class PlayerEntity;

// One step of a lesson, such as a dialog or a highlight. Its attributes say it all.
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

// The script of a lesson is made anew when a match is resumed, and yet tells nothing twice: its reactions have numbers,
// and the match keeps the numbers of those that have run. Such a one isn't registered again.
namespace TutorialScript {

// Reacts each time, for as long as the match isn't left.
ActionPtr When(int number, const Event& event, ActionPtr reaction);
// Reacts the first time only.
ActionPtr WhenOnce(int number, const Event& event, ActionPtr reaction);

bool HasRun(int number, const Match& match);

}  // namespace TutorialScript

}  // namespace engine
