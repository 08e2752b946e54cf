/*
 * Turns a tree of components from a scene file into engine actions. ActionOf() makes a temporary
 * copy of the template, asks the ScenarioAction on its top object for an action and then destroys
 * the copy. A group asks its children in turn, so this one call walks the whole tree. The kinds of
 * group differ only in how they wrap the collected actions: in a plain sequence, an event, a turn
 * or a choice.
 */
#include "framework/match/guide/scenario_triggers.h"

#include "client/core/scene/or_throw.h"
#include "engine/actions/decorators.h"
#include "engine/actions/presentation.h"
#include "engine/actions/scenario.h"
#include "engine/actions/sequence.h"
#include "framework/match/guide/guide_sequence.h"
#include "platform/scene/scene_json.h"

namespace framework::match {

ActionPtr ScenarioCutScene::GetAction(Match& match) const {
  return AsSequence(Make<ShowCutSceneAction>(cutSceneKey, match), GuideSequence::Name);
}

std::vector<ActionPtr> ScenarioActionGroup::GetActions(Match& match) const {
  std::vector<ActionPtr> actions;
  // A disabled group still gives its parent an action, which its GetAction() builds from this
  // empty list.
  if (disable) return actions;
  // The order of the list is kept, and empty references are skipped.
  for (const Ref<ScenarioAction>& each : scenarioActions)
    if (each) actions.push_back(each->GetAction(match));
  return actions;
}

ActionPtr ScenarioActionGroup::GetAction(Match& match) const { return AsAction(GetActions(match), match); }

ActionPtr ScenarioWhen::GetAction(Match& match) const { return When(AsAction(GetActions(match), match), eventName); }

ActionPtr ScenarioWhenOnce::GetAction(Match& match) const {
  return WhenOnce(AsAction(GetActions(match), match), eventName);
}

ActionPtr ScenarioTurn::GetAction(Match& match) const {
  return ScenarioTurnSetup(GetActions(match), playerNum, turn, match);
}

ActionPtr ScenarioRunOnePerEvent::GetAction(Match& match) const {
  return RunOnePerEventConditional(GetActions(match), eventID, match);
}

ActionPtr ActionOf(const TemplatePtr& tree, Match& match) {
  SceneObject& copy = OrThrow(tree.get()).Instantiate();
  const ActionPtr action = OrThrow(copy.Find<ScenarioAction>()).GetAction(match);
  // The components are gone after this, so a GetAction() must put the values that its action needs
  // into the action, and no pointer to the component.
  copy.Destroy();
  return action;
}

DESCRIBE_RECORD(ScenarioAction, void)
DESCRIBE_RECORD(ScenarioCutScene, ScenarioAction, MEMBER(cutSceneKey, "cutSceneKey"))
DESCRIBE_RECORD(ScenarioActionGroup, ScenarioAction, MEMBER(disable, "disable"),
                MEMBER(scenarioActions, "scenarioActions"))
DESCRIBE_RECORD(ScenarioWhen, ScenarioActionGroup, MEMBER(eventName, "eventName"))
DESCRIBE_RECORD(ScenarioWhenOnce, ScenarioActionGroup, MEMBER(eventName, "eventName"))
DESCRIBE_RECORD(ScenarioTurn, ScenarioActionGroup, MEMBER(playerNum, "playerNum"), MEMBER(turn, "turn"))
DESCRIBE_RECORD(ScenarioRunOnePerEvent, ScenarioActionGroup, MEMBER(eventID, "eventID"))

}  // namespace framework::match
