/*
 * Answers for a session from the token in TokenStore, and passes written messages to the
 * registered writer.
 */
#include "client/online/account/platform_session_provider.h"

#include <stdexcept>

#include "client/online/account/account.h"
#include "client/online/account/token_store.h"

namespace client::online {

// Asks the store on each call, so the result follows the token without being told of a change.
bool PlatformSessionProvider::Initialized() const { return TokenStore::Token() != nullptr; }

void PlatformSessionProvider::Write(ObjectPtr message) {
  if (!writer)
    throw std::logic_error("PlatformSessionProvider does not support Write for message: " + message->ToString());
  writer->Write(std::move(message));
}

SerializableAccount PlatformSessionProvider::Account() const {
  // This check keeps a null token from being dereferenced below.
  if (!Initialized()) throw std::logic_error("Nobody is signed in");
  return ToSerializableAccount(*TokenStore::Token());
}

IAsyncDroskSession& PlatformSessionProvider::Session() const {
  throw std::logic_error("Cannot get AsyncDroskSession from Session");
}

DESCRIBE_RECORD(PlatformSessionProvider, SessionProvider)

}  // namespace client::online
