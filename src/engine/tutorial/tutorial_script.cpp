#include "engine/tutorial/tutorial_script.h"

#include <algorithm>

#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/message_action.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "engine/messages/messages.h"
#include "foundation/attributes/core_attributes.h"

namespace engine {

Steps<ActionPtr> EmitTutorialEvent::execute() {
  auto event = Make<TutorialEvent>();
  for (const TutorialAction& step : tutorialActions) event->tutorialActions.push_back(step.SerializeAttributes());
  co_yield player ? SendTo(event, *player) : Send(event, match);
}

ActionPtr TutorialScript::GetAction() { return AsAction(innerActions(), match); }

ActionPtr TutorialScript::When(const Event& event, Actions actions) {
  const ActionPtr reaction = numbered(std::move(actions));
  return reaction ? engine::When(reaction, event) : Make<NoopAction>(match);
}

ActionPtr TutorialScript::WhenOnce(const Event& event, Actions actions) {
  const ActionPtr reaction = numbered(std::move(actions));
  return reaction ? engine::WhenOnce(reaction, event) : Make<NoopAction>(match);
}

ActionPtr TutorialScript::WhenAndReload(const Event& event, Actions actions) {
  return engine::When(AsAction(std::move(actions), match), event);
}

TutorialScript::Actions TutorialScript::emit(TutorialActions steps) const {
  Actions actions;
  for (TutorialAction& step : steps) {
    actions.push_back(Make<EmitTutorialEvent>(TutorialActions{std::move(step)}, match));
  }
  return actions;
}

ActionPtr TutorialScript::numbered(Actions actions) {
  const int number = counter++;
  const std::vector<int> haveRun = match.playmat->GetAttributeValue(CoreAttributes::TutorialEventTriggers, {});
  if (std::ranges::find(haveRun, number) != haveRun.end()) return nullptr;
  actions.push_back(Make<AddToIntListAttribute>(*match.playmat, CoreAttributes::TutorialEventTriggers, number));
  return AsAction(std::move(actions), match);
}

}  // namespace engine
