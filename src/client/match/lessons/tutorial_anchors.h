#pragma once

#include <string>
#include <vector>

#include "client/match/data/player_data.h"
#include "client/ui/views/observer.h"
#include "foundation/util/ordered_map.h"

namespace client::match {

// The service that finds the parts of the screen that lessons refer to by name. The names are defined in
// content/match/lessons/lessons.json.
class TutorialAnchors final : public Component {
 public:
  static TutorialAnchors& Get();

  // For each name, the paths of the parts of the screen that it means. A path starts at the object that is passed to
  // Find(), such as a player's panel or drawer, a clearing, a prompt, or a battle's window. "." is that object itself.
  // A path that begins with "/" starts at `hud` instead. Paths that lead nowhere are ignored.
  OrderedMap<std::string, std::vector<std::string>> ways;
  // Names that mean pieces, each with a type of building or token. For example, "SawmillOnBoard" has the type
  // "Sawmill", and means the views of all sawmills below the object that is passed to Find().
  OrderedMap<std::string, std::string> pieces;
  Ref<SceneObject> hud;

  bool Knows(const std::string& name) const { return ways.contains(name) || pieces.contains(name); }
  std::vector<SceneObject*> Find(const std::string& name, SceneObject& top) const;
  // Like Find(), but searches the view of an entity. If it finds nothing that is active, it returns the view itself. If
  // `view` is nullptr, it returns an empty list.
  std::vector<SceneObject*> FindAt(const std::string& name, EntityView* view) const;

  RECORD(TutorialAnchors);
};

// Hides the parts that a lesson doesn't want to be seen, but keeps their space, unless a part has a LayoutElement.
// Belongs at the top of a player's panel or drawer.
class TutorialUIElements final : public VersionedDataComponentObserver<HiddenUIElementsData> {
 public:
  RECORD(TutorialUIElements);

 private:
  void versionChanged() override;

  std::vector<Ref<SceneObject>> hidden;
};

}  // namespace client::match
