/*
 * Passes the component classes of the client's user interface to the platform's registration, in
 * groups that belong together. It holds no state and creates no components itself.
 */
#include "client/ui/views/views.h"

#include "client/ui/entities/entities.h"
#include "client/ui/moves/path_provider.h"
#include "client/ui/paths/path_mirrel.h"
#include "client/ui/paths/root_modules.h"
#include "client/ui/pools/effects.h"
#include "client/ui/views/managed_data.h"
#include "client/ui/views/named_groups.h"
#include "client/ui/views/pile_views.h"
#include "client/ui/views/stock_observers.h"
#include "client/ui/views/view_manager.h"
#include "platform/scene/components.h"

namespace client::ui {

void RegisterViews() {
  // UpdateManager and ViewManager are services, but also components: their Get() looks for them in
  // the loaded scenes and throws if there are none.
  components::Register<EntitiesProvider, UpdateManager, ViewManager, PoolManager>();
  components::Register<PoolableItem, FXUnit, FXHelper>();
  components::Register<MirrelView, EntityView, UnitView, ContainerView, PileView, SlottedPileView,
                       CountDependentSlottedPileView>();
  components::Register<UnitViewProvider, PlaymatViewDataProvider, EntityViewInitializer, ManagedDataProvider>();
  // SetViewLayer is listed beside its base class RegisterEntityView because their records differ:
  // only the record of SetViewLayer describes `viewLayer`, so only there can scene data choose the
  // layer.
  components::Register<RegisterEntityView, SetViewLayer, SubViewInitializer, ObserverInitStrategy, PileRefresher,
                       HideChildrenUntilDataObserver, AttributeValueRenderer, RendererHelper>();
  components::Register<UnitPathGroup, ContextualUnitPathGroup, UnitPathGroupOverride>();
  components::Register<PathMirrel, RelativePathMirrel, SetTriggerMirrel, SpawnEffectMirrel>();
  components::Register<MirrelRenderAnimator, MirrelRenderRoot, MirrelStaticPath, CameraRelativePositionRootModule,
                       StretchCurveRootModule, OffsetWithPathRootModule, TransformBlendRootModule, AttachUnitRootModule,
                       ShowUnitRootModule>();
}

}  // namespace client::ui
