/*
 * Asks the server only when somebody has called Request(), a session exists, and no answer is
 * pending or present. A disconnect drops the data but not the request, so the next Connected event
 * asks again without another Request().
 */
#include "framework/online/cards/drosk_source.h"

namespace framework::online {

DroskSource::DroskSource(SessionProvider& hub) : hub(hub) {
  listening = {hub.AddListener<SessionProvider::Connected>([this] { load(); }),
               hub.AddListener<SessionProvider::Disconnected>([this] {
                 loading = initialized = false;
                 forget();
                 markDirty();
               })};
}

void DroskSource::Request() {
  requested = true;
  load();
}

void DroskSource::load() {
  if (!requested || loading || initialized || !hub.Initialized()) return;
  // What can't be written is asked for again.
  ask();
  loading = true;
}

void DroskSource::setInitialized() {
  initialized = true;
  loading = false;
  markDirty();
}

}  // namespace framework::online
