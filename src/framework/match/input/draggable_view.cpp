#include "framework/match/input/draggable_view.h"

#include <algorithm>
#include <string>

#include "client/core/scene/scene_objects.h"
#include "client/core/screen/resolution.h"
#include "client/match/board/board_pointer.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/kavon_move_context.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection.h"
#include "client/match/selection/responder.h"
#include "client/ui/audio/sounds.h"
#include "client/ui/moves/move_commands.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "framework/match/input/piece_monitor.h"
#include "game/entities/entity_names.h"
#include "game/match/prompts.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"
#include "platform/window/window.h"
#include "runtime/clock.h"

namespace framework::match {
namespace {

// Returns the id of the open question's prompt, or "?" if it has none. Empty without a question.
std::string asked() {
  const SelectionNode* step = Selection::Get().CurrentChoice();
  if (!step) return {};
  const auto prompt = step->Prompt();
  return prompt ? prompt->id : "?";
}

// Returns the point where the dragged piece is shown and dropped. For a finger, this point is a bit higher than the
// touch, because the finger would cover the piece.
vec2 placeFor(const PointerData& pointer) {
  constexpr float inchesAhead = 0.4f;
  return pointer.position + vec2(0, pointer.pointerID >= 0 ? inchesAhead * ScreenResolution::DPI() : 0);
}

QuibClickAndDrag& board() { return Finder::FindOrThrow<QuibClickAndDrag>(); }

// Makes a unit fly from where it was dropped back to its place.
void sendBack(UnitView& unit) {
  ContainerView* home = unit.Holder();
  const UnitPosition* place = home ? home->GetUnitPositionFor(unit) : nullptr;
  const auto* pieces = Finder::TryFind<DraggablePieces>();
  if (!place || !pieces) return;
  const auto context = std::make_shared<KavonMoveContext>("Back", home, home);
  context->AddView(static_cast<int>(std::ranges::find(home->Views(), &unit) - home->Views().begin()), unit);
  pieces->waysBack->AddPathToContext(*context);
  Execute(std::make_shared<EntityExplicitMovedCommand>(context, *place));
}

bool isMoved(const UnitView& unit) {
  return std::ranges::count(unit.Positions(), MoveLayers::Moving, &UnitPosition::MoveLayer) > 0;
}

}  // namespace

EntityID GetDroppedOver(const std::vector<EntityID>& entities, vec2 screenPoint) {
  std::vector<PointerHit> hits;
  if (const EventSystem* events = EventSystem::Current()) events->RaycastAll(screenPoint, hits);
  for (const PointerHit& hit : hits)
    for (const SceneObject* object = hit.object.Get(); object; object = object->Parent())
      if (const auto* view = object->Find<EntityView>(); view && std::ranges::count(entities, view->EntityId()))
        return view->EntityId();
  return {};
}

bool DraggableView::StartDrag(const PointerData& pointer) {
  auto* const unit = Object().Find<UnitView>();
  auto& monitor = BoardgamePieceMonitor::Get();
  const bool isChosen = chosenFor && chosenFor == Selection::Get().CurrentOffer() && asked() == Prompts::Destination;
  if (held || !Enabled() || !unit || !(isChosen || board().CanDrag(unit->EntityId()))) return false;
  if (unit->CurrentPosition()->MoveLayer >= MoveLayers::Moving || !monitor.Lock(LockId)) return false;
  if (!isChosen && !TapViewsAbove(&Object())) {
    monitor.Clear();
    return false;
  }
  monitor.PickUpPiece(*unit, LockId);
  held.emplace(*unit, *this, pointer.pressPosition);
  home = unit->Holder();
  if (home) home->LayoutViews();
  droppedAt = placeFor(pointer);
  dropped = answered = false;
  following = Start(followToItsPlace());
  return true;
}

void DraggableView::UpdateDrag(const PointerData& pointer) {
  if (!held) return;
  droppedAt = placeFor(pointer);
  held->Follow(droppedAt);
}

void DraggableView::StopDrag(const PointerData& pointer) {
  dropped = true;
  // The pointer may have moved since the last frame. After an interrupted drag, a point outside of the window makes the
  // piece go back.
  droppedAt = pointer.takenAway ? vec2(-1) : placeFor(pointer);
}

// Waits until the piece was dropped and the rules ask for its destination, then answers the question. The rules may ask
// later than the drop, because they must first know where the move begins. If they ask for something else instead, such
// as an ally to take along, the player answers that without dragging.
Steps<Wait> DraggableView::followToItsPlace() {
  const double patience = Clock::Main().UnscaledTime() + 5;
  const auto mayChoose = [] { return asked() == Prompts::Destination && KavonSelectionResponder::Get().TakesInput(); };
  const auto willBeAsked = [&] {
    const std::string now = asked();
    return !mayChoose() && (now.empty() || now == Prompts::Origin || now == Prompts::Destination) &&
           Clock::Main().UnscaledTime() < patience;
  };
  while (!dropped || willBeAsked()) {
    if (asked() == Prompts::Destination) {
      auto& monitor = BoardgamePieceMonitor::Get();
      monitor.SetValidTargets(Selection::Get().CurrentChoice()->As<IEntityListSelection>()->AvailableSelections());
      monitor.SetDropTarget(GetDroppedOver(monitor.ValidTargets(), droppedAt), LockId);
    }
    co_yield NextFrame{};
  }
  answered = true;
  auto& responder = KavonSelectionResponder::Get();
  const EntityID target = GetDroppedOver(BoardgamePieceMonitor::Get().ValidTargets(), droppedAt);
  const std::shared_ptr<RootSelection> question = Selection::Get().CurrentOffer();
  if (target && responder.AttemptSubmitSelection(target)) {
    BoardgamePieceMonitor::Get().DropPiece(LockId);
    // Keep the piece where it was dropped until the game moves it or asks the next question. The question how many
    // pieces go along doesn't count, because it belongs to this move.
    const auto isAnswered = [question] {
      return Selection::Get().CurrentOffer() == question || asked().empty() || asked() == Prompts::NumberToMove;
    };
    while (!isMoved(*Object().Find<UnitView>()) && isAnswered()) co_yield NextFrame{};
    while (isMoved(*Object().Find<UnitView>())) co_yield NextFrame{};
  } else {
    chosenFor = mayChoose() && !responder.AttemptCancel() ? question : nullptr;
    if (held && held->IsHeld()) sendBack(*Object().Find<UnitView>());
  }
  end();
}

void DraggableView::onDisable() {
  following.Stop();
  end();
}

void DraggableView::end() {
  if (!held) return;
  answered = true;
  held.reset();
  const auto* unit = Object().Find<UnitView>();
  for (ContainerView* pile : {home.Get(), unit ? unit->Holder() : nullptr})
    if (pile) pile->LayoutViews();
  if (auto* monitor = Finder::TryFind<BoardgamePieceMonitor>()) monitor->Clear();
}

void DraggablePieces::onUpdate() {
  const auto* responder = Finder::TryFind<KavonSelectionResponder>();
  if (!responder || responder->Version() == seenVersion) return;
  seenVersion = responder->Version();
  board().DisableClickAndDrag();
  if (asked() != Prompts::Origin) return;
  std::vector<EntityID> pieces;
  const KavonEntities& entities = MatchEntities();
  for (const EntityComponent* clearing : entities.Clearings())
    for (const EntityComponent* piece : clearing->Children())
      if (piece->OwningPlayerID() == entities.GetActiveLocalPlayerID() &&
          Is(*piece, KavonEntityFlags::Warrior | KavonEntityFlags::Pawn))
        if (EntityView* view = ViewManager::Get().Find(piece->ID())) {
          pieces.push_back(piece->ID());
          GetComponentForced<DraggableView>(view->Object());
          auto& sounds = GetComponentForced<QuibClickEventPlaySound>(view->Object());
          sounds.StartDrag = "Select";
          sounds.StopDrag = "Piece";
        }
  board().EnableClickAndDrag(pieces);
}

DESCRIBE_RECORD(DraggablePieces, void, MEMBER(waysBack, "waysBack"))

}  // namespace framework::match
