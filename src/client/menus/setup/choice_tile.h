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

// A picture, a name and a few words. In most cases, it stands for something to choose or to press.
class ChoiceTile final : public Component {
 public:
  Ref<Image> picture;
  Ref<Label> title, text;

  void ShowCard(const ArchetypeID& card);
  // Shows a faction with a line on how it plays. Factions::Invalid stands for a random one.
  void ShowFaction(Factions faction);

  RECORD(ChoiceTile);

 private:
  void show(const std::string& picturePath, std::string name, std::string meaning);
};

// Returns the toggles below an object, in their order.
std::vector<Toggle*> TogglesOf(const SceneObject& row);
// Switches one toggle on and the others off, without telling the listeners.
void SetChosenIndex(const SceneObject& row, std::size_t place);
// Returns the place of the first toggle that is on, or 0 if none is.
int ChosenIndex(const SceneObject& row);

}  // namespace client::menus
