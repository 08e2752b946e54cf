#include "client/match/host/varne_match.h"

#include "client/online/session/session_provider.h"

namespace client::match {

EventHandlers& VarneMatch::Listeners() { return SessionProvider::Find().Listeners(); }

}  // namespace client::match
