#pragma once

#include <optional>

#include "client/match/battle/battle_side_view.h"
#include "platform/geometry.h"

namespace client::match {

// A small map beside the battle, with a mark on its clearing.
class BattlePlace final : public Component {
 public:
  Ref<Image> land;
  Ref<SceneObject> mark;

  void Show(EntityID clearing);

  RECORD(BattlePlace);
};

// Where a battle is shown. The battle scene and the window of the quick battle are two templates of this. Its object is
// active while it is open, and has a CanvasGroup.
class BattleStage final : public Component {
 public:
  Ref<SceneObject> window;
  Ref<BattleSideView> attacker, defender;
  Ref<Image> suit;
  Ref<Label> caption;
  // Where the stage hides the board. None: it doesn't.
  Ref<BattlePlace> place;
  // What all its times are multiplied by.
  double pace = 1;
  // How much lower the window stands where it would hide the clearing of the battle. None: it may hide it.
  std::optional<float> dodge;

  void Open(const BattleReport& report);
  void Show(const BattleReport& report);
  // It stays open, but takes no input while it is faded out.
  Steps<Wait> Fade(bool visible);
  void Close();

  bool HidesBoard() const { return static_cast<bool>(place); }
  BattleSideView& Side(bool isAttacker) const { return isAttacker ? *attacker : *defender; }

  RECORD(BattleStage);

 private:
  void avoid(EntityID clearing);

  std::optional<vec2> home;
  RoutineHandle fading;
};

}  // namespace client::match
