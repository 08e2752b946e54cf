/*
 * Builds the computer player's answers to questions. A choice starts with a rank, and rules then
 * propose answers through UpdateChoice(), where a better rank replaces the earlier proposal.
 * DefaultTarget() fills in an answer, mostly a random one, from what the question offers. In the
 * end SendResponse() has the subclass build its answer() from the stored response and writes it to
 * the match. The subclasses differ in the shape of that response: entities, a number, a target
 * with a subtarget, or a button.
 */
#include "engine/ai_choice.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/entities/ability.h"
#include "engine/match/match.h"
#include "engine/match/varne_random.h"
#include "foundation/messages/selection_request.h"
#include "foundation/util/shuffle.h"

namespace engine {
namespace {

template <class Question>
std::shared_ptr<Question> as(const std::shared_ptr<SelectionMessage>& question) {
  // A question of the wrong type throws here, while the choice is being constructed, so the rest
  // of the code can use `selection` without checking its type.
  if (auto found = std::dynamic_pointer_cast<Question>(question)) return found;
  throw std::bad_cast();
}

std::shared_ptr<TargetResponse> entityList(std::vector<EntityID> entities) {
  return Make<EntityListTargetResponse>(std::move(entities));
}

}  // namespace

std::string IntentTarget::ToString() const {
  return fmt::format("{}={} at {}", intentFitness.intent, intentFitness.fitness, target.ToString());
}

const IntentFitness* AIChoiceContext::RankedIntentFor(std::string_view intent) const {
  const auto found = std::ranges::find(rankedIntents, intent, &IntentFitness::intent);
  // The pointer leads into `rankedIntents`, so it is valid only as long as that list isn't
  // changed. It is null if the intent isn't ranked.
  return found == rankedIntents.end() ? nullptr : &*found;
}

std::string AIChoiceContext::ToString() const {
  std::string text = "[AIChoiceContext fits:";
  for (const auto& [intent, fitness] : rankedIntents) text += fmt::format("{}={},", intent, fitness);
  return text + "]";
}

void AIChoice::SendResponse() const {
  // Nothing is written if the question is no longer open, for example because a later one has
  // replaced it.
  if (match.HasPendingResponse(question().counter)) match.Write(answer());
}

std::string AIChoice::colorNumber() const {
  const char* color = "gray";
  // The ranges don't overlap: 19 is yellow, 20 orange, 80 green. Ranks below 1 and from 90 on stay
  // gray.
  if (rank >= 1 && rank < 20) color = "yellow";
  if (rank >= 20 && rank < 80) color = "orange";
  if (rank >= 80 && rank < 90) color = "green";
  return fmt::format("<color={}>{}</color>", color, rank);
}

// The parent of an ability is a folder, which is a child of the card or other entity that has the ability.
std::string AIChoice::ToString() const {
  const Entity* folder = ability ? ability->Parent() : nullptr;
  const Entity* carrier = folder ? folder->Parent() : nullptr;
  return fmt::format("{}.{} => {} {}", carrier ? carrier->name : "", ability ? ability->name : "", colorNumber(),
                     notes.empty() ? "" : "(" + notes + ")");
}

AIChoiceOfTargets::AIChoiceOfTargets(AbilityDefinition* ability, const AIChoiceContext& context, int rank)
    : AIChoice(ability, context, rank), selection(as<SelectionWithTargetsRequired>(context.selection)) {
  // Without an ability, `chosen` keeps its initial value.
  if (ability) chosen = ability->entityID;
}

bool AIChoiceOfTargets::takesOver(int newRank) {
  // Compared before UpdateChoice() gets the new rank. At rank 30, a proposal with 31 wins and one
  // with 30 doesn't, unless there is no response yet: the first proposal is accepted whatever its
  // rank, so that there is something to answer.
  const bool isBetter = newRank > rank || response.empty();
  UpdateChoice(newRank);
  return isBetter;
}

TargetInformation* AIChoiceOfTargets::firstStep() const {
  const auto& offered = selection->targetMap;
  if (offered.empty()) return nullptr;
  const auto* steps = ability ? offered.Find(ability->entityID) : nullptr;
  // If the ability is null or isn't offered, the first entry of the map stands in for it. The map
  // isn't empty here, so begin() is valid.
  if (!steps) steps = &offered.begin()->second;
  return steps->empty() ? nullptr : steps->front().get();
}

Value AIChoiceOfTargets::answer() const { return Make<SelectionWithTargets>(*selection, chosen, response); }

void AIChoiceSelectionWithTargets::UpdateChoice(int newRank, const EntityID& target) {
  if (takesOver(newRank)) SetTarget(target);
}

void AIChoiceSelectionWithTargets::SetTargets(std::vector<EntityID> targets) {
  response = {entityList(std::move(targets))};
}

void AIChoiceSelectionWithTargets::AddTarget(const EntityID& target) {
  // Creates an empty list first, as the next line needs a front element. That element must be an
  // entity list, or the cast throws.
  if (response.empty()) SetTargets({});
  dynamic_cast<EntityListTargetResponse&>(*response.front()).entityList.push_back(target);
}

void AIChoiceSelectionWithTargets::DefaultTarget() {
  std::vector<EntityID> drawn;
  if (const auto* offered = GetTargetInfo()) {
    // A copy, so that shuffling leaves the question's own list in its order.
    drawn = offered->validTargets;
    Shuffle(drawn);
    // The clamp covers questions that ask for more than they offer: with 2 valid targets and 3 to
    // select, both are taken. A negative number gives none.
    drawn.resize(std::clamp(offered->numberToSelect, 0, static_cast<int>(drawn.size())));
  }
  // Also runs if the first step offers no entities; the response is then one empty list, which
  // still counts as a response in takesOver().
  SetTargets(std::move(drawn));
}

EntityListTargetInformation* AIChoiceSelectionWithTargets::GetTargetInfo() const {
  // Null if there is no first step or if it asks for something other than entities, so callers
  // have to check.
  return dynamic_cast<EntityListTargetInformation*>(firstStep());
}

EntityID AIChoiceSelectionWithTargets::FirstTarget() const {
  const auto* offered = GetTargetInfo();
  return offered && !offered->validTargets.empty() ? offered->validTargets.front() : EntityID();
}

EntityID AIChoiceSelectionWithTargets::FirstResponse() const {
  if (response.empty()) return {};
  const auto& entities = dynamic_cast<const EntityListTargetResponse&>(*response.front()).entityList;
  return entities.empty() ? EntityID() : entities.front();
}

std::string AIChoiceSelectionWithTargets::ToString() const {
  return AIChoice::ToString() + " " + FirstTarget().ToString();
}

void AIChoiceSelectionWithTargetsCustomChoice::UpdateChoice(int newRank, int target) {
  if (takesOver(newRank)) SetTarget(target);
}

void AIChoiceSelectionWithTargetsCustomChoice::SetTarget(int target) { response = {Make<IntTargetResponse>(target)}; }

void AIChoiceSelectionWithTargetsCustomChoice::DefaultTarget() {
  const auto* offered = GetTargetInfo();
  // The draw depends on the number of offered choices. If the first step isn't a custom choice,
  // the answer is 0.
  SetTarget(offered ? VarneRandom().Next(static_cast<int>(offered->choices.size())) : 0);
}

CustomChoiceTargetInformation* AIChoiceSelectionWithTargetsCustomChoice::GetTargetInfo() const {
  return dynamic_cast<CustomChoiceTargetInformation*>(firstStep());
}

void AIChoiceSelectionWithTargetsAndSubtargets::UpdateChoice(int newRank, const EntityID& target,
                                                             const EntityID& subtarget) {
  if (takesOver(newRank)) SetTarget(target, subtarget);
}

void AIChoiceSelectionWithTargetsAndSubtargets::SetTarget(const EntityID& target, const EntityID& subtarget) {
  // Here the target replaces the ability's ID as the chosen entity, and the subtarget becomes the
  // only entry of the response.
  chosen = target;
  response = {entityList({subtarget})};
}

void AIChoiceSelectionWithTargetsAndSubtargets::DefaultTarget() {
  for (const auto& [entity, steps] : selection->targetMap) {
    for (const auto& step : steps) {
      const auto* offered = dynamic_cast<const EntityListTargetInformation*>(step.get());
      if (!offered || offered->validTargets.empty()) continue;
      // Ends both loops. The random draw is only among the targets of the first step that has any;
      // if no step has one, the choice stays as it was.
      return SetTarget(entity, VarneRandom().Element(offered->validTargets));
    }
  }
}

AIChoiceCustom::AIChoiceCustom(AbilityDefinition* ability, const AIChoiceContext& context, int rank)
    : AIChoice(ability, context, rank), selection(as<CustomChoiceRequired>(context.selection)) {}

void AIChoiceCustom::UpdateChoice(int newRank, int button) {
  // Unlike takesOver(), this has no exception for the first proposal: a button whose rank doesn't
  // exceed the initial one is ignored, and `response` keeps its value.
  if (newRank <= rank) return;
  rank = newRank;
  response = button;
}

std::string AIChoiceCustom::ToString() const {
  return fmt::format("{} => {} response:{}", ability ? ability->name : "", colorNumber(), response);
}

// The counter is that of the question, which ties the answer to it.
Value AIChoiceCustom::answer() const { return Make<GameCustomChoice>(selection->gameID, response, selection->counter); }

}  // namespace engine
