#pragma once

#include <string>
#include <vector>

#include "client/ui/views/observer.h"

namespace platform {
class CanvasGroup;
class Drawable;
class Label;
}  // namespace platform

// The observers that templates of any game are made of.

namespace client::ui {

// Lets the view manager find its view, for a view that no container has made.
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

// The same on another one of ViewLayers.
class SetViewLayer final : public RegisterEntityView {
 public:
  RECORD(SetViewLayer);
};

// Binds views within its own: each to the same entity, or to the one that its data provider picks from there.
class SubViewInitializer final : public ObserveOnce {
 public:
  std::vector<Ref<EntityView>> subViews;
  RECORD(SubViewInitializer);

 private:
  bool initialize() override;
};

// Lets observers draw at once when their view is bound, not with the next drain: for what is looked at in that frame.
class ObserverInitStrategy final : public EntityViewInitializationStrategy {
 public:
  std::vector<Ref<Observer>> observersToInit;

  void Init(EntityView& view) override;
  RECORD(ObserverInitStrategy);
};

// Keeps the views of an unregistered container in step with its entity's children. Moves don't reach such a one.
class PileRefresher final : public Observer {
 public:
  void DirtyUpdate() override;
  RECORD(PileRefresher);
};

// Hides what can be seen on its object and below it while its view shows no entity.
class HideChildrenUntilDataObserver final : public Observer {
 public:
  std::vector<Ref<Drawable>> excludeRenderers;
  std::vector<Ref<CanvasGroup>> excludeCanvasGroups;

  void DirtyUpdate() override;
  // Also what can be seen on another object and below it, but for these.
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

// Shows the value of an attribute, in place of the format's "{0}". Without a value the label keeps its text.
class AttributeValueRenderer final : public Observer {
 public:
  std::string format = "{0}";
  Ref<Label> label;
  int attributeKey = 0;

  void DirtyUpdate() override;
  RECORD(AttributeValueRenderer);
};

}  // namespace client::ui
