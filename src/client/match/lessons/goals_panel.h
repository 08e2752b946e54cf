#pragma once

#include <map>
#include <vector>

#include "client/match/match.h"
#include "client/ui/views/observer.h"
#include "game/records/objective.h"

namespace client::match {

struct ObjectiveData {
  Objective objective;
  bool complete = false;
};

// The objectives of the playmat: the open ones first, and otherwise by their ids.
std::vector<ObjectiveData> ObjectivesOf(const EntityComponent& playmat);

// In a view of the playmat: lists a lesson's goals while it has any. A goal keeps its row for as long as it is listed.
class GoalsPanel final : public Observer {
 public:
  Ref<SceneObject> panel;
  // An inactive object that is copied for each goal, with the children "Text", "Done", "Progress/Bar" and
  // "Progress/Count". The copies become its siblings.
  Ref<SceneObject> row;

  void DirtyUpdate() override;

  RECORD(GoalsPanel);

 private:
  std::map<int, Ref<SceneObject>> rows;
};

}  // namespace client::match
