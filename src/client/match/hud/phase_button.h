#pragma once

#include <string>

#include "client/match/hud/responder_view.h"
#include "client/match/tooltips/tooltip_source.h"

namespace platform {
class Label;
}

namespace client::match {

// Beside the button in the corner, which moves the question on or takes its last step back. Its label says which.
class PhaseButton final : public ResponderView, public IKavonTooltipSource {
 public:
  Ref<Label> label;
  // Active while a lesson allows nothing else.
  Ref<SceneObject> filteredHint;

  // Asks first where that would end a turn with actions left.
  void Event_NextPhase();
  std::string GetLocalizedTooltip() override;

  RECORD(PhaseButton);

 private:
  void dirtyUpdate() override;
  PhaseButtonTypes offer() const;
  bool shouldConfirmAdvance(const EntityComponent& player) const;
  Steps<Wait> advanceIfConfirmed(Factions faction);

  RoutineHandle confirming;
};

}  // namespace client::match
