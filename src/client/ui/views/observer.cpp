#include "client/ui/views/observer.h"

#include <utility>

#include "runtime/log.h"
#include "runtime/scene_object.h"

namespace client::ui {

void Observer::Init() {
  attach();
  DirtyUpdate();
}

// Does nothing if the view has already attached this observer, because the view then updates it, too.
void Observer::onStart() {
  if (!attached) Init();
}

void Observer::attach() {
  if (EntityView* view = Object().FindAbove<EntityView>(); view != parent.Get()) {
    if (parent) parent->RemoveDataObserver(*this);
    parent = view;
    despawning = view ? view->Poolable().OnDespawn.Listen([this] { despawned(); }) : nullptr;
    if (view) view->AddDataObserver(*this);
  }
  if (!std::exchange(attached, true)) start();
}

void Observer::logMissingView() const {
  LogError("Error in VersionedDataComponentObserver.DirtyUpdate, EntityView parent of {} is null.", Name());
}

void ObserveOnce::DirtyUpdate() {
  if (std::exchange(seen, Data()) != Data() || !initialized) initialized = initialize();
}

}  // namespace client::ui
