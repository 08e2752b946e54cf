#include "client/shell/saves/account_utils.h"

#include "client/online/account/account.h"
#include "client/online/account/account_provider.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "foundation/commands/finder.h"

namespace client::shell::AccountUtils {

AccountID GetLocalAccountID() {
  const AccountProvider& accounts = AccountProvider::Find();
  return accounts.Initialized() ? accounts.Account().AccountID() : GetPlayerAccountID(0);
}

AccountID GetPlayerAccountID(int seat) {
  return AccountID(Finder::FindOrThrow<SaveMetaDataProvider>().GetOfflineGuid(seat));
}

}  // namespace client::shell::AccountUtils
