#pragma once

#include "client/core/data/versioned_view.h"
#include "client/match/selection/responder.h"
#include "client/ui/navigation/input_context.h"

// Where keys and gamepads start when a step of a question opens. The priorities stand beside a control and add up.

namespace client::match {

// Beside the table's input context: with each new step its best control is selected again, once the choices glow. A
// prompt or a page that is open over the table keeps the selection until it closes, and what the person has just
// selected between two questions stays. Who taps Return while others play doesn't mean what a question then begins
// with, on the table or in a prompt. Undo stays selected while there is more to take back.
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
  Ref<Selectable> undo;  // while keys have pressed it last
  bool waits = false;
  double leftAt = 0;  // the last step that was answered
  double pause = 0;   // how long nothing was asked before the question that has just opened
};

// While a lesson wants the entity of its view.
class InitialSelectionFilteredPriority final : public InitialSelectionPriority {
 public:
  int inFilterPriority = 15;

  RECORD(InitialSelectionFilteredPriority);

 private:
  int getPriority() const override;
};

// While the step offers the entity of its view, one of its abilities, or what it is a copy of.
class InitialSelectionHighlightedPriority final : public InitialSelectionPriority {
 public:
  int inAvailableSelectionPriority = 10;

  RECORD(InitialSelectionHighlightedPriority);

 private:
  int getPriority() const override;
};

// While the last tap was on the entity of its view.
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

// Its place among its siblings, from 1 up. In a long list that outweighs the others.
class InitialSelectionChildIndexPriority final : public InitialSelectionPriority {
 public:
  RECORD(InitialSelectionChildIndexPriority);

 private:
  int getPriority() const override { return static_cast<int>(Object().SiblingIndex()) + 1; }
};

// Above all others, from Force() until it has been selected.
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
