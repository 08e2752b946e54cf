#pragma once

#include <vector>

#include "client/ui/navigation/input_context.h"

namespace client::ui {

class InputDetector;

// Beside a control: where directions lead from it, before any search.
class AdvancedSelectableNavigation final : public Component {
 public:
  struct DirectionalNavigationData {
    // The first that can be reached counts.
    std::vector<Ref<Selectable>> TargetSelectables;
    bool FallbackToAutomaticSearchBehaviour = true;

    RECORD(DirectionalNavigationData);
  };

  bool AllowSelectionWhenNoninteractable = false;
  // Searches begin here, in place of the control's centre.
  Ref<SceneObject> SourceSelectionCenter;
  DirectionalNavigationData NavigateLeft, NavigateRight, NavigateUp, NavigateDown;

  // Throws for no direction.
  const DirectionalNavigationData& GetNavDataByDirection(MoveDirection direction) const;

  RECORD(AdvancedSelectableNavigation);
};

// On an object whose controls lie side by side: from above and below, they are one row as in a VerticalLayout, also
// where only the room between them lies straight ahead.
class SelectionRow final : public Component {
 public:
  RECORD(SelectionRow);
};

// Whether keys and gamepads may rest on a control.
bool CanBeNavigatedTo(const Selectable* control);
// Whether something in front, such as a panel that was opened, hides all of it; or it has left the window, and nothing
// brings it back when it is selected.
bool IsOutOfSight(const Selectable& control);

// Decides where a stick or the arrow keys move the selection. It stands beside the event system.
//
// A direction that is held moves once, again after `repeatDelay` seconds, then steadily. The way leads to the nearest
// control that a ray in that direction hits, up and down row by row, else to the one that is nearest and most straight
// ahead. Things in the world lie in no rows: a direction reaches all that are on its side before it leads on to the
// controls over the screen. The opposite direction leads back to where the person came from.
class AxialSelectionNavigator final : public Component {
 public:
  float repeatDelay = 0.5f;
  float navActionsAllowedPerSecond = 10;
  float navVectorDeadzone = 0.6f;
  // The cosine of the widest angle at which a control still lies in a direction.
  float navVectorDotThreshhold = 0.65f;
  bool preferCardinalDirections = false;
  // No rays: only the centres count.
  bool fastAndRectless = false;

  // Asked once a frame: what is to be selected now. A control that is switched off keeps the selection; where it has
  // gone, that begins anew.
  Selectable* GetSelectionNavigation(Selectable* current, const InputContext& context);
  // The direction that is held in this frame counts as having moved already.
  void SkipHeldDirection() { noteDirection(MoveVector(), /*similar=*/false); }

  // When the person last moved the selection, or tried to, and to what; negative before that.
  struct Move {
    double at = -1;
    Ref<const Selectable> to;
  };
  const Move& LastMove() const { return lastMove; }
  // By another way than a direction.
  void NoteMove(const Selectable& reached);

  vec2 MoveVector() const;
  MoveDirection DirectionOf(vec2 vector) const;
  // A stick that is held half-way wavers, and is still held.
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
  Move lastMove;  // other than that, without those that were skipped

  // How directions have led to the selected control, but for what was taken back.
  struct Step {
    Ref<Selectable> from;
    Ref<const Selectable> to;
    MoveDirection by;
  };
  std::vector<Step> way;
};

}  // namespace client::ui
