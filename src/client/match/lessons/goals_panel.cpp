/*
 * Combines two attributes of the playmat into a sorted list of goals, and shows it as copies of a
 * template row. Each update matches the goals to the rows of the previous one by id, so rows are
 * reused where possible, copied where needed, and destroyed when their goal is gone.
 */
#include "client/match/lessons/goals_panel.h"

#include <algorithm>
#include <cstddef>
#include <string>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/template.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/object_path.h"

namespace client::match {
namespace {

void showGoal(const SceneObject& row, const ObjectiveData& goal) {
  const auto part = [&](const char* way) -> SceneObject& { return OrThrow(FindChild(row, way)); };
  // Progress beyond the maximum is cut off, so 5 of 3 is shown as 3 of 3.
  const int max = goal.objective.max, current = std::min(goal.objective.current, max);
  const auto write = [&](const char* way, const std::string& key) {
    OrThrow(part(way).Find<Label>()).SetText(L::LT(key, {std::to_string(current), std::to_string(max)}));
  };
  write("Text", goal.objective.locStr);
  write("Progress/Count", "lessons.progress");
  part("Done").SetActive(goal.complete);
  part("Progress").SetActive(max > 1 && !goal.complete);
  // A goal with a single step has no bar to fill. The check also rules out a division by zero.
  if (max > 1)
    OrThrow(part("Progress/Bar").Find<Image>()).SetFillAmount(std::max(current, 0) / static_cast<float>(max));
}

}  // namespace

std::vector<ObjectiveData> ObjectivesOf(const EntityComponent& playmat) {
  const std::vector<int> completed = playmat.GetAttributeValue(KavonAttributes::CompletedObjectives, {});
  std::vector<ObjectiveData> goals;
  for (const Objective& objective : playmat.GetAttributeValue(KavonAttributes::Objectives, {}))
    goals.push_back({objective, std::ranges::count(completed, objective.id) > 0});
  // False sorts before true, which puts open goals first.
  std::ranges::stable_sort(goals, {},
                           [](const ObjectiveData& goal) { return std::pair(goal.complete, goal.objective.id); });
  return goals;
}

void GoalsPanel::DirtyUpdate() {
  if (!Data()) return;
  // Rows still in use are taken out of this map again below. What remains in it at the end belongs
  // to goals that are no longer listed.
  std::map<int, Ref<SceneObject>> dropped = std::exchange(rows, {});
  for (const ObjectiveData& goal : ObjectivesOf(*Data())) {
    const int id = goal.objective.id;
    // If an id occurs twice, only its first goal in sorted order gets a row.
    if (rows.contains(id)) continue;
    auto kept = dropped.extract(id);
    SceneObject& shown = kept ? *kept.mapped() : Copy(*row, row->Parent());
    rows[id] = &shown;
    // The new row is already counted here, so the first goal comes directly behind the template
    // row.
    if (const std::size_t place = row->SiblingIndex() + rows.size(); shown.SiblingIndex() != place)
      shown.SetSiblingIndex(place);
    shown.SetActive(true);
    showGoal(shown, goal);
  }
  for (const auto& [id, gone] : dropped) gone->Destroy();
  panel->SetActive(!rows.empty());
}

DESCRIBE_RECORD(GoalsPanel, void, MEMBER(panel, "panel"), MEMBER(row, "row"))

}  // namespace client::match
