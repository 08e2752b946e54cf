/*
 * Shows an enlarged view beside the piece that the mouse or a finger rests on. Each update
 * compares that piece with the current target, and turnTo() handles a change: it removes the old
 * view, then starts showLater(), which waits and builds the new one. Meanwhile the ZarqManager's
 * magnifier is switched off, and `gameMagnifierOff` switches it on again when it is reset. After
 * the view was closed, `closedAt` holds it back until the mouse has moved.
 */
#include "framework/match/input/board_magnifier.h"

#include "client/core/scene/or_throw.h"
#include "client/match/board/board_pointer.h"
#include "client/match/board/board_view.h"
#include "client/match/magnifier/beside.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/views/flavors.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/navigation/composite_input_module.h"
#include "foundation/commands/finder.h"
#include "platform/app.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"
#include "runtime/object_path.h"

namespace framework::match {

// Returns the piece on the board that the mouse or a finger points at, or nullptr. Ignores pieces that are selected
// with keys or a gamepad, because the game's own magnifier shows them.
EntityView* ZarqInstantiator::pointedAt() const {
  const Attention& attention = InputManager::Find().CurrentAttention();
  const bool isOnBoard = attention.By != Attention::Means::Selection && attention.RestsOn<BoardView>();
  return isOnBoard && !HoverBlocked() ? attention.RestsOn<EntityView>() : nullptr;
}

void ZarqInstantiator::onStart() {
  listening.push_back(AddListener<PressEndedEvent>(InputManager::Find(), [this](PressEndedEvent& event) {
    if (event.press->Button) closeUntilMouseMoves();
  }));
  if (auto* const magnifier = Finder::TryFind<ZarqManager>())
    listening.push_back(magnifier->OnPutAway.Listen([this] { closeUntilMouseMoves(); }));
}

// The next update may turn to the same piece again, because the mouse still rests on it. It is
// `closedAt` that then keeps showLater() waiting.
void ZarqInstantiator::closeUntilMouseMoves() {
  closedAt = Platform::Main().Input().mouse;
  turnTo(nullptr);
}

void ZarqInstantiator::onUpdate() {
  // Small movements don't count. With a threshold of 10, a mouse that goes from (100, 100) to
  // (106, 108) has moved exactly 10, and the view stays closed.
  if (closedAt && glm::distance(*closedAt, Platform::Main().Input().mouse) > EventSystem::Current()->dragThreshold)
    closedAt.reset();
  EntityView* const view = pointedAt();
  // Compare the entities, too: if the view was destroyed, `target` is already null, but `targetEntity` is still set.
  if (view != target.Get() || (view ? view->EntityId() : EntityID()) != targetEntity) turnTo(view);
  // Repeated in each update, so that the view stays beside a piece that moves.
  if (shown) PlaceBeside(*shown, target->Object());
}

void ZarqInstantiator::turnTo(EntityView* view) {
  waiting.Stop();
  if (shown) shown->Destroy();
  // Must come before the magnifier is switched off again below, so that each DisableZarq() is
  // paired with one EnableZarq().
  gameMagnifierOff.reset();
  target = view;
  targetEntity = view ? view->EntityId() : EntityID();
  const TemplatePtr looks =
      targetEntity ? ChooseTemplate(*this, "framework/held", WithEntityContext({}, *view->Data())) : nullptr;
  // Without a target or a fitting template, the game's own magnifier stays available.
  if (!looks) return;
  if (auto* const magnifier = Finder::TryFind<ZarqManager>()) {
    magnifier->DisableZarq();
    // Holds a Ref because the manager may be destroyed before this subscription ends.
    gameMagnifierOff = Subscription(this, [own = Ref<ZarqManager>(magnifier)](void*) {
      if (own) own->EnableZarq();
    });
  }
  waiting = Start(showLater(looks));
}

Steps<Wait> ZarqInstantiator::showLater(TemplatePtr looks) {
  // Decided once, before the wait. A finger ignores `closedAt`, which is only about the mouse, and
  // has its own delay.
  const bool isFinger = InputManager::Find().CurrentAttention().By == Attention::Means::Finger;
  while (closedAt && !isFinger) co_yield NextFrame{};
  co_yield RealSeconds{isFinger ? touchDelay : mouseDelay};
  // The piece may have disappeared during the delay.
  EntityComponent* const entity = target ? target->Data() : nullptr;
  if (!entity) co_return;
  SceneObject& overlay = looks->Instantiate(&Object());
  // Stored before the view is filled, so that turnTo() can remove it even if one of the next steps
  // throws.
  shown = &overlay;
  KeepFingersFromClicking();
  OrThrow(overlay.Find<EntityView>()).Init(entity, nullptr);
  ShowFaceOf(*entity, OrThrow(FindChild(overlay, "Place")));
  PlaceBeside(overlay, target->Object());
}

DESCRIBE_RECORD(ZarqInstantiator, void, MEMBER(mouseDelay, "mouseDelay"), MEMBER(touchDelay, "touchDelay"))

}  // namespace framework::match
