/*
 * Registers the components through which players click, drag and select during a match, first
 * those that handle input or react to it, then the priorities from which the selected control is
 * worked out.
 */
#include "client/match/input/draggable_card.h"
#include "client/match/input/initial_selection.h"
#include "client/match/input/pointer_effects.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterMatchInput() {
  components::Register<PlaymatPhysicsInput, ClickAndDragInputHandler, DraggableCard, InputContextAutoSelection,
                       ClickFXAnimator, HoverableSelectionItem, HinterZarq, InstantiateTemplateOnClick,
                       AbleImageRaycastDuringCardDrag>();
  components::Register<InitialSelectionFilteredPriority, InitialSelectionHighlightedPriority,
                       InitialSelectionLastSelectedPriority, InitialSelectionChildIndexPriority,
                       InitialSelectionForcePriority>();
}

}  // namespace client::match
