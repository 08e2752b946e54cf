#pragma once

#include <set>
#include <string>
#include <vector>

#include "client/match/data/player_data.h"
#include "client/match/hud/responder_view.h"
#include "client/match/tooltips/tooltip_source.h"
#include "client/ui/views/observer.h"
#include "platform/animation/animator.h"
#include "platform/scene/template.h"

namespace client::match {

// Above the buttons: tells an animator whether any ability can be chosen, whenever that is another number than before.
class AbilityButtonsHinter final : public Component {
 public:
  Ref<Animator> animator;
  std::string param;

  void UpdateSelectableState(EntityID ability, bool selectable);

  RECORD(AbilityButtonsHinter);

 private:
  void onUpdate() override;

  std::set<EntityID> currentlySelectable;
  std::size_t oldSelectableCount = 0;
};

// In a view of an ability, as a rule beside a button. A press chooses the ability; while its further steps are open,
// another press takes the last of them back.
class AbilityButton final : public ResponderView, public IKavonTooltipSource {
 public:
  // Active while it can be chosen, and while it is the one in progress.
  Ref<SceneObject> offeredMark, chosenMark;

  bool CanSubmit() const;
  void Event_Click();
  // While a question leaves it out, its usual tooltip and what it takes.
  std::string GetLocalizedTooltip() override;

  RECORD(AbilityButton);

 private:
  void dirtyUpdate() override;
  void onDisable() override;
  void tellHinter(bool selectable) const;
  EntityComponent* ability() const;
  bool inProgress() const;
  bool canCancel() const;
};

// In a view of a player: keeps one button below its object for each ability that the player is ever offered, in that
// order. Any other of the player's own has one below `passing` while a question offers it, so that no button moves when
// it comes and goes. Undo has a button of its own. An object without buttons is off.
class AbilityButtonsContainer final : public VersionedDataComponentObserver<PossibleAbilitiesData> {
 public:
  // With an EntityView at its top.
  TemplatePtr button;
  Ref<SceneObject> passing;

  RECORD(AbilityButtonsContainer);

 private:
  void start() override;
  void versionChanged() override;
  std::vector<EntityComponent*> lastingAbilities() const;
  std::vector<EntityComponent*> passingAbilities() const;
  EntityView& buttonFor(EntityComponent& ability, SceneObject& row);

  std::vector<Ref<EntityView>> views;
  Subscription steps;
};

}  // namespace client::match
