#pragma once

#include "client/core/data/versioned_view.h"
#include "client/match/selection/responder.h"
#include "client/ui/navigation/input_context.h"

// For players who use keys or a gamepad: decides which control is selected when a step of a question opens. Components
// on the same object as a control give it priorities. These are added up, and the control with the highest sum is
// selected.

namespace client::match {

// For players who use keys or a gamepad: selects the best control of the table at each new step of a question, as soon
// as the player can answer the step. Belongs on the same object as the table's input context.
//
// The selection doesn't change while a prompt or a page covers the table. It also stays if the player has just moved it
// between two questions, or has just used Undo and can undo more.
//
// A question that opens while others play may surprise the player. So a press of Return at that moment is ignored.
class InputContextAutoSelection final : public VersionedView<KavonSelectionResponder> {
 public:
  RECORD(InputContextAutoSelection);

 private:
  void start() override;
  void dirtyUpdate() override;
  Steps<Wait> selectAnew();

  bool personHasJustMoved() const;
  bool keepsUndo();

  RoutineHandle selecting;
  Subscription taps;
  Ref<Selectable> undo;  // what was selected when Undo was last used
  bool waits = false;
  double leftAt = 0;  // when the last step was answered
  double pause = 0;   // seconds between the last answer and the next question
};

// Gives a control priority if a lesson only allows certain choices, and the control makes one of them.
class InitialSelectionFilteredPriority final : public InitialSelectionPriority {
 public:
  int inFilterPriority = 15;

  RECORD(InitialSelectionFilteredPriority);

 private:
  int getPriority() const override;
};

// Gives a control priority if it shows an entity that the player can choose in the current step. It is enough if the
// player can choose one of the entity's abilities. If the control shows a copy of an entity, the original must be on
// offer.
class InitialSelectionHighlightedPriority final : public InitialSelectionPriority {
 public:
  int inAvailableSelectionPriority = 10;

  RECORD(InitialSelectionHighlightedPriority);

 private:
  int getPriority() const override;
};

// Gives a control priority if it shows the entity that the player tapped last.
class InitialSelectionLastSelectedPriority final : public InitialSelectionPriority {
 public:
  int lastSelectedPriority = 5;

  RECORD(InitialSelectionLastSelectedPriority);

 private:
  void onStart() override;
  int getPriority() const override;

  EntityID lastTapped;
  Subscription listening;
};

// The later a control comes among its siblings, the higher its priority. In a long list, this outweighs the other
// priorities.
class InitialSelectionChildIndexPriority final : public InitialSelectionPriority {
 public:
  RECORD(InitialSelectionChildIndexPriority);

 private:
  int getPriority() const override { return static_cast<int>(Object().SiblingIndex()) + 1; }
};

// Gives a control a priority above all others, from Force() until the control has been selected.
class InitialSelectionForcePriority final : public InitialSelectionPriority, public SelectHandler {
 public:
  void Force() { forced = true; }
  void Selected(EventData&) override { forced = false; }

  RECORD(InitialSelectionForcePriority);

 private:
  int getPriority() const override { return forced ? 100 : 0; }

  bool forced = false;
};

}  // namespace client::match
