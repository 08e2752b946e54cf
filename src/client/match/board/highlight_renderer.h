#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/match/board/board_pointer.h"
#include "client/ui/pools/effects.h"

namespace client::match {

// The service through which the rules and the lessons switch highlights by their keys, wherever on the screen these
// are. An unknown key changes nothing, and what is destroyed is forgotten.
class HighlightRenderer final : public Component, public IQuibInputHandler {
 public:
  void RegisterHelper(FXHelper& helper);
  // The first that was registered and knows the key, or none.
  FXHelper* HelperForKey(const std::string& key) const;
  void SetVisible(const std::string& key, bool isVisible);

  // In place of an earlier one.
  void RegisterView(const std::string& key, MirrelView& view) { views[key] = &view; }
  MirrelView* GetView(const std::string& key) const;

  // Whether the effect that the key has now is told of the player's touch, by its bool "Interactive".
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
