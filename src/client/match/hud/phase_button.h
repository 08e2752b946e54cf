#pragma once

#include <string>

#include "client/match/hud/responder_view.h"
#include "client/match/tooltips/tooltip_source.h"
#include "platform/geometry.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

namespace client::match {

// Beside the button in the corner, which moves the question on or takes its last step back. Its label says which.
class PhaseButton final : public ResponderView, public IKavonTooltipSource {
 public:
  Ref<Label> label;
  // Active while a lesson allows nothing else.
  Ref<SceneObject> filteredHint;
  // Whose turn is next, while a press ends this one. Its object is active only then.
  Ref<Image> nextPlayer;

  // Asks first where that would leave actions unused.
  void Event_NextPhase();
  std::string GetLocalizedTooltip() override;

  RECORD(PhaseButton);

 private:
  std::uint64_t currentModelVersion() const override;
  void dirtyUpdate() override;
  PhaseButtonTypes offer() const;
  void showNextPlayer(bool endsTurn);
  void note(PhaseButtonTypes type);
  bool hasJustChanged() const;
  bool hasBegunUnseen() const;
  // The key of a question, or nothing to ask.
  std::string doubt(const EntityComponent& player) const;
  Steps<Wait> advanceIfConfirmed(std::string question);

  RoutineHandle confirming;
  PhaseButtonTypes shown = PhaseButtonTypes::Disabled;
  double shownSince = 0;
  // The last phase that it led to, and since when that is another one without a press of this button; negative with
  // one.
  PhaseButtonTypes nextPhase = PhaseButtonTypes::Disabled;
  double beganAt = -1;
  bool wasPressed = false;
  vec2 mouse{0};
};

}  // namespace client::match
