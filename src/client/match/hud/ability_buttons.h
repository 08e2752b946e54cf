#pragma once

#include <vector>

#include "client/match/data/player_data.h"
#include "client/match/hud/responder_view.h"
#include "client/ui/views/observer.h"
#include "platform/scene/template.h"

namespace client::match {

// Beside a button, in a view of an ability. A press chooses the ability; while its further steps are open, another
// press takes the last of them back.
class AbilityButton final : public ResponderView {
 public:
  // Active while it can be chosen, and while it is the one in progress.
  Ref<SceneObject> offeredMark, chosenMark;

  bool CanSubmit() const;
  void Event_Click();

  RECORD(AbilityButton);

 private:
  void dirtyUpdate() override;
  EntityComponent* ability() const;
  bool inProgress() const;
  bool canCancel() const { return inProgress() && Model()->MayLeave(); }
};

// In a view of a player: keeps one button below its object for each ability that the player is ever offered, in that
// order, and after them for any other of the player's own while a question offers it. Undo has a button of its own.
// Without buttons its object is off.
class AbilityButtonsContainer final : public VersionedDataComponentObserver<PossibleAbilitiesData> {
 public:
  // With an EntityView at its top.
  TemplatePtr button;

  RECORD(AbilityButtonsContainer);

 private:
  void start() override;
  void versionChanged() override;
  std::vector<EntityComponent*> abilitiesToShow() const;
  EntityView& buttonFor(EntityComponent& ability);

  std::vector<Ref<EntityView>> views;
  Subscription steps;
};

}  // namespace client::match
