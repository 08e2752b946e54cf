/*
 * Keeps the learner's goals in two attributes of the playmat, the list of goals and the list of
 * completed ids, and offers beats that change them. A change reads a list, edits a local copy and
 * writes the whole copy back through announce(). The counting beats all lead to countTo(), which
 * stores the new count, fires the change event and then continues with complete() or reopen().
 * Completion is tracked by id in its own list, so it is independent of whether the goal is still
 * listed.
 */
#include "tutorials/script/objectives.h"

#include <algorithm>
#include <string>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/match/kavon_match.h"
#include "game/rules/check_for_winner.h"
#include "game/scenarios/scenario_actions.h"

namespace tutorials {
namespace {

constexpr int roostsOnFullTrack = 7;
constexpr const char* updateSequence = "UpdatedObjectives";

std::vector<Objective> listed(const Stage& stage) {
  return stage.match.playmat->GetAttributeValue(KavonAttributes::Objectives, {});
}
std::vector<int> completed(const Stage& stage) {
  return stage.match.playmat->GetAttributeValue(KavonAttributes::CompletedObjectives, {});
}
bool isCompleted(const Stage& stage, int id) { return std::ranges::count(completed(stage), id) > 0; }

template <class Key, class Value>
ActionPtr announce(const Stage& stage, const Key& attribute, Value value) {
  return AsSequence(ChangeAttribute(*stage.match.playmat, attribute, std::move(value)), updateSequence);
}

ActionPtr list(const Stage& stage, Objective objective) {
  std::vector<Objective> objectives = listed(stage);
  objectives.push_back(std::move(objective));
  return announce(stage, KavonAttributes::Objectives, std::move(objectives));
}

// Takes the stage by value because a coroutine may resume after its caller's variables are gone,
// and a reference parameter would then dangle.
Steps<ActionPtr> reopen(Stage stage, int id) {
  std::vector<int> ids = completed(stage);
  // std::erase() returns how many ids it removed. A goal that wasn't completed gives 0, so nothing
  // is announced.
  if (std::erase(ids, id)) co_yield announce(stage, KavonAttributes::CompletedObjectives, std::move(ids));
}

Steps<ActionPtr> complete(Stage stage, int id) {
  // The id is stored only once. The events below fire even if it was there already, for example
  // when a count is set again at or above the maximum.
  if (std::vector<int> ids = completed(stage); !std::ranges::count(ids, id)) {
    ids.push_back(id);
    co_yield announce(stage, KavonAttributes::CompletedObjectives, std::move(ids));
  }
  co_yield FireEvent("Objective_Completed", stage.match);
  co_yield FireEvent("Objective_Completed_" + std::to_string(id), stage.match);
  // The lesson may just have set further goals.
  if (std::ranges::all_of(listed(stage), [&](const Objective& each) { return isCompleted(stage, each.id); })) {
    co_yield AsSequence(MarkScenarioTasksCompleted(stage.match), updateSequence);
  }
  co_yield Make<CheckForWinner>(stage.learner);
}

enum class Counting { Anew, Onward };

// With a count of 2, a maximum of 3 and an amount of 1, Onward gives 3 and completes the goal,
// while Anew gives 1 and reopens it.
Steps<ActionPtr> countTo(Stage stage, int id, int amount, Counting counting) {
  std::vector<Objective> objectives = listed(stage);
  // Finds the first goal with this id. list() doesn't check for duplicates, so a second goal with
  // the same id would keep its count.
  const auto objective = std::ranges::find(objectives, id, &Objective::id);
  if (objective == objectives.end()) co_return;
  objective->current = counting == Counting::Onward ? objective->current + amount : amount;
  // Has to be worked out before the list is moved into the action below, because `objective`
  // points into that list.
  const bool isReached = objective->current >= objective->max;

  co_yield announce(stage, KavonAttributes::Objectives, std::move(objectives));
  co_yield FireEvent("Objective_Changed", stage.match);
  co_yield Each(isReached ? complete(stage, id) : reopen(stage, id));
}

}  // namespace

Beat SetObjective(Objective objective) {
  return [=](const Stage& stage) { return list(stage, objective); };
}

Beat SetObjectiveWithCurrentScore(Objective objective) {
  return [=](const Stage& stage) {
    // Takes over the id, text and maximum. Any count in the goal that was passed in is ignored.
    return list(stage, {objective.id, objective.locStr, VictoryPoints(stage.learner), objective.max});
  };
}

Beat RemoveObjective(std::vector<int> ids) {
  return [=](const Stage& stage) {
    std::vector<Objective> objectives = listed(stage);
    // Ids that aren't in the list are ignored, and the list is announced even if nothing was
    // removed.
    std::erase_if(objectives, [&](const Objective& objective) { return std::ranges::count(ids, objective.id) > 0; });
    return announce(stage, KavonAttributes::Objectives, std::move(objectives));
  };
}

Beat IncrementAndCompleteObjective(int id, int amount) {
  return [=](const Stage& stage) -> ActionPtr {
    // Without this check, each further increment of a completed goal would fire the completion
    // events again.
    if (isCompleted(stage, id)) return nullptr;
    return AsAction([=] { return countTo(stage, id, amount, Counting::Onward); }, stage.match);
  };
}

Beat SetAndCompleteObjective(int id, Measure count) {
  return [=](const Stage& stage) {
    // `[=]` copies the stage itself although the parameter is a reference, so the action can
    // outlive this call.
    return AsAction([=] { return countTo(stage, id, count(stage), Counting::Anew); }, stage.match);
  };
}

Beat UpdateScoreForObjective(int id) {
  // A Measure is a plain function pointer, so these lambdas can't capture anything and get all
  // they need from the stage.
  return SetAndCompleteObjective(id, [](const Stage& stage) { return VictoryPoints(stage.learner); });
}

Beat MoveCounterForObjective(int id) {
  return SetAndCompleteObjective(id, [](const Stage& stage) {
    return static_cast<int>(stage.learner.GetControlledNodes(/*includeMercenaries=*/true).size());
  });
}

Beat UpdateScoreForRoosts(int id) {
  return SetAndCompleteObjective(id, [](const Stage& stage) {
    const auto& dynasties = dynamic_cast<SkerraDynastiesPlayer&>(Require(Seat(Factions::SkerraDynasties), stage));
    // Counts what is missing from the track: with 5 roosts left on it, the result is 7 - 5 = 2.
    return roostsOnFullTrack - static_cast<int>(dynasties.roosts->Children().size());
  });
}

}  // namespace tutorials
