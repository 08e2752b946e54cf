#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/match/board/board_pointer.h"
#include "client/ui/pools/effects.h"

namespace client::match {

// The service by which lessons and game services switch highlights on and off. Each highlight has a key, and may be
// anywhere on the screen. Unknown keys and destroyed objects are ignored.
class HighlightRenderer final : public Component, public IQuibInputHandler {
 public:
  void RegisterHelper(FXHelper& helper);
  // Returns the first registered helper that knows the key, or nullptr.
  FXHelper* HelperForKey(const std::string& key) const;
  void SetVisible(const std::string& key, bool isVisible);

  // Replaces an earlier view with the same key.
  void RegisterView(const std::string& key, MirrelView& view) { views[key] = &view; }
  MirrelView* GetView(const std::string& key) const;

  // If `responds` is true, the highlight that is currently shown for `key` reacts when the player presses the board:
  // the bool "Interactive" of its animator is true during the press. If `responds` is false, the highlight no longer
  // reacts.
  void AddInteractionResponder(const std::string& key, bool responds);
  void RespondToInteraction(bool isInteracting);
  bool HandlePress(UnitView*) override;
  void HandleUp() override { RespondToInteraction(false); }

  RECORD(HighlightRenderer);

 private:
  std::vector<Ref<FXHelper>> fxHelpers;
  std::map<std::string, Ref<MirrelView>> views;
  std::map<std::string, Ref<FXUnit>> interactionResponders;
};

}  // namespace client::match
