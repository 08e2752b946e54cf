#include "client/online/account/account_provider.h"

#include <stdexcept>

#include "client/core/settings/pref_definition.h"
#include "foundation/commands/finder.h"

namespace client::online {

AccountProvider& AccountProvider::Find() { return Finder::FindOrThrow<AccountProvider>(); }

void AccountProvider::onAwake() {
  SetAccountOfPreferences([provider = Ref<AccountProvider>(this)] {
    return provider && provider->Initialized() ? provider->Account().AccountID() : AccountID();
  });
}

void AccountProvider::Initialize(const SerializableAccount& record) {
  account = Compose(AccountComponent(record));
  markDirty();
  setInitialized(true);
}

void AccountProvider::Clear() {
  account = nullptr;
  markDirty();
  setInitialized(false);
}

AccountComponent& AccountProvider::Account() const {
  if (!account) throw std::logic_error("Nobody is signed in");
  return account->GetOne<AccountComponent>();
}

DESCRIBE_RECORD(AccountProvider, void)

}  // namespace client::online
