#pragma once

#include <string>

#include "client/match/hud/responder_view.h"
#include "client/match/tooltips/tooltip_source.h"

namespace client::match {

// Controls the button that undoes the last step. If the player has switched undo off, the button stays disabled, and
// questions that offer nothing but undo are skipped.
class UndoButton final : public ResponderView, public IKavonTooltipSource {
 public:
  void Event_Click();
  // Returns why the player can't undo anything now, or how to do it instead. Empty while undo is offered and allowed.
  std::string GetLocalizedTooltip() override;

  RECORD(UndoButton);

 private:
  std::uint64_t currentModelVersion() const override;
  void dirtyUpdate() override;
  void update() override;

  bool declines = false;
};

}  // namespace client::match
