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

// One combatant on a stage. The EntityView on the same object sets its picture.
class BattleFigure final : public Component {
 public:
  Ref<Image> picture;
  Ref<Image> puff;
  // `cross` is active once the combatant has fallen, and `plaster` while it is injured.
  Ref<SceneObject> cross, plaster;

  void Bind(const Combatant& combatant, bool looksLeft);
  EntityID Piece() const { return piece; }
  bool Fallen() const { return fallen; }
  // Makes the figure pale and crosses it out. It stays in its place, so that the losses can be counted.
  void Fall();
  void SetInjured(bool injured) { plaster->SetActive(injured); }

  RECORD(BattleFigure);

 private:
  EntityID piece;
  bool fallen = false;
};

// A row of figures that are as high as its rectangle. The first one stands at the edge that faces the enemy. If there
// are many, they stand closer together.
class BattleRank final : public Component {
 public:
  TemplatePtr figure;
  // If true, the row shows warriors and pawns, else everything that can be lost but doesn't fight.
  bool holdsFighters = true;
  // The distance from one figure to the next where there is room, in heights of a figure.
  float spacing = 0.7f;

  // Adds the missing figures, and shows which combatants have fallen or are injured.
  void Show(const std::vector<Combatant>& combatants, bool looksLeft);
  void Clear();
  // Makes all figures that haven't fallen rush at the enemy and back.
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
