#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "client/menus/menus.h"
#include "foundation/ids/typed_id.h"
#include "game/enums.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"

namespace client::menus {

// Something to choose or to press, shown by a picture, a name and a few words on what it means.
class ChoiceTile final : public Component {
 public:
  Ref<Image> picture;
  Ref<Label> title, text;

  void ShowCard(const ArchetypeID& card);
  // With a line that tells how it plays. Invalid is the random one.
  void ShowFaction(Factions faction);

  RECORD(ChoiceTile);

 private:
  void show(const std::string& picturePath, std::string name, std::string meaning);
};

// The toggles below an object, by their places.
std::vector<Toggle*> TogglesOf(const SceneObject& row);
// Switches one on and the others off, and tells no listener.
void SetChosenIndex(const SceneObject& row, std::size_t place);
// The first that is on; 0 when none is.
int ChosenIndex(const SceneObject& row);

}  // namespace client::menus
