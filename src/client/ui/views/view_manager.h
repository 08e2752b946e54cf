#pragma once

#include <map>
#include <unordered_map>

#include "client/ui/ui.h"
#include "foundation/ids/typed_id.h"
#include "platform/scene/scene_event.h"
#include "platform/scene/template.h"

namespace client::ui {

class ContainerView;
class EntityView;
class MoveContext;
class PathProvider;
class UnitView;

// An entity can have one view on each of these layers.
struct ViewLayers {
  static constexpr int Default = 0, Container = 1, Playmat = 2, UI = 3, Zarq = 4;
};

// The service that knows which view shows which entity. A view that is despawned or destroyed is not found any more.
class ViewManager : public Component {
 public:
  // The template for unit views whose container doesn't choose another one.
  TemplatePtr defaultUnit;
  // The default PathProvider. It chooses the path of a move if the PathProviders of the containers don't.
  Ref<PathProvider> pathGroup;
  // A canvas over the screen, on which units fly: see PathAnimator::overScreen.
  Ref<SceneObject> flightLayer;

  // Raised when OnDeserialize() or DeserializeOverTime() is done.
  SceneEvent<> OnStateInitialize;
  // Raised at the end of Clear().
  SceneEvent<> OnStateUninitialize;

  // Throws if the loaded scenes have no ViewManager.
  static ViewManager& Get();

  // Registers the view for its entity. Throws if the entity has another view on this layer. A ContainerView on
  // ViewLayers::Default is also registered on ViewLayers::Container.
  void AddView(EntityView& view, int layer = ViewLayers::Default);
  // Removes the entity's view from this layer only.
  void RemoveView(EntityID id, int layer = ViewLayers::Default);

  // Find() and FindContainer() return nullptr if there is no such view.
  EntityView* Find(EntityID id, int layer = ViewLayers::Default) const;
  ContainerView* FindContainer(EntityID id) const;
  bool HasViewFor(EntityID id, int layer = ViewLayers::Default) const { return Find(id, layer); }
  // Like Find(), but throws if there is no such view.
  EntityView& ViewFor(EntityID id, int layer = ViewLayers::Default) const;
  // Binds the entity's unit view again, so that it is redrawn. Returns nullptr if there is none.
  UnitView* RegenerateViewFor(EntityID id);

  void AddPathToContext(MoveContext& context) const;

  // Binds every active view of the scenes to its entity. Call this when the match's entities are loaded.
  void OnDeserialize();
  // Like OnDeserialize(), but binds only five views per frame, so that what is visible meanwhile keeps moving.
  Steps<Wait> DeserializeOverTime();
  // Empties all registered containers and forgets all views.
  void Clear();

  RECORD(ViewManager);

 private:
  std::map<int, std::unordered_map<EntityID, Ref<EntityView>>> layers;
};

}  // namespace client::ui
