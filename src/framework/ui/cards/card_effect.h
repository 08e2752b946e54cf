#pragma once

#include <vector>

#include "foundation/commands/command.h"
#include "framework/ui/cards/renderer_manager.h"
#include "platform/scene/template.h"

// Effects that go with the cards on the table.

namespace framework::ui {

class RenderRoot;

// At the top of an effect's template: each RenderRoot below it goes with one card, as the view of that card does.
class RenderAnimator final : public RenderRequester {
 public:
  int layer = 100;

  int Layer() const override { return layer; }
  // The roots begin where `start` says. Throws when it lacks one of the cards.
  void Initialize(const CardConfigurations& start, std::vector<DataCompositionPtr> newCompositions);
  // For a clip's end.
  void SelfDestruct() { Object().Destroy(); }

  RECORD(RenderAnimator);

 private:
  void updateCards(CardConfigurations& cards) override;

  std::vector<DataCompositionPtr> compositions;
  std::vector<Ref<RenderRoot>> roots;
};

// Something flies from one card to another. It ends when the effect's clip gives "Unblock".
class TargetedCardEffect final : public Command {
 public:
  // The effect lies below `parent`.
  TargetedCardEffect(TemplatePtr effect, SceneObject& parent, DataCompositionPtr source, DataCompositionPtr target);

 private:
  Steps<Wait> execute() override;

  const TemplatePtr effect;
  const Ref<SceneObject> parent;
  const DataCompositionPtr source, target;
};

}  // namespace framework::ui
