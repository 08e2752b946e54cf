/*
 * Describes the answers to the rules' questions, compares and prints them, and builds them for
 * sending. Each answer copies the game ID and the counter of its request, because an answer is
 * only accepted with the same counter. The functions in Outgoing either create a real
 * SelectionWithTargets or pass a class name, a member name and the choice to answer(), which puts
 * them into a map.
 */
#include "foundation/messages/selection_answers.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/util/text.h"

namespace foundation {

// clang-format off
DESCRIBE_AS(ClassKind::Hinted, TargetResponse, void)
DESCRIBE(EntityListTargetResponse, TargetResponse,
         MEMBER(entityList, "entityList"))
DESCRIBE(IntTargetResponse, TargetResponse,
         MEMBER(amount, "amount"))
DESCRIBE(EntityIDTargetResponses, void,
         MEMBER(entityID, "entityID"),
         MEMBER(targetResponses, "targetResponses"))
DESCRIBE_AS(ClassKind::Message, SelectionWithTargets, void,
            MEMBER(gameID, "gameID"),
            MEMBER(selection, "selection"),
            MEMBER(counter, "counter"))
DESCRIBE(GameCustomChoice, GameMessage,
         MEMBER(selection, "selection"),
         MEMBER(counter, "counter"))
// clang-format on

bool EntityListTargetResponse::Equals(const TargetResponse& other) const {
  // The cast gives null for a response of another kind, which then counts as different. Duplicates
  // matter in the comparison: 1, 2, 2 equals 2, 1, 2 but not 1, 2.
  auto* list = dynamic_cast<const EntityListTargetResponse*>(&other);
  return list && std::ranges::is_permutation(entityList, list->entityList);
}

std::string EntityListTargetResponse::ToString() const {
  return fmt::format("[EntityListTargetResponse {}]", JoinString(entityList, ", "));
}

bool IntTargetResponse::Equals(const TargetResponse& other) const {
  auto* number = dynamic_cast<const IntTargetResponse*>(&other);
  return number && amount == number->amount;
}

std::string EntityIDTargetResponses::ToString() const {
  return fmt::format("[EntityIDTargetResponses count: {} responses: {}]", targetResponses.size(),
                     JoinString(targetResponses, ", "));
}

SelectionWithTargets::SelectionWithTargets(const SelectionMessage& request, EntityID entityID,
                                           TargetResponses responses)
    : gameID(request.gameID), counter(request.counter) {
  // Without an entity, `selection` stays null, which declines, and the responses are dropped. The
  // game ID and the counter are already set, so a refusal still matches its request.
  if (!entityID) return;
  selection = std::make_shared<EntityIDTargetResponses>();
  selection->entityID = entityID;
  selection->targetResponses = std::move(responses);
}

std::string SelectionWithTargets::ToString() const {
  return fmt::format("[SelectionWithTargets] Counter {}, Selection {}", counter, TextOf(selection));
}

std::string GameCustomChoice::ToString() const {
  return fmt::format("[GameCustomChoice], Counter {}, Selection {}", counter, selection);
}

namespace Outgoing {
namespace {

// Returns an answer as a map with the structure of a serialized message, whose class is `name`.
Value::Map answer(std::string_view name, const SelectionMessage& request, std::string_view member, Value choice) {
  // For example, a mulligan for a request with counter 3 becomes {"name": "GameMulliganChoice",
  // "value": {"gameID": ..., "mulligan": true, "counter": 3}}.
  return {
      {"name", name},
      {"value", Value::Map{{"gameID", request.gameID}, {std::string(member), choice}, {"counter", request.counter}}}};
}

}  // namespace

std::shared_ptr<foundation::SelectionWithTargets> SelectionWithTargets(const SelectionMessage& request,
                                                                       EntityID entityID, TargetResponses responses) {
  // Inside Outgoing, the plain name SelectionWithTargets means this function, so the class needs
  // its namespace in front.
  return std::make_shared<foundation::SelectionWithTargets>(request, entityID, std::move(responses));
}

Value::Map SelectionWithTargetsAndActions(const SelectionMessage& request, EntityID entityID, AbilityID abilityID,
                                          TargetResponses targets) {
  // Stays a default Value if `entityID` is empty. The member is still sent, but ability and
  // targets are left out.
  Value selection;
  if (entityID) {
    // The entity and its ability form the first inner list, the targets the second: [[entity,
    // ability], [target1, target2]]. Without targets the second list is empty but still there, so
    // the outer list has two elements in either case.
    selection = Value::List{Value::List{entityID, abilityID}, Value::List(targets.begin(), targets.end())};
  }
  return answer("SelectionWithTargetsAndActions", request, "selection", selection);
}

Value::Map GameMulliganChoice(const SelectionMessage& request, bool mulligan) {
  return answer("GameMulliganChoice", request, "mulligan", mulligan);
}

Value::Map MultipleSelectionWithTargets(const SelectionMessage& request,
                                        const OrderedMap<EntityID, std::vector<EntityID>>& targets) {
  Value::Map selection;
  for (const auto& [entity, chosen] : targets) {
    // The keys of a Value::Map are strings, so the entity is written as text, while the chosen
    // entities stay IDs in a list. An entity for which nothing was chosen keeps its entry, with an
    // empty list.
    selection[entity.ToString()] = Value::List(chosen.begin(), chosen.end());
  }
  return answer("MultipleSelectionWithTargets", request, "selection", std::move(selection));
}

Value::Map MultipleSimultaneousSelections(const SelectionMessage& request, const std::vector<EntityID>& selection) {
  return answer("MultipleSimultaneousSelections", request, "selection",
                Value::List(selection.begin(), selection.end()));
}

}  // namespace Outgoing

}  // namespace foundation
