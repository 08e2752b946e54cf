/*
 * Plays the parts of a lesson message strictly in order, each to its end before the next begins.
 * Tutorial steps go to TutorialEffects, and records that don't convert to a step are skipped.
 */
#include "client/match/lessons/tutorial_commands.h"

#include "client/match/lessons/tutorial_effects.h"
#include "client/match/pump/match_messages.h"
#include "engine/messages/messages.h"

namespace client::match {

TutorialEventCommand::TutorialEventCommand(std::shared_ptr<TutorialEvent> sent) : message(std::move(sent)) {
  RequireAll(message->tutorialActions);
}

Steps<Wait> TutorialEventCommand::execute() {
  for (const auto& record : message->tutorialActions)
    if (const auto step = KavonTutorialAction::From(*record)) co_yield Each(TutorialEffects::Get().Play(*step));
}

Steps<Wait> UpdatedObjectivesCommand::executeSequence() {
  // Without RunAnimations, this ends at once and plays none of the children.
  if (RunAnimations) co_yield Each(PlayAnimations());
}

Steps<Wait> UpdatedObjectivesCommand::PlayAnimations() {
  for (const CommandPtr& child : sequence) co_yield Each(PlayToEnd(child));
}

}  // namespace client::match
