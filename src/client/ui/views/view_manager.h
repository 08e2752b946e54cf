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

// An entity can have one view on each of these.
struct ViewLayers {
  static constexpr int Default = 0, Container = 1, Playmat = 2, UI = 3, Zarq = 4;
};

// The service that knows which view shows which entity. A view that is despawned or destroyed is not found any more.
class ViewManager : public Component {
 public:
  // Shows an entity for which nobody has a better template.
  TemplatePtr defaultUnit;
  // Chooses the paths of moves whose containers have no choice of their own.
  Ref<PathProvider> pathGroup;
  // A canvas over the screen, on which units fly: see PathAnimator::overScreen.
  Ref<SceneObject> flightLayer;

  // After OnDeserialize() and after Clear().
  SceneEvent<> OnStateInitialize;
  SceneEvent<> OnStateUninitialize;

  // Throws where the scenes have none.
  static ViewManager& Get();

  // Under the id of its entity; throws when another view is there. A container on the default layer also takes the
  // entity's place on the container layer.
  void AddView(EntityView& view, int layer = ViewLayers::Default);
  // From that layer only.
  void RemoveView(EntityID id, int layer = ViewLayers::Default);

  // None where there is none.
  EntityView* Find(EntityID id, int layer = ViewLayers::Default) const;
  ContainerView* FindContainer(EntityID id) const;
  bool HasViewFor(EntityID id, int layer = ViewLayers::Default) const { return Find(id, layer); }
  // Throws where there is none.
  EntityView& ViewFor(EntityID id, int layer = ViewLayers::Default) const;
  // Binds the entity's unit view anew, so that it is drawn again. None where it has no unit view.
  UnitView* RegenerateViewFor(EntityID id);

  void AddPathToContext(MoveContext& context) const;

  // Once the match has its tree: lets every active view of the scenes find its entity.
  void OnDeserialize();
  // The same with five views a frame, for when something is seen meanwhile.
  Steps<Wait> DeserializeOverTime();
  // Empties all registered containers, and forgets all views.
  void Clear();

  RECORD(ViewManager);

 private:
  std::map<int, std::unordered_map<EntityID, Ref<EntityView>>> layers;
};

}  // namespace client::ui
