#pragma once

#include <string>

#include "client/match/battle/battle_figures.h"
#include "client/match/tooltips/tooltip_source.h"

namespace platform {
class CanvasGroup;
class Label;
}  // namespace platform

namespace client::ui {
class EntityView;
}

namespace client::match {

// One half of a stage: who fights with what, the die, the hits and their reasons.
class BattleSideView final : public Component, public IKavonTooltipSource {
 public:
  // Its children are laid out for the attacker, on the left. The defender's change sides.
  bool isDefender = false;
  Ref<Image> plate, badge, die;
  Ref<Label> title, role, hits;
  // Its parent is active while there are any.
  Ref<Label> reasons;
  Ref<BattleRank> fighters, holdings;
  Ref<EntityView> ambushCard;
  // Who leads the side: a view of the player, with an image. Pale while nobody fights for it.
  Ref<EntityView> avatar;
  // Flashes up where the side is hit.
  Ref<CanvasGroup> blow;
  Ref<Label> blowText;
  // Between two reasons.
  std::string separator = "\n";

  void Show(const BattleSide& side);
  void Clear();

  // These play by themselves.
  void TumbleDie(double seconds);
  void StressHits(double seconds);
  void Charge(double seconds) { fighters->Charge(seconds); }
  void TakeBlow(const std::string& text, double seconds);

  // About the hits, which alone can be pointed at.
  std::string GetLocalizedTooltip() override;

  RECORD(BattleSideView);

 private:
  void onAwake() override;
  void showDie(int face);
  std::string reasonsText(const BattleSide& side) const;

  bool isWanderer = false;
  RoutineHandle flashing;
};

}  // namespace client::match
