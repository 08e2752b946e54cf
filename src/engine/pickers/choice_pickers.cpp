/*
 * Puts buttons to a player as a question, which `PickTargets` yields as a step, and turns the
 * answer back into a button index in `ParseResponse`.
 */
#include "engine/pickers/choice_pickers.h"

#include "engine/pickers/answers.h"
#include "foundation/logging/debug.h"
#include "foundation/messages/selection_request.h"

namespace engine {

template <class Button>
std::vector<int> ButtonPicker<Button>::ParseResponse(const Value& answer) {
  const std::optional<int> chosen = ChosenNumber(answer);
  if (!chosen) return {};
  // With three buttons, -1 to 2 are accepted and 3 is logged. Without the cast, -1 would be
  // compared as a huge unsigned number.
  if (*chosen >= -1 && *chosen < static_cast<int>(buttons.size())) return {*chosen};
  Debug::LogError("An answer names a button that isn't there: " + JSON::ToJSON(answer));
  return {};
}

// The template's member is defined in this file, so each type of button that is used elsewhere
// needs an instantiation here.
template class ButtonPicker<LocalizableText>;
template class ButtonPicker<ReadOnlyAttributes>;

Steps<ActionPtr> SelectedCustomChoice::PickTargets() {
  auto question = Make<CustomChoiceRequired>();
  question->buttons = buttons;
  question->sourceEntity = source;
  question->kind = kind;
  co_yield ask(question);
}

Steps<ActionPtr> ArchetypeCustomChoice::PickTargets() {
  auto question = Make<ArchetypeCustomChoiceRequired>();
  question->buttons = buttons;
  question->sourceEntity = source;
  question->kind = kind;
  question->forced = forced;
  co_yield ask(question);
}

}  // namespace engine
