#pragma once

#include <string>
#include <vector>

#include "client/match/data/player_data.h"
#include "client/ui/views/observer.h"
#include "foundation/util/ordered_map.h"

namespace client::match {

// The service that knows which parts of the screen the names of a lesson mean: content/match/lessons/lessons.json.
class TutorialAnchors final : public Component {
 public:
  static TutorialAnchors& Get();

  // Ways from the top of what a step is about: a player's panel or drawer, a clearing, a prompt, a battle's window. A
  // name means all that exist there. "." is that top itself, and a way that begins with "/" starts from `hud`.
  OrderedMap<std::string, std::vector<std::string>> ways;
  // Names that mean the views of one type of building or token there.
  OrderedMap<std::string, std::string> pieces;
  Ref<SceneObject> hud;

  bool Knows(const std::string& name) const { return ways.contains(name) || pieces.contains(name); }
  std::vector<SceneObject*> Find(const std::string& name, SceneObject& top) const;
  // At the view of an entity; the view itself where the name means nothing that is active there. None without a view.
  std::vector<SceneObject*> FindAt(const std::string& name, EntityView* view) const;

  RECORD(TutorialAnchors);
};

// At the top of a player's panel or drawer: hides the parts that a lesson keeps from sight. They keep their room.
class TutorialUIElements final : public VersionedDataComponentObserver<HiddenUIElementsData> {
 public:
  RECORD(TutorialUIElements);

 private:
  void versionChanged() override;

  std::vector<Ref<SceneObject>> hidden;
};

}  // namespace client::match
