#pragma once

#include <cstddef>
#include <vector>

#include "client/menus/menus.h"
#include "game/setup/match_init_data.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace client::menus {

// Tells all about one challenge, and lets the person choose a faction where it leaves that open.
class SelectedChallengeRenderer final : public Component {
 public:
  Ref<Image> picture;
  Ref<Label> title, idea, difficulty, description, map;
  // It has a ChoiceTile for each seat, the person's first.
  Ref<SceneObject> seats;
  // They show while there is a choice.
  Ref<SceneObject> arrows;

  // A saved match shows its faction. Else one that was chosen stays so where this challenge allows it, too.
  void Show(const KavonMatchInitData& challenge);
  Factions PlayerFaction() const { return choices.at(chosen); }
  bool LeavesAChoice() const { return choices.size() > 1; }

  void Event_Increment() { step(1); }
  void Event_Decrement() { step(-1); }

  RECORD(SelectedChallengeRenderer);

 private:
  void step(int by);
  void choose(std::size_t place);

  std::vector<Factions> choices{Factions::Invalid};
  std::size_t chosen = 0;
  Factions preferred = Factions::Invalid;
};

}  // namespace client::menus
