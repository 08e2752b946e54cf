#pragma once

#include <string>

#include "client/match/hud/responder_view.h"
#include "client/match/tooltips/tooltip_source.h"

namespace client::match {

// Beside the button that takes the last step back. For a player who has switched undo off it stays dark, and declines
// each question that offers nothing else.
class UndoButton final : public ResponderView, public IKavonTooltipSource {
 public:
  void Event_Click();
  // Why there is nothing to take back, or what takes it back instead. Empty while there is.
  std::string GetLocalizedTooltip() override;

  RECORD(UndoButton);

 private:
  std::uint64_t currentModelVersion() const override;
  void dirtyUpdate() override;
  void update() override;

  bool declines = false;
};

}  // namespace client::match
