#pragma once

#include <memory>
#include <utility>

#include "client/online/session/session_provider.h"

namespace client::online {

// The hub of a scene that has no session with a game server: the token tells who is there, and what is written goes to
// whoever has registered for it.
class PlatformSessionProvider final : public SessionProvider {
 public:
  // In the place of an earlier one.
  void RegisterWriter(std::shared_ptr<ISessionWriter> newWriter) { writer = std::move(newWriter); }

  // While a token is held.
  bool Initialized() const override;
  // These throw: without a writer, without a token, and always.
  void Write(ObjectPtr message) override;
  SerializableAccount Account() const override;
  IAsyncDroskSession& Session() const override;

  RECORD(PlatformSessionProvider);

 private:
  std::shared_ptr<ISessionWriter> writer;
};

}  // namespace client::online
