#include "engine/entities/player_entity.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "engine/actions/decorators.h"
#include "engine/actions/message_action.h"
#include "engine/match/match.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/background_steps.h"
#include "foundation/logging/debug.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "foundation/util/shuffle.h"

namespace engine {
namespace {

// How many seconds the computer takes to think.
constexpr double answerDelay = 0.2;
// If the rules throw an exception while they handle the computer's answer, the computer tries to continue the match.
// After this many attempts, it gives up and reports that the match is stuck.
constexpr int mostAttempts = 5;

using Weights = std::vector<std::pair<EntityID, int>>;

int total(const Weights& weights) {
  return std::accumulate(weights.begin(), weights.end(), 0, [](int sum, const auto& it) { return sum + it.second; });
}

// Chooses random entities of one step of a question until no other one fits into the total weight that the step allows.
// In a step without weights, each entity weighs 1.
std::shared_ptr<TargetResponse> chooseEntities(const TargetInformation* step) {
  Weights candidates;
  int capacity = 0;
  if (auto* weighted = dynamic_cast<const KnapsackEntityListTargetInformation*>(step)) {
    candidates.assign(weighted->validTargets.begin(), weighted->validTargets.end());
    capacity = std::min(total(candidates), weighted->targetWeight);
  } else if (auto* list = dynamic_cast<const EntityListTargetInformation*>(step)) {
    for (const EntityID& id : list->validTargets) candidates.emplace_back(id, 1);
    capacity = std::min(total(candidates), list->numberToSelect);
  }
  Shuffle(candidates);
  auto chosen = Make<EntityListTargetResponse>();
  for (const auto& [id, weight] : candidates) {
    if (capacity < 1) break;
    if (weight > capacity) continue;
    chosen->entityList.push_back(id);
    capacity -= weight;
  }
  return chosen;
}

Value chooseTargets(const SelectionWithTargetsRequired& question, SeededRandom& random) {
  if (question.targetMap.empty()) return Make<SelectionWithTargets>(question, EntityID(), TargetResponses());
  const auto& [entity, steps] = question.targetMap.begin()[random.Next(static_cast<int>(question.targetMap.size()))];
  const TargetInformation* first = steps.empty() ? nullptr : steps.front().get();
  std::shared_ptr<TargetResponse> response;
  if (auto* buttons = dynamic_cast<const CustomChoiceTargetInformation*>(first)) {
    response = Make<IntTargetResponse>(random.Next(static_cast<int>(buttons->choices.size())));
  } else {
    response = chooseEntities(first);
  }
  return Make<SelectionWithTargets>(question, entity, TargetResponses{response});
}

}  // namespace

PlayerEntity::PlayerEntity(Match& match, AccountID accountID, std::string name)
    : Entity(match, this, nullptr, std::move(name)), accountID(accountID) {}

PlayerEntity::PlayerEntity(Match& match, const SerializedEntity& stored, Entity* parent)
    : Entity(match, stored, parent), accountID(stored.owningPlayerID) {
  SetPlayer(this);
}

bool PlayerEntity::IsAI() const { return GetAttributeValue(TCAttributes::IsAIPlayer, false); }

ActionPtr PlayerEntity::GetPlayerPreAIDecisionAction(const std::shared_ptr<SelectionMessage>&) {
  return Make<NoopAction>(match);
}

RoutineHandle PlayerEntity::StartAnswering(std::shared_ptr<SelectionMessage> question) {
  const RoutineHandle answering = RunInBackground(answer(CopyOf(question)), answerDelay);
  match.StopAtEnd(answering);
  return answering;
}

Steps<Wait> PlayerEntity::answer(std::shared_ptr<SelectionMessage> question) {
  co_yield NextFrame{};
  // The rules register a question as pending right after they have called StartAnswering(). A frame later, this is
  // done. So if the question isn't pending now, it has already been answered or dropped.
  if (!match.HasPendingResponse(question->counter)) co_return;
  MatchThread& rules = match.GetThread(MatchThread::Main);
  for (int attempt = 0; attempt < mostAttempts; ++attempt) {
    try {
      if (attempt == 0) {
        SelectFrom(question);
      } else if (match.HasPendingResponse(question->counter)) {
        DefaultRandomChoice(*question);
      } else if (!rules.HasPendingResponses()) {
        // The rules have accepted the answer, but then an action has thrown an exception. That action has ended, and
        // Run() continues with its parent.
        rules.Run();
      }
      co_return;
    } catch (...) {
      Debug::LogException(std::current_exception());
    }
  }
  Debug::LogError(fmt::format("The rules can't go on: {}, {}", rules.DebugInfo(), rules.DumpPendingResponses()));
  if (match.host.reportStuckMatch) match.host.reportStuckMatch();
}

void PlayerEntity::SelectFrom(const std::shared_ptr<SelectionMessage>& question) { DefaultRandomChoice(*question); }

void PlayerEntity::DefaultRandomChoice(const SelectionMessage& question) {
  if (Value answer = DetermineDefaultRandomChoice(question); !answer.IsNull()) match.Write(std::move(answer));
}

Value PlayerEntity::DetermineDefaultRandomChoice(const SelectionMessage& question) {
  VarneRandom& random = match.random;
  const auto choose = [&](int selection) {
    return Make<GameCustomChoice>(question.gameID, selection, question.counter);
  };
  if (auto* targets = dynamic_cast<const SelectionWithTargetsRequired*>(&question)) {
    return chooseTargets(*targets, random);
  }
  if (auto* buttons = dynamic_cast<const CustomChoiceRequired*>(&question)) {
    return choose(random.Next(static_cast<int>(buttons->buttons.size())));
  }
  if (auto* number = dynamic_cast<const IntChoiceRequired*>(&question)) {
    return choose(std::max(number->min, random.Next(number->amount + 1)));
  }
  if (auto* buttons = dynamic_cast<const ArchetypeCustomChoiceRequired*>(&question)) {
    return choose(random.Next(static_cast<int>(buttons->buttons.size())));
  }
  Debug::LogError("DetermineDefaultRandomChoice found no handling for selection message: " + question.ToString());
  return {};
}

}  // namespace engine
