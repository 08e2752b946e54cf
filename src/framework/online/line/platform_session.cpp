/*
 * Answers questions about the user from AccountProvider::Token() at each call, so nothing here
 * needs an update when the user signs in or out. The writer is the one thing it keeps, and
 * RegisterWriter() has to come before the first Write().
 */
#include "framework/online/line/platform_session.h"

#include <stdexcept>
#include <utility>

#include "client/online/account/account_provider.h"
#include "foundation/json/json.h"

namespace framework::online {

bool PlatformSessionProvider::Initialized() const { return AccountProvider::Token() != nullptr; }

SerializableAccount PlatformSessionProvider::Account() const {
  const PlatformTokenPtr token = AccountProvider::Token();
  // Initialized() tests the same token, so a caller can check that first.
  if (!token) throw std::logic_error("Nobody is signed in");
  return ToSerializableAccount(*token);
}

IAsyncDroskSession& PlatformSessionProvider::Session() const {
  throw std::logic_error("Cannot get AsyncDroskSession from Session");
}

void PlatformSessionProvider::Write(ObjectPtr message) {
  if (!writer)
    throw std::logic_error("PlatformSessionProvider does not support Write for message: " + message->ToString());
  writer->Write(std::move(message));
}

DESCRIBE_RECORD(PlatformSessionProvider, void)

}  // namespace framework::online
