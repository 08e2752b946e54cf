#pragma once

#include <string>
#include <vector>

#include "client/ui/views/observer.h"

namespace platform {
class CanvasGroup;
class Drawable;
class Label;
}  // namespace platform

// Components for the templates of entity views, in any game. They do something when the view is bound to an entity, or
// when that entity changes.

namespace client::ui {

// Registers its view with the view manager. Needed for views that aren't containers and weren't created by one.
class RegisterEntityView : public ObserveOnce {
 public:
  RECORD(RegisterEntityView);

 protected:
  int viewLayer = 0;

 private:
  void start() override;
  bool initialize() override;

  Subscription clearing;
};

// Like RegisterEntityView, but registers the view on the layer `viewLayer` (see ViewLayers), which the scene file sets.
class SetViewLayer final : public RegisterEntityView {
 public:
  RECORD(SetViewLayer);
};

// Binds the views in `subViews` to their entities. These views are inside the view to which this component belongs.
// Each gets the entity that its own EntityViewDataProvider picks. If it has no such provider, or the provider returns
// nullptr, it gets the entity of the outer view.
class SubViewInitializer final : public ObserveOnce {
 public:
  std::vector<Ref<EntityView>> subViews;
  RECORD(SubViewInitializer);

 private:
  bool initialize() override;
};

// Makes observers draw as soon as their view is bound, instead of in the next UpdateManager::Drain(). Needed if the
// result matters in the same frame.
class ObserverInitStrategy final : public EntityViewInitializationStrategy {
 public:
  std::vector<Ref<Observer>> observersToInit;

  void Init(EntityView& view) override;
  RECORD(ObserverInitStrategy);
};

// Keeps the views of a container in step with its entity's children. Only for containers that the view manager doesn't
// know: in all others, moves do this.
class PileRefresher final : public Observer {
 public:
  void DirtyUpdate() override;
  RECORD(PileRefresher);
};

// Hides the drawables and canvas groups on its object and below it until its view shows an entity, and again when the
// view is despawned.
class HideChildrenUntilDataObserver final : public Observer {
 public:
  std::vector<Ref<Drawable>> excludeRenderers;
  std::vector<Ref<CanvasGroup>> excludeCanvasGroups;

  void DirtyUpdate() override;
  // Also does this with the drawables and canvas groups on `target` and below it, except for those in the two lists.
  void TrackChildrenOfTarget(const SceneObject& target, const std::vector<Ref<Drawable>>& ignoreRenderers = {},
                             const std::vector<Ref<CanvasGroup>>& ignoreCanvasGroups = {});
  RECORD(HideChildrenUntilDataObserver);

 private:
  void onAwake() override;
  void despawned() override { show(false); }
  void show(bool on);

  std::vector<Ref<Drawable>> hiddenRenderers;
  std::vector<Ref<CanvasGroup>> hiddenCanvasGroups;
};

// Shows the value of an attribute, in place of the "{0}" in `format`. Without a value, the label keeps its text.
class AttributeValueRenderer final : public Observer {
 public:
  std::string format = "{0}";
  Ref<Label> label;
  int attributeKey = 0;

  void DirtyUpdate() override;
  RECORD(AttributeValueRenderer);
};

}  // namespace client::ui
