#include "client/online/account/account_provider.h"

#include <filesystem>
#include <stdexcept>
#include <system_error>
#include <utility>

#include "client/online/account/login_prefs.h"
#include "client/online/account/token_requests.h"
#include "client/online/session/lobby_session.h"
#include "client/online/social/platform_provider.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "platform/storage/files.h"
#include "runtime/log.h"

namespace client::online {
namespace {

std::filesystem::path tokenFile() { return Device::Main().persistentFolder / "token.json"; }

}  // namespace

LoginPrefsTable& LoginPrefs() {
  static LoginPrefsTable table;
  return table;
}

AccountProvider& AccountProvider::Find() { return Finder::FindOrThrow<AccountProvider>(); }

void AccountProvider::onAwake() {
  SetAccountOfPreferences([provider = Ref<AccountProvider>(this)] {
    return provider && provider->Initialized() ? provider->Account().AccountID() : AccountID();
  });
  readTokenFile();
}

// ---- Who it is

SignInState AccountProvider::State() const {
  if (token) return SignInState::In;
  return Automatic && !Automatic->Completed() ? SignInState::Running : SignInState::Out;
}

PlatformTokenPtr AccountProvider::Token() {
  const auto* accounts = Finder::TryFind<AccountProvider>();
  return accounts ? accounts->token : nullptr;
}

AccountID AccountProvider::ID() {
  const PlatformTokenPtr current = Token();
  return current ? AccountIDOf(current->accountID) : AccountID();
}

std::string AccountProvider::Name() {
  const PlatformTokenPtr current = Token();
  return current ? current->Username() : "";
}

std::string AccountProvider::LocalAccountID() {
  const PlatformTokenPtr current = Token();
  return current ? current->accountID : "";
}

Secret AccountProvider::TokenString() {
  const PlatformTokenPtr current = Token();
  return current ? JSON::ToJSON(*current) : "";
}

HttpHeaders AccountProvider::TokenHeader() { return {{"kvl_platform_token", TokenString().Reveal()}}; }

AccountComponent& AccountProvider::Account() const {
  if (!account) throw std::logic_error("Nobody is signed in");
  return account->GetOne<AccountComponent>();
}

// ---- In and out

FailablePtr AccountProvider::In(const Credentials& credentials) {
  Out();
  return std::make_shared<AuthenticatePlatformNoSession>(
      LoginPrefs().PlatformAuthURL.Get() + "/account/v2/userpassauth", credentials);
}

void AccountProvider::In(PlatformTokenPtr newToken) {
  Out();
  token = std::move(newToken);
  Initialize(ToSerializableAccount(*token));
}

void AccountProvider::Out() {
  Clear();
  token = nullptr;
  if (auto* platform = Finder::TryFind<PlatformProvider>()) {
    platform->Disconnect();
    platform->ClearUserData();
  }
  if (auto* lobby = Finder::TryFind<LobbySessionProvider>()) lobby->Logout();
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

// ---- What is remembered

void AccountProvider::Remember(const Credentials& credentials) {
  LoginPrefs().RememberAutoLogin.Set(true);
  LoginPrefs().RememberedUser.Set(credentials.Username);
  LoginPrefs().RememberedPassword.Set(credentials.Password.Reveal());
  storeToken(token);
}

void AccountProvider::Forget(bool butName) {
  LoginPrefs().RememberAutoLogin.Set(false);
  if (!butName) LoginPrefs().RememberedUser.Set("");
  LoginPrefs().RememberedPassword.Set("");
  storeToken(nullptr);
}

void AccountProvider::storeToken(PlatformTokenPtr newToken) {
  storedToken = std::move(newToken);
  std::error_code ignored;
  if (storedToken)
    files::Write(tokenFile(), EncryptionSettings::Encrypt(JSON::ToJSON(*storedToken)));
  else
    std::filesystem::remove(tokenFile(), ignored);
}

void AccountProvider::readTokenFile() {
  std::error_code ignored;
  if (!std::filesystem::exists(tokenFile(), ignored)) return;
  try {
    storedToken = JSON::Parse<PlatformTokenPtr>(EncryptionSettings::Decrypt(files::Read(tokenFile())));
  } catch (const std::exception&) {
    // The reason isn't told: it may quote the token.
    LogWarning("The stored token can't be read, and is deleted.");
    storeToken(nullptr);
  }
}

DESCRIBE_RECORD(AccountProvider, void)

}  // namespace client::online
