#include "game/match/answer_check.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/pickers/answer_check.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "game/attributes.h"
#include "game/factions/ebbling/prices.h"

namespace game {
namespace {

// Returns whether the player may decline the question with a Skip or Cancel button, although the question begins with a
// step that normally has to be answered. For example, nobody has to play an ambush. CheckAnswer() doesn't know these
// buttons, and might reject an answer that declines.
bool hasWayOut(const SelectionMessage& question) {
  const auto* asked = dynamic_cast<const SelectionWithTargetsRequired*>(&question);
  if (!asked || asked->forced || !asked->ignoreFirst || asked->targetMap.size() != 1 || !asked->attributes)
    return false;
  const auto buttons = asked->attributes->GetAttributeValue(KavonAttributes::StepTwoSelectionPhaseButton);
  const PhaseButtonTypes* named = buttons ? buttons->Find(asked->targetMap.begin()->first) : nullptr;
  return named && (*named == PhaseButtonTypes::Skip || *named == PhaseButtonTypes::Cancel);
}

}  // namespace

void CheckGameAnswer(const SelectionMessage& question, const Value& answer) {
  const auto chosen = answer.AsObject<SelectionWithTargets>();
  if (chosen && !chosen->selection && chosen->GetCounter() == question.counter && hasWayOut(question)) return;

  CheckAnswer(question, answer);
  if (!dynamic_cast<const EbblingPricesRequired*>(&question)) return;
  const auto prices = answer.AsObject<ChosenEbblingPrices>();
  if (!prices || !AreValidPrices(prices->selection, question.attributes.get())) {
    throw std::invalid_argument(fmt::format("This question takes ChosenEbblingPrices, from {} to {} for each service.",
                                            LowestServicePrice, HighestServicePrice));
  }
}

}  // namespace game
