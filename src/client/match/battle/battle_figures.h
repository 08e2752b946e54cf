#pragma once

#include <vector>

#include "client/match/battle/battle_report.h"
#include "foundation/json/class_info.h"
#include "platform/scene/template.h"
#include "runtime/component.h"

namespace platform {
class Image;
}

namespace client::match {

// One combatant on a stage. An EntityView beside it gives it its picture.
class BattleFigure final : public Component {
 public:
  Ref<Image> picture;
  Ref<Image> puff;
  // Active once it has fallen, and while it stands injured.
  Ref<SceneObject> cross, plaster;

  void Bind(const Combatant& combatant, bool looksLeft);
  EntityID Piece() const { return piece; }
  bool Fallen() const { return fallen; }
  // It stays in its place, pale and crossed out, so that the losses can be counted.
  void Fall();
  void SetInjured(bool injured) { plaster->SetActive(injured); }

  RECORD(BattleFigure);

 private:
  EntityID piece;
  bool fallen = false;
};

// Figures that are as high as its rectangle, from the edge that faces the enemy outwards. Many move closer together.
class BattleRank final : public Component {
 public:
  TemplatePtr figure;
  // Warriors and pawns; or else all that can only be lost.
  bool holdsFighters = true;
  // From one figure to the next where there is room, in heights.
  float spacing = 0.7f;

  // Adds the figures that it lacks, and lets those fall that have fallen.
  void Show(const std::vector<Combatant>& combatants, bool looksLeft);
  void Clear();
  // All that stand rush at the enemy, and back.
  void Charge(double seconds);

  RECORD(BattleRank);

 private:
  BattleFigure& figureFor(const Combatant& combatant);
  void arrange(float advance);

  std::vector<Ref<BattleFigure>> figures;
  bool facesLeft = false;
  RoutineHandle charging;
};

}  // namespace client::match
