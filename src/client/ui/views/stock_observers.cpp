/*
 * Gives the stock components their behaviour when a view gains an entity, when that entity changes
 * and when the view is despawned. Some act once, in initialize() or Init(): they register the
 * view, bind the views inside it or draw chosen observers at once. The others redo their work in
 * each DirtyUpdate(), which compares the current entity with what is on screen and corrects the
 * difference.
 */
#include "client/ui/views/stock_observers.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/ui/entities/entities.h"
#include "client/ui/views/container_view.h"
#include "client/ui/views/view_manager.h"
#include "foundation/localization/localizable_text.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace client::ui {

void RegisterEntityView::start() {
  // The view manager raises this at the end of Clear(), when its layers are already empty.
  clearing = ViewManager::Get().OnStateUninitialize.Listen([this] { despawned(); });
}

bool RegisterEntityView::initialize() {
  // The layer is 0, ViewLayers::Default, unless a SetViewLayer has loaded another one. If another
  // view of the entity is already on that layer, AddView() throws and nothing is returned.
  if (Data()) ViewManager::Get().AddView(*Parent(), viewLayer);
  return Data();
}

bool SubViewInitializer::initialize() {
  if (!Data()) return false;
  const EntityInitializationContext context{EntitiesProvider::Find().Entities(), Data(), Parent()};
  for (const Ref<EntityView>& view : subViews)
    if (view) view->InitFromContext(context);
  return true;
}

void ObserverInitStrategy::Init(EntityView&) {
  for (const Ref<Observer>& observer : observersToInit)
    if (observer) observer->Init();
}

void PileRefresher::DirtyUpdate() {
  auto* container = Object().FindAbove<ContainerView>();
  if (!Data() || !container || container->registers) return;
  // Loops over a copy, because UnparentAndDespawn() takes the view out of the container's own
  // list.
  for (UnitView* view : std::vector(container->Views()))
    if (!view->Data() || view->Data()->Parent() != Data()) view->UnparentAndDespawn();
  // Counts the children that already have a view too, so that a new view gets the index of its
  // entity. If the children are A, B and C and only B has no view, B's view goes to slot 1.
  for (int slot = 0; EntityComponent * child : Data()->Children()) {
    if (!container->ViewForComponent(child)) container->AddView(container->CreateView(*child), slot);
    ++slot;
  }
  container->LayoutViews();
}

void HideChildrenUntilDataObserver::onAwake() { TrackChildrenOfTarget(Object()); }

void HideChildrenUntilDataObserver::TrackChildrenOfTarget(const SceneObject& target,
                                                          const std::vector<Ref<Drawable>>& ignoreRenderers,
                                                          const std::vector<Ref<CanvasGroup>>& ignoreCanvasGroups) {
  // The lists grow with each call, so what is ignored once is also skipped by later calls.
  // Drawables and groups that are already tracked stay tracked.
  excludeRenderers.insert(excludeRenderers.end(), ignoreRenderers.begin(), ignoreRenderers.end());
  excludeCanvasGroups.insert(excludeCanvasGroups.end(), ignoreCanvasGroups.begin(), ignoreCanvasGroups.end());
  for (Drawable* drawable : target.FindAllBelow<Drawable>())
    if (!std::ranges::count(excludeRenderers, Ref<Drawable>(drawable))) hiddenRenderers.emplace_back(drawable);
  for (CanvasGroup* group : target.FindAllBelow<CanvasGroup>())
    if (!std::ranges::count(excludeCanvasGroups, Ref<CanvasGroup>(group))) hiddenCanvasGroups.emplace_back(group);
  // Applies the current state at once, so that newly tracked objects don't stay visible until the
  // next change.
  DirtyUpdate();
}

void HideChildrenUntilDataObserver::DirtyUpdate() { show(Enabled() && Data()); }

void HideChildrenUntilDataObserver::show(bool on) {
  for (const Ref<Drawable>& drawable : hiddenRenderers)
    if (drawable) drawable->SetEnabled(on);
  // The bool becomes an alpha of 1 or 0, so a group is shown fully or not at all.
  for (const Ref<CanvasGroup>& group : hiddenCanvasGroups)
    if (group) group->alpha = on;
}

void AttributeValueRenderer::DirtyUpdate() {
  const IAttribute* attribute = Data() ? Data()->FindAttribute(attributeKey) : nullptr;
  if (!label || !attribute || !attribute->HasValue()) return;
  const auto* text = dynamic_cast<const Attribute<std::shared_ptr<LocalizableText>>*>(attribute);
  // The format is only known at run time, hence fmt::runtime(). With "Cost: {0}" and a value that
  // reads 3, the label shows "Cost: 3".
  label->SetText(fmt::format(fmt::runtime(format), text ? text->Value()->ToString() : attribute->ValueAsString()));
}

DESCRIBE_RECORD(RegisterEntityView, void)
DESCRIBE_RECORD(SetViewLayer, void, MEMBER(viewLayer, "viewLayer"))
DESCRIBE_RECORD(SubViewInitializer, void, MEMBER(subViews, "subViews"))
DESCRIBE_RECORD(ObserverInitStrategy, void, MEMBER(observersToInit, "observersToInit"))
DESCRIBE_RECORD(PileRefresher, void)
DESCRIBE_RECORD(HideChildrenUntilDataObserver, void, MEMBER(excludeRenderers, "excludeRenderers"),
                MEMBER(excludeCanvasGroups, "excludeCanvasGroups"))
DESCRIBE_RECORD(AttributeValueRenderer, void, MEMBER(format, "format"), MEMBER(label, "label"),
                MEMBER(attributeKey, "attributeKey"))

}  // namespace client::ui
