#pragma once

#include "client/match/match.h"
#include "client/ui/views/observer.h"
#include "foundation/commands/command.h"

namespace client::match {

// Writes the label on its object: how the cult of this match comes by its acolytes, by revenge or by conquest.
class AcolyteRuleRenderer final : public Component {
 public:
  RECORD(AcolyteRuleRenderer);

 private:
  void onStart() override;
};

// In a view of the cult: offers the cards that it has revealed since its last birdsong.
class RevealedHandButton final : public Observer {
 public:
  // Active while there are any.
  Ref<SceneObject> button;
  // While they are shown, and afterwards.
  CommandPtr ShowPrompt;

  // Does nothing while they are shown.
  void Event_OnReveal();
  void DirtyUpdate() override;

  RECORD(RevealedHandButton);
};

// Also the command for the first outcast.
void RegisterVessaViews();

}  // namespace client::match
