#include "framework/menus/cards/card_handle.h"

#include <algorithm>
#include <limits>

#include "client/core/scene/or_throw.h"
#include "client/ui/navigation/input_context.h"
#include "foundation/commands/finder.h"
#include "framework/menus/cards/cards_dialog.h"
#include "framework/ui/pointing/drag_dispatcher.h"
#include "framework/ui/pointing/mouse_manager.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/ui/button.h"

namespace framework::menus {
namespace {

constexpr int all = std::numeric_limits<int>::max();

}  // namespace

void CardHandle::start() {
  dialog = &OrThrow(Object().FindAbove<CardsDialog>());
  listening = {OrThrow(Object().Find<Button>()).OnClick.Listen([this] { move(1); }),
               AddListener<DoubleClickEvent>(Object(), [this] { move(all); }),
               AddListener<DragStartedEvent>(Object(),
                                             [this](const DragStartedEvent& event) {
                                               if (!isDraggedBy(*event.press)) return;
                                               // A card from the collection may also be in the deck. Drag a clone of
                                               // it, so that the card in the deck stays where it is.
                                               const DataCompositionPtr card = Model()->Composition();
                                               dialog->Drag(inDeck ? card : card->ShallowClone(), event.press,
                                                            Object());
                                             }),
               AddListener<DragEndedEvent>(Object(), [this](const DragEndedEvent& event) {
                 const vec2 place = event.press->Current.Position;
                 if (place == vec2(-1)) return;  // the press was interrupted
                 if (isDraggedBy(*event.press) && dialog->IsOverTable(place) != inDeck) move(inDeck ? all : 1);
               })};
}

void CardHandle::DragBegan(PointerData& pointer) {
  const bool isFinger = pointer.pointerID >= 0;
  if (isFinger && !inDeck) pointer.dragObject = SendUpward(Object().Parent(), &DragBeginHandler::DragBegan, pointer);
}

// A card that is dragged away and back isn't clicked.
void CardHandle::Dragged(PointerData& pointer) {
  if (glm::distance(pointer.pressPosition, pointer.position) > Finder::FindOrThrow<DragDispatcher>().DragSlop())
    pointer.eligibleForClick = false;
}

// Selects the nearest other card, because this one disappears. If nothing were selected, the next press of a key or a
// gamepad's button might hit "Save".
void CardHandle::selectNearest() const {
  std::vector<CardHandle*> others = OrThrow(Object().Parent()).FindAllBelow<CardHandle>();
  std::erase(others, this);
  const auto nearest = std::ranges::min_element(others, {}, [this](const CardHandle* other) {
    return glm::distance(TransformOf(*this).Position(), TransformOf(*other).Position());
  });
  if (nearest != others.end()) SelectIfAllowed((*nearest)->Object().Find<Button>());
}

void CardHandle::move(int copies) {
  if (!Model()) return;
  const bool isLast = inDeck && Model()->Composition()->GetOne<CardCopies>().Chosen() <= copies;
  if (isLast && SelectedControl() == Object().Find<Button>()) selectNearest();
  inDeck ? dialog->TakeOut(*Model(), copies) : dialog->Add(*Model(), copies, Object());
}

DESCRIBE_RECORD(CardHandle, void, MEMBER(inDeck, "inDeck"))

}  // namespace framework::menus
