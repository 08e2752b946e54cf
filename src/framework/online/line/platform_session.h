#pragma once

#include "client/online/session/session_provider.h"
#include "framework/online/online.h"

namespace framework::online {

// The hub of the matches, for a program whose matches need no session: it knows the user by the token, and hands on
// what is written to whoever has registered for that. It stands before every other hub, so that all find this one.
class PlatformSessionProvider final : public SessionProvider {
 public:
  // Whether somebody is signed in.
  bool Initialized() const override;
  SerializableAccount Account() const override;
  // Throws: there is none.
  IAsyncDroskSession& Session() const override;
  void Terminate(DisconnectReasons) override {}

  // One that is there already makes room.
  void RegisterWriter(SessionProvider& newWriter) { writer = &newWriter; }
  // Throws while there is no writer.
  void Write(ObjectPtr message) override;

  RECORD(PlatformSessionProvider);

 private:
  Ref<SessionProvider> writer;
};

}  // namespace framework::online
