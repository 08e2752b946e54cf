/*
 * Asks a player for a number and turns the reply into a list of targets, which is empty if the
 * reply holds no number.
 */
#include "game/pickers/int_target.h"

#include "engine/pickers/answers.h"
#include "foundation/messages/selection_request.h"

namespace game {

Steps<ActionPtr> IntTarget::PickTargets() {
  auto question = Make<IntChoiceRequired>();
  question->min = min;
  question->amount = max;
  question->forced = forced;
  question->kind = kind;
  question->sourceEntity = source;
  co_yield ask(question);
}

std::vector<int> IntTarget::ParseResponse(const Value& answer) {
  const std::optional<int> number = ChosenNumber(answer);
  // The braces make a vector with one element, the number itself, not a vector of that length.
  return number ? std::vector{*number} : std::vector<int>();
}

}  // namespace game
