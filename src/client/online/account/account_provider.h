#pragma once

#include <functional>
#include <utility>

#include "client/core/data/async_data.h"
#include "client/core/data/data_provider.h"
#include "client/online/account/account.h"

namespace client::online {

// Who is signed in. Signing in and out are changes of its version; what changes in the account shows in the account's.
// Preferences that each account has of its own follow the provider that awoke last.
class AccountProvider final : public DataProvider, public IAsyncData {
 public:
  // That of the scenes. Throws when there is none.
  static AccountProvider& Find();

  // For a program that keeps more beside the AccountComponent than a plain composition of it.
  using Factory = std::function<DataCompositionPtr(const SerializableAccount&)>;
  void SetFactory(Factory newFactory) { factory = std::move(newFactory); }
  // What Request() calls to have somebody sign in. Without one, signing in is up to the flows of the menus.
  void SetSource(std::function<void()> newSource) { source = std::move(newSource); }

  bool Initialized() const override { return DataProvider::Initialized(); }
  void Request() override {
    if (source) source();
  }

  // Signs in, also in place of another account.
  void Initialize(const SerializableAccount& record);
  // Signs out.
  void Clear();

  // Throws while nobody is signed in.
  AccountComponent& Account() const;

  RECORD(AccountProvider);

 private:
  void onAwake() override;

  Factory factory;
  std::function<void()> source;
  DataCompositionPtr account;
};

}  // namespace client::online
