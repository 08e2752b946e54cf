#pragma once

#include <string>
#include <vector>

#include "engine/actions/action.h"
#include "framework/match/match.h"
#include "platform/scene/template.h"

// Rules that a scene file adds to a scripted match: a tree of components, each of which creates an action. The actions
// don't refer to the tree afterwards.

namespace framework::match {

class ScenarioAction : public Component {
 public:
  virtual ActionPtr GetAction(Match& match) const = 0;

  RECORD(ScenarioAction);
};

// Shows a cut-scene to all players. The rules go on at once, but what they do next is shown only after the cut-scene.
class ScenarioCutScene final : public ScenarioAction {
 public:
  std::string cutSceneKey;

  ActionPtr GetAction(Match& match) const override;
  RECORD(ScenarioCutScene);
};

// Runs its actions one after the other.
class ScenarioActionGroup : public ScenarioAction {
 public:
  bool disable = false;
  std::vector<Ref<ScenarioAction>> scenarioActions;

  ActionPtr GetAction(Match& match) const override;
  RECORD(ScenarioActionGroup);

 protected:
  // Returns an empty list if the group is disabled.
  std::vector<ActionPtr> GetActions(Match& match) const;
};

// Runs its actions each time this event of the rules happens.
class ScenarioWhen final : public ScenarioActionGroup {
 public:
  std::string eventName;

  ActionPtr GetAction(Match& match) const override;
  RECORD(ScenarioWhen);
};

// Runs its actions once, when this event of the rules happens.
class ScenarioWhenOnce final : public ScenarioActionGroup {
 public:
  std::string eventName;

  ActionPtr GetAction(Match& match) const override;
  RECORD(ScenarioWhenOnce);
};

// Runs its actions once, when the player with the index `playerNum` begins a turn, and all players together have played
// `turn` turns so far.
class ScenarioTurn final : public ScenarioActionGroup {
 public:
  int playerNum = 0;
  int turn = 0;

  ActionPtr GetAction(Match& match) const override;
  RECORD(ScenarioTurn);
};

// Each time this event happens, runs the first of `scenarioActions` that responds to it.
class ScenarioRunOnePerEvent final : public ScenarioActionGroup {
 public:
  std::string eventID;

  ActionPtr GetAction(Match& match) const override;
  RECORD(ScenarioRunOnePerEvent);
};

// Returns the action that a template describes with the ScenarioAction on its top object.
ActionPtr ActionOf(const TemplatePtr& tree, Match& match);

}  // namespace framework::match
