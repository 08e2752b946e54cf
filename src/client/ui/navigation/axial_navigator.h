#pragma once

#include <vector>

#include "client/ui/navigation/input_context.h"

namespace client::ui {

class InputDetector;

// Determines where the selection moves from the control on the same object when the person presses a direction. The
// AxialSelectionNavigator only searches for a control by itself if none of the `TargetSelectables` can be reached.
class AdvancedSelectableNavigation final : public Component {
 public:
  struct DirectionalNavigationData {
    // The first of these that can be reached is selected.
    std::vector<Ref<Selectable>> TargetSelectables;
    bool FallbackToAutomaticSearchBehaviour = true;

    RECORD(DirectionalNavigationData);
  };

  bool AllowSelectionWhenNoninteractable = false;
  // When the person presses a direction, the next control is searched for from the position of this object. If it isn't
  // set, the search begins at the center of the control.
  Ref<SceneObject> SourceSelectionCenter;
  DirectionalNavigationData NavigateLeft, NavigateRight, NavigateUp, NavigateDown;

  // Throws for MoveDirection::None.
  const DirectionalNavigationData& GetNavDataByDirection(MoveDirection direction) const;

  RECORD(AdvancedSelectableNavigation);
};

// Marks an object whose controls lie side by side. When the person presses up or down, the whole row counts as one
// large target. So the selection can move to the row even if none of its controls is directly above or below. The
// children of a VerticalLayout are such rows, too, and don't need this component.
class SelectionRow final : public Component {
 public:
  RECORD(SelectionRow);
};

// Returns whether keys and gamepads can select a control.
bool CanBeNavigatedTo(const Selectable* control);
// Returns whether something in front, such as an open panel, hides all of a control, or whether it is outside of the
// window and selecting it wouldn't bring it back.
bool IsOutOfSight(const Selectable& control);

// Decides where a stick or the arrow keys move the selection. It is on the event system's object.
//
// While a direction is held, the selection moves once, again after `repeatDelay` seconds, and then steadily. The next
// control is found like this:
// - After a move, the opposite direction usually leads back to the control from which the person came.
// - Left and right lead to the nearest control that a ray in this direction hits.
// - Up and down lead to the nearest row that the ray hits, and to the nearest control in this row.
// - If the ray hits nothing, the selection moves to the control that is nearest and most straight ahead.
// - Controls in the world aren't in rows. From one of them, a direction leads to the others in the world first, and to
//   controls on the screen only if there is none in the world on that side.
class AxialSelectionNavigator final : public Component {
 public:
  float repeatDelay = 0.5f;
  float navActionsAllowedPerSecond = 10;
  float navVectorDeadzone = 0.6f;
  // From a control on the screen, one that the ray doesn't hit can only be reached if the cosine of the angle between
  // the direction and the way to it is larger than this.
  float navVectorDotThreshhold = 0.65f;
  bool preferCardinalDirections = false;
  // Finds the next control only by the centers of the controls, without casting rays.
  bool fastAndRectless = false;

  // Returns the control that should be selected now. Call this once a frame. A control that can't be used at the moment
  // keeps the selection. If it has disappeared, this returns the context's initial selection.
  Selectable* GetSelectionNavigation(Selectable* current, const InputContext& context);
  // Makes the direction that is held now wait for `repeatDelay`, as if it had just moved the selection.
  void SkipHeldDirection() { noteDirection(MoveVector(), /*similar=*/false); }

  // When the person last moved the selection, or tried to, and to which control. The time is negative before the first
  // move.
  struct Move {
    double at = -1;
    Ref<const Selectable> to;
  };
  const Move& LastMove() const { return lastMove; }
  // Sets LastMove(). Call this when the selection was moved without a direction, for example with Tab.
  void NoteMove(const Selectable& reached);

  vec2 MoveVector() const;
  MoveDirection DirectionOf(vec2 vector) const;
  // Returns whether a direction was released. A stick that is held halfway wavers, but still counts as held.
  bool IsLetGo(vec2 vector) const;

  RECORD(AxialSelectionNavigator);

 private:
  void onAwake() override;
  bool mayMove(bool similar) const;
  bool leadsBack(vec2 vector) const;
  void noteDirection(vec2 vector, bool similar);
  Selectable* findTarget(const Selectable& source, vec2 vector, const InputContext& context) const;
  Selectable* choose(const Selectable& source, vec2 vector, const std::vector<Selectable*>& candidates,
                     const Camera* camera) const;
  Selectable* search(const Selectable& source, vec2 direction, const std::vector<Selectable*>& candidates,
                     const Camera* camera) const;

  Ref<InputDetector> detector;
  int consecutiveMoveCount = 0;
  vec2 lastMoveVector{0};
  double prevActionTime = -1;
  Move lastMove;  // the last real move, not one that SkipHeldDirection() pretends

  // The moves that have led to the selected control. Going back removes the last one.
  struct Step {
    Ref<Selectable> from;
    Ref<const Selectable> to;
    MoveDirection by;
  };
  std::vector<Step> way;
};

}  // namespace client::ui
