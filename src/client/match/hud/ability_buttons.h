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

// Tells an animator whether any ability button below it can be used, each time the number of usable ones has changed.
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

// Belongs in a view of an ability, usually on a button. A press chooses the ability. While the ability's further steps
// are open, another press undoes the last of them, unless that would cost the player something.
class AbilityButton final : public ResponderView, public IKavonTooltipSource {
 public:
  // `offeredMark` is active while the ability can be chosen, `chosenMark` while its further steps are open.
  Ref<SceneObject> offeredMark, chosenMark;

  bool CanSubmit() const;
  void Event_Click();
  // Returns the usual tooltip and the reason why the ability can't be chosen now, such as what it requires. If there is
  // no reason to show, returns an empty text.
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

// Keeps two rows of buttons for the player's abilities:
//
// - The first row consists of the children of this object. It has a button for each ability in the
//   PossibleAbilitiesData, in that order, whether or not the ability can be used now. So these buttons never move.
// - The second row consists of the children of `passing`. It has buttons for other abilities, but only while a question
//   offers them or their further steps are open. The ability to claim a dominance card is always one of these.
//
// Undo has a button elsewhere. An empty row is inactive.
class AbilityButtonsContainer final : public VersionedDataComponentObserver<PossibleAbilitiesData> {
 public:
  // Its top object must have an EntityView.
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
