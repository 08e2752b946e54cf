#pragma once

#include <string>

#include "client/match/hud/responder_view.h"
#include "client/match/tooltips/tooltip_source.h"
#include "client/ui/navigation/input_context.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

namespace client::match {

// Beside the button in the corner, which moves the question on or takes its last step back. Its label says which.
class PhaseButton final : public ResponderView, public IKavonTooltipSource, public IHarmlessPress {
 public:
  Ref<Label> label;
  // Active while a lesson allows nothing else.
  Ref<SceneObject> filteredHint;
  // Whose turn is next, while a press ends this one. Its object is active only then.
  Ref<Image> nextPlayer;

  // Asks first where that would leave actions unused, cards that the insurgents may have forgotten, or all of a
  // wanderer's daylight.
  void Event_NextPhase();
  bool LosesNothing() const override;
  std::string GetLocalizedTooltip() override;

  RECORD(PhaseButton);

 private:
  std::uint64_t currentModelVersion() const override;
  void dirtyUpdate() override;
  PhaseButtonTypes offer() const;
  void showNextPlayer(bool endsTurn);
  bool goesBack() const;
  // The key of a question, or nothing to ask.
  std::string doubt() const;
  Steps<Wait> advanceIfConfirmed(std::string question);

  RoutineHandle confirming;
  PhaseButtonTypes shown = PhaseButtonTypes::Disabled;
  bool warned = false;
  double pressedAt = -1;
};

}  // namespace client::match
