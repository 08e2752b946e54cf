#pragma once

#include "client/online/session/session_provider.h"
#include "framework/online/online.h"

namespace framework::online {

// The SessionProvider of a program whose matches need no session. Account() returns the account of the user's token,
// and Write() passes messages on to the registered writer. It must be the first SessionProvider in the scene, so that
// SessionProvider::Find() returns it.
class PlatformSessionProvider final : public SessionProvider {
 public:
  // Whether somebody is signed in.
  bool Initialized() const override;
  SerializableAccount Account() const override;
  // Always throws, because there is no session.
  IAsyncDroskSession& Session() const override;
  void Terminate(DisconnectReasons) override {}

  // Replaces the previous writer.
  void RegisterWriter(SessionProvider& newWriter) { writer = &newWriter; }
  // Throws while there is no writer.
  void Write(ObjectPtr message) override;

  RECORD(PlatformSessionProvider);

 private:
  Ref<SessionProvider> writer;
};

}  // namespace framework::online
