#pragma once

#include <memory>
#include <vector>

#include "client/match/data/presentation_data.h"
#include "client/match/selection/selection_command.h"

namespace client::match {

// A choice among entities that are on the screen anyway. They glow. A tap chooses one, or undoes that choice. The step
// is answered when no more can be chosen; before that, the phase button answers it.
//
// The player doesn't always have to tap the entity itself. A tap on a card chooses the card's ability. Pieces of the
// same kind in one place are shown as a stack, and a tap on any of them chooses the offered piece. If the question is
// only which rival is meant, a tap on any piece of that rival in the same place is enough. A tap on a clearing chooses
// the player's warriors there if nothing else in the clearing is offered, unless the warrior would be removed for good.
class BasicEntityListSelectionCommand : public KavonSelectionCommand {
 public:
  using KavonSelectionCommand::KavonSelectionCommand;

 protected:
  bool autoAdvance() override { return takeOnlyChoice(); }
  CommandPtr moveCamera() override;
  void enterNode() override;
  Steps<Wait> idle() override;
  bool submitSelection(EntityID entity) override;
  bool isAllowed(EntityID entity) const override;

  // Points at the choice that a lesson wants, and dims the rest.
  virtual void showFilterHints();

  // Returns the entity that is tapped to choose `offered`, such as the card of an ability.
  EntityComponent& shownFor(EntityID offered) const;

 private:
  std::vector<EntityID> tappedFor(EntityID offered) const;
  EntityID meantBy(EntityID tapped, const std::vector<EntityID>& candidates) const;
  // Returns the candidate that a tap on the clearing beside its pieces means: one of the player's warriors there.
  // Returns an empty ID if there is none, if other pieces there are candidates, too, if the warrior itself must be
  // tapped, or if the tap is the second of a double click that has already chosen the clearing.
  EntityID ownWarriorIn(EntityID clearing, const std::vector<EntityID>& candidates) const;
  bool isComplete() const;
  void markChoices();
  void showCosts();
  // Returns a hint for each clearing in which the attack that the player chooses may remove sympathy, because that
  // costs a card. The rules send such hints only for moves.
  std::shared_ptr<HintIconData::NewStyleHints> risksOfAttacks() const;

  std::vector<Subscription>* marks = nullptr;
};

}  // namespace client::match
