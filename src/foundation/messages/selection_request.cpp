/*
 * Describes the questions that the rules ask a player, and builds their texts. The questions share
 * the counter, the prompt and the other members of SelectionMessage, while SelectionFinished
 * derives directly from GameMessage and has no counter. A serialized name can differ from its
 * member: `targetPreferences` is "optimalPlayMap", so the quoted name must stay when a member is
 * renamed.
 */
#include "foundation/messages/selection_request.h"

#include <fmt/format.h>

#include "foundation/attributes/attributes.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"

namespace foundation {

// clang-format off
DESCRIBE(SelectionMessage, GameMessage,
         MEMBER(counter, "counter"),
         MEMBER(prompt, "prompt"),
         MEMBER(offerLength, "offerLength"),
         MEMBER(attributes, "attributes"))
DESCRIBE(SelectionWithTargetsRequired, SelectionMessage,
         MEMBER(targetMap, "targetMap"),
         MEMBER(targetPreferences, "optimalPlayMap"),
         MEMBER(forced, "forced"),
         MEMBER(targetType, "targetType"),
         MEMBER(ignoreFirst, "ignoreFirst"),
         MEMBER(selectionParams, "selectionParams"),
         MEMBER(sourceID, "sourceID"))
DESCRIBE(CustomChoiceRequired, SelectionMessage,
         MEMBER(sortType, "sortType"),
         MEMBER(buttons, "buttons"),
         MEMBER(sourceEntity, "sourceEntity"),
         MEMBER(kind, "kind"))
DESCRIBE(ArchetypeCustomChoiceRequired, SelectionMessage,
         MEMBER(buttons, "buttons"),
         MEMBER(sourceEntity, "sourceEntity"),
         MEMBER(kind, "kind"),
         MEMBER(selectionParams, "selectionParams"),
         MEMBER(forced, "forced"))
DESCRIBE(IntChoiceRequired, SelectionMessage,
         MEMBER(amount, "amount"),
         MEMBER(min, "min"),
         MEMBER(sourceEntity, "sourceEntity"),
         MEMBER(kind, "kind"),
         MEMBER(forced, "forced"))
DESCRIBE(SelectionFinished, GameMessage)
// clang-format on

std::string SelectionMessage::ToString() const {
  // Takes the name from Class(), because classes without a ToString() of their own, such as
  // ArchetypeCustomChoiceRequired, use this one. A question without a prompt shows an empty text
  // after "Prompt:".
  return fmt::format("[{}] Counter: {} Prompt: {}", Class().name, counter, prompt ? prompt->id : "");
}

std::string SelectionWithTargetsRequired::ToString() const {
  std::vector<std::string> entries;
  // Each offered entity gets an entry with its steps, such as "A: step1, step2". The entries are
  // joined by line breaks below, so this text can span several lines.
  for (const auto& [entity, steps] : targetMap) entries.push_back(entity.ToString() + ": " + JoinString(steps, ", "));
  return fmt::format("[SelectionWithTargetsRequired] Counter {}, Kind {}, SourceID {}), TargetMap {}", counter,
                     targetType, sourceID.ToString(), JoinString(entries, "\n"));
}

std::string CustomChoiceRequired::ToString() const {
  std::vector<std::string> keys;
  // A null button adds an empty key instead of being skipped. This keeps each key at the index
  // that an answer would use: with the second of three buttons null, the list reads "a, , c".
  for (const auto& button : buttons) keys.push_back(button ? button->id : "");
  return fmt::format("[CustomChoiceRequired] Counter {}, Kind {}, Buttons {}", counter, kind, JoinString(keys, ", "));
}

std::string IntChoiceRequired::ToString() const {
  // Shows only the upper end of the range. A choice from 2 to 5 appears as "Amount 5", without the
  // minimum.
  return fmt::format("[IntChoiceRequired] Counter {}, Kind {}, Amount {}", counter, kind, amount);
}

}  // namespace foundation
