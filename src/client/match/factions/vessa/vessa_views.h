#pragma once

#include <memory>

#include "client/match/sequences/reveals.h"
#include "client/ui/views/observer.h"

namespace client::match {

// Sets the label on its object to the rule by which the cult gets its acolytes in this match: revenge or conquest.
class AcolyteRuleRenderer final : public Component {
 public:
  RECORD(AcolyteRuleRenderer);

 private:
  void onStart() override;
};

// In a view of the cult: a button that shows the cards which the cult has revealed since its last birdsong.
class RevealedHandButton final : public Observer {
 public:
  // Active while there are revealed cards to show.
  Ref<SceneObject> button;
  // The command that shows the cards. It stays here after it has ended.
  std::shared_ptr<RevealCommand> ShowPrompt;

  // Shows the revealed cards. If they are still open or put aside, closes them first, because they may have changed.
  void Event_OnReveal();
  void DirtyUpdate() override;

  RECORD(RevealedHandButton);
};

// Registers the components of this file, and the command that asks for the first outcast.
void RegisterVessaViews();

}  // namespace client::match
