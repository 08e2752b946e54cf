#pragma once

#include <vector>

#include "client/match/selection/selection_command.h"

namespace client::match {

// A choice among things that are on the screen anyway. They glow; a tap chooses one, or takes a choice back; the step
// is answered when no more can be chosen. With fewer, the phase button answers it.
//
// A card stands for its ability. Pieces of one kind in one place stand for each other, because they show as one stack.
// Where it only matters whose a piece is, any other piece of that rival there will do.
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

  // Points at what a lesson wants, and dims the rest.
  virtual void showFilterHints();

  // What is tapped to choose an entity that is offered.
  EntityComponent& shownFor(EntityID offered) const;

 private:
  std::vector<EntityID> tappedFor(EntityID offered) const;
  EntityID meantBy(EntityID tapped, const std::vector<EntityID>& candidates) const;
  bool isComplete() const;
  void markChoices();
  void showCosts();

  std::vector<Subscription>* marks = nullptr;
};

}  // namespace client::match
