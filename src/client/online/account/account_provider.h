#pragma once

#include "client/core/data/data_provider.h"
#include "client/online/account/account.h"

namespace client::online {

// Who is signed in. Signing in and out are changes of its version; what changes in the account shows in the account's.
// Preferences that each account has of its own follow the provider that awoke last.
class AccountProvider final : public DataProvider {
 public:
  // That of the scenes. Throws when there is none.
  static AccountProvider& Find();

  // Signs in, also in place of another account.
  void Initialize(const SerializableAccount& record);
  // Signs out.
  void Clear();

  // Throws while nobody is signed in.
  AccountComponent& Account() const;

  RECORD(AccountProvider);

 private:
  void onAwake() override;

  DataCompositionPtr account;
};

}  // namespace client::online
