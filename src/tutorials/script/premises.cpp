/*
 * Answers yes-or-no questions about a running match from its turn, attributes, board and current
 * battle. The factories copy their arguments into a lambda that reads the match at each call, so a
 * premise can be built before the match exists and its answer changes with the game. Where a goal
 * or a battle is missing, the helpers return an empty result, and the premises that use them don't
 * hold.
 */
#include "tutorials/script/premises.h"

#include <algorithm>
#include <optional>

#include "engine/tutorial/tutorial_script.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/records/objective.h"
#include "game/records/playmat_records.h"

namespace tutorials {
namespace {

int actionsLeft(const Stage& stage) {
  // A player without this attribute counts as having no actions left.
  return stage.match.CurrentPlayer()->GetAttributeValue(KavonAttributes::RemainingActions, 0);
}

// The optional keeps a goal with a count of 0 apart from one that isn't set.
std::optional<int> progressOf(const Stage& stage, int id) {
  for (const Objective& objective : stage.match.playmat->GetAttributeValue(KavonAttributes::Objectives, {})) {
    if (objective.id == id) return objective.current;
  }
  return {};
}

const Entity* battlefield(const Stage& stage) {
  const auto battle = stage.match.GetCombatDetails();
  return battle ? FindEntity(stage.match, battle->nodeToBattleIn) : nullptr;
}

}  // namespace

Premise OnTurn(int turn) {
  return [=](const Stage& stage) { return stage.match.playmat->OnTurn() == turn; };
}
Premise AfterTurn(int turn) {
  // The comparison is strict: AfterTurn(3) first holds in turn 4.
  return [=](const Stage& stage) { return stage.match.playmat->OnTurn() > turn; };
}
Premise IsInPhase(Phases phase) {
  return [=](const Stage& stage) { return stage.match.playmat->GetAttributeValue(KavonAttributes::Phase) == phase; };
}
Premise HasRun(int number) {
  return [=](const Stage& stage) { return TutorialScript::HasRun(number, stage.match); };
}

bool HasActionsLeft(const Stage& stage) { return actionsLeft(stage) > 0; }
Premise ActionsLeft(int amount) {
  return [=](const Stage& stage) { return actionsLeft(stage) == amount; };
}

Premise ObjectiveAt(int id, int current) {
  return [=](const Stage& stage) { return progressOf(stage, id) == current; };
}
Premise ObjectiveAtOrGreater(int id, int current) {
  // An empty optional compares as less than any number, so a goal that isn't set fails even with a
  // `current` of 0 or below.
  return [=](const Stage& stage) { return progressOf(stage, id) >= current; };
}
Premise ObjectiveCompleted(std::vector<int> ids) {
  return [=](const Stage& stage) {
    const std::vector<int> completed = stage.match.playmat->GetAttributeValue(KavonAttributes::CompletedObjectives, {});
    // Every id has to be completed. An empty list of ids therefore holds at once.
    return std::ranges::all_of(ids, [&](int id) { return std::ranges::count(completed, id) > 0; });
  };
}

Premise NumUnitsAt(int zone, int amount) {
  return [=](const Stage& stage) {
    const auto isWarrior = [](const Entity* piece) { return PieceType(*piece) == PieceTypes::Warrior; };
    // Counts only the direct children of the zone. A zone that the board doesn't have makes
    // Require() throw instead of counting as empty.
    return std::ranges::count_if(Require(Node(zone), stage).Children(), isWarrior) == amount;
  };
}

Premise IsInCombatArea(BuildingTypes building) {
  return [=](const Stage& stage) {
    const Entity* clearing = battlefield(stage);
    const auto isOne = [&](const Entity* piece) { return BuildingType(*piece) == building; };
    // The null check has to come first, since there is no clearing outside a battle.
    return clearing && std::ranges::any_of(clearing->Children(), isOne);
  };
}
Premise IsInCombatArea(Suits suit) {
  return [=](const Stage& stage) {
    const Entity* clearing = battlefield(stage);
    return clearing && Suit(*clearing) == suit;
  };
}

}  // namespace tutorials
