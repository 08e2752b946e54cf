#pragma once

#include <memory>

#include "client/match/data/presentation_data.h"
#include "client/match/sequences/reveals.h"
#include "client/ui/views/observer.h"

// A player who disturbs the insurgents' sympathy gives them a card, or if that is impossible, shows them the hand.

namespace client::match {

// In a view of a player: shows an icon while the insurgents may look at the hand that this player had to show them. It
// disappears once they have looked.
class OutrageCauseRenderer final : public Observer {
 public:
  Ref<SceneObject> icon;
  // The command that shows the hand. It stays here after it has ended.
  std::shared_ptr<RevealCommand> ShowPrompt;

  // Shows the player's hand to the insurgents. If it is still open or put aside, closes it first.
  void ShowOutragePrompt();
  void DirtyUpdate() override;

  RECORD(OutrageCauseRenderer);

 private:
  Steps<Wait> showHand();
};

// Registers OutrageCauseRenderer, the command that asks a player which card to give to the insurgents, and the sequence
// in which the card is given.
void RegisterOutrage();

}  // namespace client::match
