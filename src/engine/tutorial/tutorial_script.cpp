/*
 * Sends the steps of a lesson and registers numbered reactions to events. Each reaction is bundled
 * with a note that adds its number to a list on the playmat, and HasRun() looks the number up
 * there before the reaction is registered again.
 */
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

namespace TutorialScript {
namespace {

ActionPtr numbered(ActionPtr (*listen)(ActionPtr, Event), int number, const Event& event, ActionPtr reaction) {
  // Has to be read before `reaction` is moved away below.
  Match& match = reaction->match;
  // The caller gets an action in either case and can yield it without a check.
  if (HasRun(number, match)) return Make<NoopAction>(match);
  // Under When() the note runs at each event, so the list can hold a number several times.
  // HasRun() therefore tests for more than zero.
  const auto note = Make<AddToIntListAttribute>(*match.playmat, CoreAttributes::TutorialEventTriggers, number);
  return listen(AsAction({std::move(reaction), note}, match), event);
}

}  // namespace

ActionPtr When(int number, const Event& event, ActionPtr reaction) {
  return numbered(engine::When, number, event, std::move(reaction));
}

ActionPtr WhenOnce(int number, const Event& event, ActionPtr reaction) {
  return numbered(engine::WhenOnce, number, event, std::move(reaction));
}

bool HasRun(int number, const Match& match) {
  // As long as no reaction has run, the attribute may be absent; the empty default then gives
  // false.
  return std::ranges::count(match.playmat->GetAttributeValue(CoreAttributes::TutorialEventTriggers, {}), number) > 0;
}

}  // namespace TutorialScript

}  // namespace engine
