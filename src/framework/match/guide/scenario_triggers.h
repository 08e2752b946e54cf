#pragma once

#include <string>
#include <vector>

#include "engine/actions/action.h"
#include "framework/match/match.h"
#include "platform/scene/template.h"

// The rules that a scene file adds to a scripted match: a tree of components, each of which makes an action of itself.
// The actions keep no link to the tree.

namespace framework::match {

class ScenarioAction : public Component {
 public:
  virtual ActionPtr GetAction(Match& match) const = 0;

  RECORD(ScenarioAction);
};

// Shows a cut-scene to everybody. The rules go on at once; what they tell afterwards is shown when it is over.
class ScenarioCutScene final : public ScenarioAction {
 public:
  std::string cutSceneKey;

  ActionPtr GetAction(Match& match) const override;
  RECORD(ScenarioCutScene);
};

// One after the other.
class ScenarioActionGroup : public ScenarioAction {
 public:
  bool disable = false;
  std::vector<Ref<ScenarioAction>> scenarioActions;

  ActionPtr GetAction(Match& match) const override;
  RECORD(ScenarioActionGroup);

 protected:
  // None while it is disabled.
  std::vector<ActionPtr> GetActions(Match& match) const;
};

// Each time an event of the rules happens.
class ScenarioWhen final : public ScenarioActionGroup {
 public:
  std::string eventName;

  ActionPtr GetAction(Match& match) const override;
  RECORD(ScenarioWhen);
};

// The next time only.
class ScenarioWhenOnce final : public ScenarioActionGroup {
 public:
  std::string eventName;

  ActionPtr GetAction(Match& match) const override;
  RECORD(ScenarioWhenOnce);
};

// As a player's turn begins, when so many turns have been played.
class ScenarioTurn final : public ScenarioActionGroup {
 public:
  int playerNum = 0;
  int turn = 0;

  ActionPtr GetAction(Match& match) const override;
  RECORD(ScenarioTurn);
};

// Each time an event happens, the first that responds to it.
class ScenarioRunOnePerEvent final : public ScenarioActionGroup {
 public:
  std::string eventID;

  ActionPtr GetAction(Match& match) const override;
  RECORD(ScenarioRunOnePerEvent);
};

// What the component at the top of a template makes.
ActionPtr ActionOf(const TemplatePtr& tree, Match& match);

}  // namespace framework::match
