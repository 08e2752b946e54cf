#pragma once

#include <cstddef>
#include <optional>
#include <vector>

#include "client/menus/menus.h"
#include "game/setup/match_init_data.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace client::menus {

// Makes the menu of challenges open at this challenge, and offer `faction` there after a defeat. Without a faction, the
// one that the player chose last stays.
void RememberChallenge(const KavonMatchInitData& challenge, std::optional<Factions> faction);

// Shows the details of one challenge, and lets the player choose a faction if the challenge leaves that open.
class SelectedChallengeRenderer final : public Component {
 public:
  Ref<Image> picture;
  Ref<Label> title, idea, difficulty, description, map;
  // Contains a ChoiceTile for each seat, the player's first.
  Ref<SceneObject> seats;
  // Shown only if there are several factions to choose from.
  Ref<SceneObject> arrows;

  // Shows the faction of the saved match, if there is one. Otherwise the faction that the player chose last stays, if
  // this challenge allows it.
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
};

}  // namespace client::menus
