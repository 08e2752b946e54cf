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

// Controls the button in the corner, which continues to the next step or goes back. The label says what a press does.
class PhaseButton final : public ResponderView, public IKavonTooltipSource, public IHarmlessPress {
 public:
  Ref<Label> label;
  // Active while a lesson allows only this button.
  Ref<SceneObject> filteredHint;
  // The portrait of the next player. Its object is active only while a press would end the current turn.
  Ref<Image> nextPlayer;

  // Does what the label says. Asks for confirmation first if the player would waste actions, if a wanderer has done
  // nothing in the daylight, or if the insurgents may have forgotten to use cards.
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
  // Returns the text key of the question to ask before going on, or an empty string.
  std::string doubt() const;
  Steps<Wait> advanceIfConfirmed(std::string question);

  RoutineHandle confirming;
  PhaseButtonTypes shown = PhaseButtonTypes::Disabled;
  bool warned = false;
  double pressedAt = -1;
};

}  // namespace client::match
