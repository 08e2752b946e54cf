#include "client/match/layouts/stacked_layout.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <utility>

#include "client/match/model/kavon_entities.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "platform/ui/label.h"

namespace client::match {
namespace {

// Returns whether the view is being dragged. A view that is destroyed with its match has no position any more.
bool isHeld(const UnitView* view) {
  return !view->Destroyed() && view->CurrentPosition()->MoveLayer == MoveLayers::ClickAndDrag;
}

}  // namespace

void StackedViewsLayout::Layout(const UnitViews& views) {
  const auto lying = std::ranges::find_if_not(views, isHeld);
  first = lying == views.end() ? nullptr : *lying;
  count = static_cast<int>(std::ranges::count_if(views, std::not_fn(isHeld)));
  DirtyUpdate();
}

void StackedViewsLayout::UpdatePosition(UnitView& view, UnitPosition& position) {
  IKavonViewLayout::UpdatePosition(view, position);
  // Views that come to an empty stack are visible as soon as they land.
  position.Show = !first || first.Get() == &view;
  if (position.Show) position.Position.scale = vec3(visibleUnitScale);
}

void StackedViewsLayout::DirtyUpdate() {
  if (count == 0) return dropCount();
  // Do nothing while the match is being left. Views that are still flying land at that moment, which leads to this
  // call, but the match's services are already destroyed.
  if (!Finder::TryFind<PoolManager>() || !TryMatchEntities()) return;
  if (!countView()) spawnCount();
  EntityView* view = countView();
  if (!view) return;
  if (!view->Data()) {
    EntityComponent& entity = MatchEntities().CreateTemporaryEntity("StackedViewsLayout");
    entity.Composition()->Add<StackCountData>(count);
    countEntity = entity.ID();
    view->Init(&entity, nullptr);
  }
  view->Object().SetActive(true);
  if (auto& shown = view->Data()->GetOne<StackCountData>(); shown.Count() != count) {
    shown.SetCount(count);
    UpdateManager::Get().Add(view->Data());
  }
}

void StackedViewsLayout::spawnCount() {
  const auto* flavors = Object().Find<PileFlavors>();
  if (!flavors) return;
  if (flavors->Metadata().Flavors().empty()) return UpdateManager::Get().UpdateMeWhenThisIsDirty(*this, flavors);
  const TemplatePtr chosen = ChooseTemplate(*this, "match/units", WithPileContext({"StackedView"}, *this));
  spawnedCount =
      &PoolManager::Get().Spawn<UnitView>(chosen ? chosen : ViewManager::Get().defaultUnit, nullptr, &Object());
}

void StackedViewsLayout::dropCount() {
  if (stackCountInstance) return stackCountInstance->Object().SetActive(false);
  onDestroy();
  if (spawnedCount) std::exchange(spawnedCount, nullptr)->DestroyNow();
}

void StackedViewsLayout::onDestroy() {
  if (!countEntity) return;
  if (KavonEntities* entities = TryMatchEntities()) entities->Remove(countEntity);
  countEntity = {};
}

// Moves the view with the count to the end of the children, so that it is drawn on top of pieces that have just
// arrived.
void StackedViewsLayout::onChildrenChanged() {
  const EntityView* view = countView();
  const auto& children = Object().Children();
  if (view && view->Object().Parent() == &Object() && children.back().get() != &view->Object())
    view->Object().SetSiblingIndex(children.size());
}

void StackCountRenderer::versionChanged() {
  if (text) text->SetText(fmt::format(fmt::runtime(format), Model()->Count()));
  if (onlyForSeveral) onlyForSeveral->SetActive(Model()->Count() != 1);
}

DESCRIBE_RECORD(StackedViewsLayout, void, MEMBER(visibleUnitScale, "visibleUnitScale"),
                MEMBER(stackCountInstance, "stackCountInstance"))
DESCRIBE_RECORD(StackCountRenderer, void, MEMBER(text, "text"), MEMBER(format, "format"),
                MEMBER(onlyForSeveral, "onlyForSeveral"))

}  // namespace client::match
