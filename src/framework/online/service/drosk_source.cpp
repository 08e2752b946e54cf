#include "framework/online/service/drosk_source.h"

#include "client/core/scene/or_throw.h"
#include "client/online/session/session_provider.h"
#include "runtime/scene_object.h"

namespace framework::online {

void DroskSource::onAwake() {
  hub = &OrThrow(Object().Find<SessionProvider>());
  listenTo(*hub);
  listening.push_back(hub->AddListener<SessionProvider::Disconnected>([this] {
    loading = false;
    forget();
    // Report a change, because forget() may have deleted some data. setInitialized(false) isn't enough: it only reports
    // a change if the response to the request had arrived. But the server may have sent updates before that.
    markDirty();
    setInitialized(false);
  }));
}

void DroskSource::onUpdate() {
  if (!requested || loading || Initialized() || !hub || !hub->Initialized()) return;
  hub->Write(question());
  loading = true;
}

void DroskSource::arrived() {
  loading = false;
  markDirty();
  setInitialized(true);
}

}  // namespace framework::online
