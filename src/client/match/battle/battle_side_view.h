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

// Shows one side of a battle, the attacker's or the defender's: who fights with what, the die, the hits, and the
// reasons why there are more or fewer hits than the die shows.
class BattleSideView final : public Component, public IKavonTooltipSource {
 public:
  // The children are laid out for the attacker, on the left. For the defender, their positions are mirrored.
  bool isDefender = false;
  Ref<Image> plate, badge, die;
  Ref<Label> title, role, hits;
  // Lists the reasons why there are more or fewer hits than the die shows. If there are none, the parent of this label
  // is inactive.
  Ref<Label> reasons;
  Ref<BattleRank> fighters, holdings;
  Ref<EntityView> ambushCard;
  // A view of the player who leads the side, with an Image. It is pale if the side has neither warriors nor a pawn.
  Ref<EntityView> avatar;
  // Flashes up when the side is hit.
  Ref<CanvasGroup> blow;
  Ref<Label> blowText;
  // The text between two entries in the label `reasons`.
  std::string separator = "\n";

  void Show(const BattleSide& side);
  void Clear();

  // These start an animation and return at once.
  void TumbleDie(double seconds);
  void StressHits(double seconds);
  void Charge(double seconds) { fighters->Charge(seconds); }
  void TakeBlow(const std::string& text, double seconds);

  // Returns a text that explains the number of hits. The tooltip needs no other texts, because only that number reacts
  // to the pointer.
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
