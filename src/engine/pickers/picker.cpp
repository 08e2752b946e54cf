/*
 * Prepares the questions of all pickers and settles which player gets them. TargetPicker calls
 * turnToAddressee() before PickTargets(), whose questions go through ask(). The counter that ask()
 * sets is the one by which TargetPicker then waits for the response.
 */
#include "engine/pickers/picker.h"

#include "engine/actions/decorators.h"
#include "engine/actions/message_action.h"
#include "engine/entities/entity.h"
#include "engine/match/match.h"
#include "engine/pickers/target_picker.h"
#include "foundation/messages/selection_request.h"

namespace engine {

void Picker::Ask(Entity& asked, std::string_view text, TextVariables variables) {
  addressee = &asked;
  Context asking(asked);
  GiveContext(*this, &asking);
  prompt = Make<LocalizableTextVariables>(text, std::move(variables));
}

void Picker::turnToAddressee() {
  // Owners are compared, not entities, so a context whose source is another entity of the same
  // player stays in place.
  if (!addressee || (context->source && context->source->owningPlayer == addressee->owningPlayer)) return;
  Context asking(*addressee);
  GiveContext(*this, &asking);
}

ActionPtr Picker::ask(std::shared_ptr<SelectionMessage> question) {
  // TargetPicker reads this counter after any question, so a picker that yields one must have it
  // set by then.
  if (!selectionCounter) selectionCounter = match.GetNextSelectionCounter();
  question->counter = *selectionCounter;
  question->prompt = prompt;
  question->attributes = attributes;
  return SendTo(std::move(question), *context, match);
}

std::shared_ptr<SelectionWithTargetsRequired> Picker::targetsQuestion(TargetMap offered) const {
  auto question = Make<SelectionWithTargetsRequired>();
  question->targetMap = std::move(offered);
  question->targetType = kind;
  question->forced = forced;
  // If `source` is empty, the context must have a source.
  question->sourceID = source ? source : context->source->entityID;
  return question;
}

ActionPtr Picker::tellSelectionFinished() const { return SendTo(Make<SelectionFinished>(), *context, match); }

// The header declares these as extern, so they must be instantiated here for the program to link.
template class TargetPicker<Entity*>;
template class TargetPicker<int>;
template class StaticTargetPicker<Entity*>;

}  // namespace engine
