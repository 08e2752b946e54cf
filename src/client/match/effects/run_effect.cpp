/*
 * Sends units along animated paths and keeps one shared EffectFlight record for each unit.
 * execute() looks up the path, sends off the units one after another, and then waits until each
 * record is over. The path's callbacks, the hide animation and Interrupt() all finish a flight
 * through EffectFlight::End(), so the order in which they arrive doesn't matter. Blocking() reads
 * the same records, which lets a caller go on before the flights are over.
 */
#include "client/match/effects/run_effect.h"

#include <algorithm>
#include <utility>

#include "client/match/moves/effect_units.h"
#include "client/ui/moves/path_animator.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "platform/animation/animator.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/log.h"

namespace client::match {

struct EffectFlight {
  Ref<UnitView> unit;
  // The unit was spawned for this flight, and is despawned when it ends.
  bool borrowed = false;
  Ref<PathAnimator> path;
  // Cleared by the path's unblock callback or by End(), whichever comes first.
  bool blocks = true;
  bool over = false;

  // Several callers can reach this for one flight, for example Interrupt() and later the path's
  // completion. The exchange makes each call after the first do nothing, so the unit is despawned
  // once.
  void End() {
    if (std::exchange(over, true)) return;
    blocks = false;
    if (borrowed && unit) unit->UnparentAndDespawn();
    if (path) path->Object().Destroy();
  }
};

// useFXUnit is fixed here, because spawnUnit() adds views later and the list would no longer be
// empty. It reads the member and not the parameter, which has been moved from by then, so
// moveContext must stay declared first.
RunVFXFendril::RunVFXFendril(std::shared_ptr<KavonMoveContext> context, EntityComponent* data)
    : moveContext(std::move(context)), fxData(data ? Shared(*data) : nullptr), useFXUnit(moveContext->views.empty()) {}

bool RunVFXFendril::Blocking() const {
  return std::ranges::any_of(flights, [](const auto& flight) { return flight->blocks; });
}

Steps<Wait> RunVFXFendril::execute() {
  if (useFXUnit) moveContext->WithFlavor("FXUnit");
  ViewManager::Get().AddPathToContext(*moveContext);
  if (!moveContext->Path) co_return;

  const auto* several = PoolManager::Get().Prototype(moveContext->Path).Find<MultiMoveData>();
  // With three views the count is 3. Without views it is the FXUnitCount of the path's prototype,
  // or 1 if the prototype has no MultiMoveData.
  const int count = !useFXUnit ? static_cast<int>(moveContext->views.size()) : several ? several->FXUnitCount : 1;
  // The anchor is looked up again for each unit, since it may be gone after a stagger.
  for (int slot = 0; slot < count && anchor(); ++slot) {
    if (useFXUnit) spawnUnit(slot);
    if (UnitView* unit = moveContext->views[slot].Get()) sendOff(*unit);
    if (moveContext->HasStagger() && slot + 1 < count) co_yield Seconds{moveContext->GetStagger()};
  }
  while (!std::ranges::all_of(flights, [](const auto& flight) { return flight->over; })) co_yield NextFrame{};
}

void RunVFXFendril::spawnUnit(int slot) {
  UnitView& unit = Finder::FindOrThrow<KavonVFXUnitProvider>().GetVFXUnit(*moveContext);
  unit.Init(fxData.get(), nullptr);
  moveContext->AddView(slot, unit);
}

void RunVFXFendril::sendOff(UnitView& unit) {
  const auto flight = flights.emplace_back(std::make_shared<EffectFlight>(EffectFlight{&unit, useFXUnit}));
  Flight way{.parent = anchor()};
  // Fly to the middle of a panel, since its origin may be a corner.
  if (RectTransform* rectangle = TransformOf(*way.parent).Rectangle()) {
    way.place.position = vec3(rectangle->Area().Center(), 0);
  }
  if (moveContext->FXSource)
    way.from = moveContext->FXSource;
  else if (useFXUnit)
    way.from = moveContext->start ? &moveContext->start->Object() : way.parent;
  // Both callbacks share ownership of the record, so it stays valid for as long as the path can
  // call them.
  way.onUnblock = [flight] { flight->blocks = false; };
  way.onComplete = [flight] { flight->End(); };
  flight->path = Fly(*moveContext, unit, std::move(way));
}

SceneObject* RunVFXFendril::anchor() const {
  if (moveContext->FXAnchorTransform) return moveContext->FXAnchorTransform.Get();
  if (moveContext->FXAnchorView) return &moveContext->FXAnchorView->Object();
  return moveContext->dest ? &moveContext->dest->Object() : nullptr;
}

void RunVFXFendril::TriggerOutro() {
  for (const auto& flight : flights) {
    // The unit is asked first, and the path only if the unit has no animation that could start. If
    // neither has one, the flight ends at once.
    const auto hides = [&](const Component* part) {
      auto* hider = part ? part->Object().FindBelow<HideVFXFendril>() : nullptr;
      return hider && hider->PlayHideAnimation(flight);
    };
    if (!flight->over && !hides(flight->unit.Get()) && !hides(flight->path.Get())) flight->End();
  }
}

void RunVFXFendril::Interrupt() {
  for (const auto& flight : flights) flight->End();
  // Set before the completion is marked, so that Interrupted() is already true for whoever reacts
  // to it.
  interrupted = true;
  MarkCompleted();
}

bool HideVFXFendril::PlayHideAnimation(std::weak_ptr<EffectFlight> toEnd) {
  auto* animator = Object().Find<Animator>();
  if (!animator || !animator->FindParameter(ParameterHash("Hide"))) {
    LogError("Trying to play hide animation on VFX Fendril {}, but that animation doesn't have a trigger named 'Hide'.",
             Name());
    return false;
  }
  flight = std::move(toEnd);
  animator->SetTrigger("Hide");
  EnsureCall(Object(), "Event_HideComplete");
  return true;
}

void HideVFXFendril::Event_HideComplete() {
  if (const auto hidden = flight.lock()) hidden->End();
}

DESCRIBE_RECORD(HideVFXFendril, void, OPERATION(Event_HideComplete, "Event_HideComplete"))

}  // namespace client::match
