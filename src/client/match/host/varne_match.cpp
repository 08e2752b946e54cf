#include "client/match/host/varne_match.h"

#include "client/online/session/session_provider.h"
#include "foundation/commands/finder.h"

namespace client::match {

EventHandlers& VarneMatch::Listeners() { return SessionProvider::Find().Listeners(); }

void ReportLostTrack() {
  if (auto* host = Finder::TryFind<VarneMatch>()) host->LostTrack();
}

}  // namespace client::match
