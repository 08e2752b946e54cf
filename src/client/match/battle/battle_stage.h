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

// Shows a battle. The battle scene and the window of the quick battle are two templates with this component. Its object
// is active while the stage is open, and must have a CanvasGroup.
class BattleStage final : public Component {
 public:
  Ref<SceneObject> window;
  Ref<BattleSideView> attacker, defender;
  Ref<Image> suit;
  Ref<Label> caption;
  // Shows where the battle takes place. Null in the window of the quick battle, which doesn't hide the board.
  Ref<BattlePlace> place;
  // The durations of all steps of a battle are multiplied by this.
  double pace = 1;
  // How far the window moves down if it would hide the clearing of the battle. With nullopt, the window never moves.
  std::optional<float> dodge;

  void Open(const BattleReport& report);
  void Show(const BattleReport& report);
  // Moves the window as `dodge` says, or back if it no longer needs to. Called again if the camera has moved.
  void LeaveFree(EntityID clearing);
  // Fades the stage in or out. While it is faded out, it stays open but takes no input.
  Steps<Wait> Fade(bool visible);
  void Close();

  bool HidesBoard() const { return static_cast<bool>(place); }
  BattleSideView& Side(bool isAttacker) const { return isAttacker ? *attacker : *defender; }

  RECORD(BattleStage);

 private:
  std::optional<vec2> home;
  RoutineHandle fading;
};

}  // namespace client::match
