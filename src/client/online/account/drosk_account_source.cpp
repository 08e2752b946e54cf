/*
 * Carries account data from the session hub into the AccountProvider. A connected session
 * initializes the provider, a disconnected one clears it, and property messages change the account
 * in between. Both kinds of removal message end in the same helper, and each property change first
 * has its account ID compared with that of the account held.
 */
#include "client/online/account/drosk_account_source.h"

#include <stdexcept>
#include <string_view>

#include "client/online/account/account_provider.h"
#include "client/online/session/session_provider.h"
#include "foundation/json/json.h"
#include "runtime/log.h"
#include "runtime/scene_object.h"

namespace client::online {
namespace {

// Returns the signed-in account, or nullptr if there is none. Throws if its ID isn't `id`.
AccountComponent* accountToChange(const AccountID& id, std::string_view change) {
  const AccountProvider& accounts = AccountProvider::Find();
  // Tested first because Account() throws while nobody is signed in. A change that arrives then is
  // logged and dropped.
  if (!accounts.Initialized()) {
    LogWarning("{}: AccountProvider not initialized.", change);
    return nullptr;
  }
  if (accounts.Account().AccountID() != id) throw std::invalid_argument("AccountID does not match.");
  return &accounts.Account();
}

void removeProperty(const AccountID& id, int key) {
  AccountComponent* account = accountToChange(id, "onAccountPropertyRemoved");
  // Remove() needs the definition, which is taken from the attribute that the account holds.
  // Without an account, or with a key that it doesn't hold, nothing happens.
  const IAttribute* held = account ? account->FindAttribute(key) : nullptr;
  if (held) account->Remove(held->Definition());
}

}  // namespace

void DroskAccountSource::onAwake() {
  SessionProvider& hub = *Object().Find<SessionProvider>();
  const auto signIn = [&hub] { AccountProvider::Find().Initialize(hub.Account()); };
  listening = {hub.AddListener<SessionProvider::Connected>(signIn),
               hub.AddListener<SessionProvider::Disconnected>([] { AccountProvider::Find().Clear(); }),
               hub.AddListener<AccountPropertiesUpdated>([](AccountPropertiesUpdated& message) {
                 if (AccountComponent* account = accountToChange(message.accountID, "onAccountPropertiesUpdated"))
                   account->UpdateWith(message.attributes);
               }),
               hub.AddListener<AccountPropertyRemoved>([](AccountPropertyRemoved& message) {
                 // Must come before Name() is called on the attribute. Name() gives the key, so
                 // this message can share removeProperty() with AccountPropertyRemoved2.
                 if (!message.attribute) throw std::invalid_argument("Attribute is null.");
                 removeProperty(message.accountID, message.attribute->Name());
               }),
               hub.AddListener<AccountPropertyRemoved2>(
                   [](AccountPropertyRemoved2& message) { removeProperty(message.accountID, message.attribute); })};
  // The hub may already have a session when this awakes. Its account is then taken over at once,
  // without waiting for a Connected event.
  if (hub.Initialized()) signIn();
}

// clang-format off
DESCRIBE(AccountPropertiesUpdated, NetworkMessageEvent,
         MEMBER(accountID, "accountID"),
         MEMBER(attributes, "attributes"))
DESCRIBE(AccountPropertyRemoved, NetworkMessageEvent,
         MEMBER(accountID, "accountID"),
         MEMBER(attribute, "attribute"))
DESCRIBE(AccountPropertyRemoved2, NetworkMessageEvent,
         MEMBER(accountID, "accountID"),
         MEMBER(attribute, "attribute"))
DESCRIBE_RECORD(DroskAccountSource, void)
// clang-format on

}  // namespace client::online
