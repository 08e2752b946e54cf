#pragma once

#include <vector>

#include "foundation/commands/command.h"
#include "framework/ui/cards/renderer_manager.h"
#include "platform/scene/template.h"

// Effects that move with the cards on the table.

namespace framework::ui {

class RenderRoot;

// Makes an effect follow cards on the table. Belongs on the top object of the effect's template. Each RenderRoot below
// that object follows one card.
class RenderAnimator final : public RenderRequester {
 public:
  int layer = 100;

  int Layer() const override { return layer; }
  // Makes each RenderRoot follow a card of `newCompositions`, beginning at the card's place in `start`. Throws if
  // `start` lacks the card.
  void Initialize(const CardConfigurations& start, std::vector<DataCompositionPtr> newCompositions);
  // For an animation clip to call at its end.
  void SelfDestruct() { Object().Destroy(); }

  RECORD(RenderAnimator);

 private:
  void updateCards(CardConfigurations& cards) override;

  std::vector<DataCompositionPtr> compositions;
  std::vector<Ref<RenderRoot>> roots;
};

// Makes an effect fly from one card to another. Ends when the effect's animation clip sends the signal "Unblock".
class TargetedCardEffect final : public Command {
 public:
  // The effect becomes a child of `parent`.
  TargetedCardEffect(TemplatePtr effect, SceneObject& parent, DataCompositionPtr source, DataCompositionPtr target);

 private:
  Steps<Wait> execute() override;

  const TemplatePtr effect;
  const Ref<SceneObject> parent;
  const DataCompositionPtr source, target;
};

}  // namespace framework::ui
