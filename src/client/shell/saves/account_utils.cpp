/*
 * Answers which account belongs to a seat, and keeps two separate things: the remembered login in
 * Prefs() and the live session in the online providers. ClearCredentials() changes only the first
 * and ClearProviders() only the second, so signing out and forgetting the user takes both calls.
 */
#include "client/shell/saves/account_utils.h"

#include "client/online/account/account.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/lobby_session.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/finder.h"

namespace client::shell::AccountUtils {

AccountID GetLocalAccountID() {
  const AccountProvider& accounts = AccountProvider::Find();
  // Until the provider is initialized, the offline identifier of seat 0 stands in.
  return accounts.Initialized() ? accounts.Account().AccountID() : GetPlayerAccountID(0);
}

AccountID GetPlayerAccountID(int seat) {
  return AccountID(Finder::FindOrThrow<SaveMetaDataProvider>().GetOfflineGuid(seat));
}

// A token alone isn't enough: the result stays false until the account provider is initialized,
// too.
bool IsLoggedIn() { return TokenStore::Token() && AccountProvider::Find().Initialized(); }

std::string NameWithFriendCode() {
  // Built from the remembered names, not from the live account, so after ClearCredentials() only
  // "+" is left.
  return Prefs().RememberedScreenname.Get() + '+' + Prefs().RememberedScreennameID.Get();
}

void SaveCredentials(const std::string& username, const Secret& password, const std::string& screenName,
                     const std::string& screenNameID) {
  Prefs().RememberAutoLogin.Set(true);
  Prefs().RememberedUser.Set(username);
  Prefs().RememberedPassword.Set(password.Reveal());
  Prefs().RememberedScreenname.Set(screenName);
  Prefs().RememberedScreennameID.Set(screenNameID);
}

void ClearCredentials() {
  Prefs().RememberAutoLogin.Set(false);
  Prefs().RememberedPassword.Set("");
  Prefs().RememberedUser.Set("");
  Prefs().RememberedScreenname.Set("");
  Prefs().RememberedScreennameID.Set("");
}

void ClearProviders() {
  AccountProvider::Find().Clear();
  PlatformProvider::ClearToken();
  if (auto* lobby = Finder::TryFind<LobbySessionProvider>()) lobby->Logout();
}

}  // namespace client::shell::AccountUtils
