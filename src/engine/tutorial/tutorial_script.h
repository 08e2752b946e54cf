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

// The script of a lesson or a scenario: a list of reactions to what happens in the match. Each sends steps of the
// lesson, one after the other, or runs actions.
//
//   std::vector<ActionPtr> FirstLesson::innerActions() {
//     return {
//         WhenOnce("GameStarted", {Dialog("tutorial.welcome")}),
//         WhenOnce(Event("PreDaylightEvent").Where(OnTurn(2)), {Make<SetObjective>(202, match)}),
//     };
//   }
//
// The script is made anew when a match is resumed, and yet tells nothing twice: its reactions are numbered in the order
// in which they are made, and the match keeps the numbers of those that have run. So a script must make them in the
// same order each time, and none may be put in between while there are saved matches.
class TutorialScript {
 public:
  explicit TutorialScript(Match& match) : match(match) {}
  virtual ~TutorialScript() = default;

  // Makes the reactions. The action that this answers registers them.
  ActionPtr GetAction();

 protected:
  using TutorialActions = std::vector<TutorialAction>;
  using Actions = std::vector<ActionPtr>;

  virtual Actions innerActions() { return {}; }

  // Reacts each time. Once it has run, it doesn't come back in a match that is resumed.
  ActionPtr When(const Event& event, TutorialActions steps) { return When(event, emit(std::move(steps))); }
  ActionPtr When(const Event& event, Actions actions);
  // Reacts the first time only.
  ActionPtr WhenOnce(const Event& event, TutorialActions steps) { return WhenOnce(event, emit(std::move(steps))); }
  ActionPtr WhenOnce(const Event& event, Actions actions);
  // Reacts each time, and has no number: it always comes back.
  ActionPtr WhenAndReload(const Event& event, TutorialActions steps) {
    return WhenAndReload(event, emit(std::move(steps)));
  }
  ActionPtr WhenAndReload(const Event& event, Actions actions);

  Match& match;

 private:
  Actions emit(TutorialActions steps) const;
  // The actions as one that notes down its number when it runs; none, when it has run in this match.
  ActionPtr numbered(Actions actions);

  int counter = 1000;
};

}  // namespace engine
