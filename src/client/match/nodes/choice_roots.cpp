/*
 * Handles the choices that need more than a stored value: a versioned number, an item that leads
 * into target steps, and prices. A selection stays in its node until getResponseMessage() packs it
 * with the request's game ID and counter.
 */
#include "client/match/nodes/choice_roots.h"

#include <span>
#include <stdexcept>

#include "client/match/nodes/node_factory.h"
#include "client/match/nodes/target_nodes.h"
#include "client/match/pump/match_messages.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/attributes.h"

namespace client::match {

void IntChoiceRequiredNode::Select(int number) {
  if (selectedNumber == number) return;
  // Raises the version once for both the clearing and the new number. With an amount of 3,
  // Select(5) after Select(2) leaves no choice.
  clearState();
  if (number >= 0 && number <= message.amount) selectedNumber = number;
}

void IntChoiceRequiredNode::clearState() {
  selectedNumber.reset();
  ++version;
}

CustomChoiceWithTargetsNode::CustomChoiceWithTargetsNode(std::shared_ptr<const CustomChoiceWithTargetsRequired> request,
                                                         IAnswerWriter& writer)
    : NumberRoot(std::move(request), writer) {
  // A forced question that skips its first step can't be returned to, since Enter() throws then;
  // the target nodes are told so.
  const bool mayComeBack = !(message.forced && message.ignoreFirst);
  for (const TargetSteps& steps : message.choiceTargets) {
    RequireAll(steps);
    // The first step gets a node even when the player isn't asked for it.
    choiceTargets.push_back(
        steps.empty() ? nullptr : adopt(MakeTargetNode(*steps[0], {this, mayComeBack, std::span(steps).subspan(1)})));
  }
}

void CustomChoiceWithTargetsNode::Enter(bool fromCancel) {
  clearState();
  if (!message.ignoreFirst) return;
  // Coming back must lead further back. Selecting item 0 again would send the player straight
  // forward into the steps just left.
  if (fromCancel) {
    if (message.forced) throw std::logic_error("Attempting to cancel a forced CustomChoiceWithTargets selection.");
    return Cancel();
  }
  if (message.choices.size() != 1) {
    throw std::logic_error("Ignore first is only valid if there is only one choice available.");
  }
  Select(0);
  Advance();
}

Value CustomChoiceWithTargetsNode::getResponseMessage() const {
  auto response = std::make_shared<CustomChoiceWithTargets>();
  response->gameID = message.gameID;
  response->counter = message.counter;
  // Without a choice the selection stays empty, which is how an optional question is declined.
  if (selectedNumber) response->selection.emplace(*selectedNumber, getResponses());
  return response;
}

bool EbblingPricesRequiredNode::CanUndoFromNode() const {
  return static_cast<bool>(Attributes().GetAttributeValue(TCAttributes::UndoAbility));
}

Value EbblingPricesRequiredNode::getResponseMessage() const {
  // Missing prices are sent as default EbblingPrices.
  return std::make_shared<ChosenEbblingPrices>(message.gameID, selectedPrices.value_or(EbblingPrices()),
                                               message.counter);
}

}  // namespace client::match
