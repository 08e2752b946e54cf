/*
 * Connects objects of a scene file with the HighlightRenderer. Two of the components register an
 * effect list or a view each time their pooled object is spawned. The other two look up such a
 * view by its key, either to set a parameter of its animator or to fly towards it. A lookup only
 * succeeds after the registration, and does nothing if it finds no view.
 */
#include "framework/match/hints/highlights.h"

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "client/match/board/highlight_renderer.h"
#include "client/ui/moves/spaces.h"
#include "foundation/commands/finder.h"
#include "platform/animation/animator.h"
#include "platform/animation/tween.h"
#include "platform/scene/scene_json.h"

namespace framework::match {
namespace {

HighlightRenderer& renderer() { return Finder::FindOrThrow<HighlightRenderer>(); }

// Both ends of the flight are worked out once, relative to the effect's parent. A destination that
// moves during the flight isn't followed.
Steps<Wait> fly(Ref<FXFollow> effect, Ref<SceneObject> destination) {
  const LocalTransform start = LocalTransform::Of(effect->Object());
  const LocalTransform end = PlaceUnder(*destination, OrThrow(effect->Object().Parent()));
  co_yield effect->Start(Tween(
      effect->duration, [=](float way) { LocalTransform::Lerp(start, end, way).ApplyToTransform(effect->Object()); },
      effect->easing));
  // The effect may have been destroyed during the flight, so the reference is tested again.
  auto* unit = effect ? effect->Object().Find<FXUnit>() : nullptr;
  if (unit && effect->transitionOutOnArrival) unit->TransitionOut();
}

}  // namespace

void RegisterFxAsHighlights::onAwake() {
  // Registers at each spawn and not directly in onAwake(), because a pooled object is used again
  // without being created anew.
  spawning = PoolableItem::Of(Object()).OnSpawn.Listen([this] {
    if (highlights) renderer().RegisterHelper(*highlights);
  });
}

void RegisterViewAsHighlight::onAwake() {
  spawning = PoolableItem::Of(Object()).OnSpawn.Listen([this] {
    if (auto* view = Object().Find<MirrelView>()) renderer().RegisterView(viewKey, *view);
  });
}

void FXPlayHighlight::PlayHighlightFX(std::string key) const {
  // The first entry with this key counts. An unknown key, a missing view and a view without an
  // Animator are all ignored.
  const auto found = std::ranges::find(highlights, key, &Highlight::key);
  const MirrelView* view = found == highlights.end() ? nullptr : renderer().GetView(found->highlightID);
  if (auto* animator = view ? view->Object().Find<Animator>() : nullptr) found->param.Set(*animator);
}

void FXFollow::onEnable() {
  // Without a registered view the effect stays where it is, until Init() is called with a
  // destination.
  if (MirrelView* view = renderer().GetView(viewKey)) Init(view->Object());
}

void FXFollow::Init(SceneObject& destination) { Start(fly(this, &destination)); }

DESCRIBE_RECORD(RegisterFxAsHighlights, void, MEMBER(highlights, "highlights"))
DESCRIBE_RECORD(RegisterViewAsHighlight, void, MEMBER(viewKey, "viewKey"))
DESCRIBE_RECORD(FXPlayHighlight::Highlight, void, MEMBER(key, "key"), MEMBER(highlightID, "highlightID"),
                MEMBER(param, "param"))
DESCRIBE_RECORD(FXPlayHighlight, void, MEMBER(highlights, "highlights"), OPERATION(PlayHighlightFX, "PlayHighlightFX"))
DESCRIBE_RECORD(FXFollow, void, MEMBER(viewKey, "viewKey"), MEMBER(easing, "easing"), MEMBER(duration, "duration"),
                MEMBER(transitionOutOnArrival, "transitionOutOnArrival"))

}  // namespace framework::match
