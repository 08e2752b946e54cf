#pragma once

#include "client/match/data/presentation_data.h"
#include "client/ui/views/observer.h"
#include "foundation/commands/command.h"

// Whoever disturbs the insurgents' sympathy gives them a card, or else shows them the hand.

namespace client::match {

// In a player's view. Offers the insurgents the hand that this player had to show them, until they have looked at it.
class OutrageCauseRenderer final : public Observer {
 public:
  Ref<SceneObject> icon;
  // While the hand is shown, and afterwards.
  CommandPtr ShowPrompt;

  // Does nothing while the hand is shown.
  void ShowOutragePrompt();
  void DirtyUpdate() override;

  RECORD(OutrageCauseRenderer);

 private:
  Steps<Wait> showHand();
};

// With the command that asks for the card.
void RegisterOutrage();

}  // namespace client::match
