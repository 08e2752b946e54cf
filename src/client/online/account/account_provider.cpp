#include "client/online/account/account_provider.h"

#include <filesystem>
#include <stdexcept>
#include <system_error>
#include <utility>

#include "client/online/account/login_prefs.h"
#include "client/online/account/token_check.h"
#include "client/online/account/token_requests.h"
#include "client/online/session/lobby_session.h"
#include "client/online/social/platform_provider.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "foundation/util/utf16.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/storage/cipher.h"
#include "platform/storage/files.h"
#include "platform/storage/keyring.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::online {
namespace {

// In seconds.
constexpr double pauseBetweenRenewals = 60, patienceForKeyring = 20;

std::filesystem::path tokenFile() { return Device::Main().persistentFolder / "token.json"; }

std::string nameOfPassword() {
  const std::string names = LoginPrefs().SettingNamespace.Get();
  return names.empty() ? "password" : "password." + names;
}

std::string loginAddress() { return LoginPrefs().PlatformAuthURL.Get() + "/account/v2/userpassauth"; }

Secret textOf(const PlatformTokenPtr& token) { return token ? JSON::ToJSON(*token) : ""; }

// Escapes all characters that aren't ASCII. Many servers read headers as Latin-1. They would get a wrong name from the
// token, and the token's signature wouldn't match.
std::string inAscii(const std::string& json) {
  std::string text;
  for (const char16_t unit : ToUtf16(json)) {
    if (unit < 0x80)
      text += static_cast<char>(unit);
    else
      text += fmt::format("\\u{:04x}", static_cast<int>(unit));
  }
  return text;
}

class SignInAgain final : public IFailable {
 public:
  ErrorInfo Status() const override { return error; }

 private:
  Steps<Wait> execute() override {
    const Ref<AccountProvider> accounts = &AccountProvider::Find();
    const std::uint64_t before = accounts->SignInNumber();
    const auto isAlone = [accounts, before] { return accounts && accounts->SignInNumber() == before; };
    while (const PlatformTokenPtr old = accounts->LocalToken()) {
      const auto showing = std::make_shared<ShowToken>(old);
      co_yield showing;
      if (!isAlone()) co_return;
      if (showing->Verdict == TokenVerdict::Taken) co_return accounts->In(old);
      if (showing->Verdict == TokenVerdict::Unclear) {
        error = showing->Status();
        co_return;
      }
      accounts->DropLocalToken();
    }
    const auto password = std::make_shared<Secret>();
    co_yield Each(accounts->LoadPassword(password));
    if (!isAlone()) co_return;
    if (password->Empty()) co_return;
    const FailablePtr login = accounts->In({LoginPrefs().RememberedUser.Get(), *password});
    co_yield Each(StepsOf(login));
    error = login->Status();
  }

  ErrorInfo error;
};

}  // namespace

AccountProvider::AccountProvider() = default;

AccountProvider::~AccountProvider() = default;

LoginPrefsTable& LoginPrefs() {
  static LoginPrefsTable table;
  return table;
}

AccountProvider& AccountProvider::Find() { return Finder::FindOrThrow<AccountProvider>(); }

void AccountProvider::onAwake() {
  SetAccountOfPreferences([provider = Ref<AccountProvider>(this)] {
    return provider && provider->Initialized() ? provider->Account().AccountID() : AccountID();
  });
  // Tests and headless runs leave the user's own keyring alone, and use only a file.
  keyring = std::make_unique<Keyring>(Device::Main().persistentFolder,
                                      Device::Main().settings.home.empty() && !RunsHeadless());
  readTokenFile();
  givenToken = GetPlatformTokenFromCommandLine();

  // Older versions stored the password in the preferences.
  if (const std::string old = LoginPrefs().RememberedPassword.Get(); !old.empty()) {
    keepPassword(old);
    LoginPrefs().RememberedPassword.Delete();
  }
}

void AccountProvider::onDestroy() { keyring = nullptr; }

// ---- Who is signed in

SignInState AccountProvider::State() const {
  if (token) return SignInState::In;
  return CanResumeSignIn() ? SignInState::Running : SignInState::Out;
}

PlatformTokenPtr AccountProvider::Token() {
  const auto* accounts = Finder::TryFind<AccountProvider>();
  return accounts ? accounts->token : nullptr;
}

AccountID AccountProvider::ID() {
  const PlatformTokenPtr current = Token();
  return current ? AccountIDOf(current->accountID) : AccountID();
}

std::string AccountProvider::Username() {
  const auto* accounts = Finder::TryFind<AccountProvider>();
  if (!accounts || accounts->State() == SignInState::Out) return "";
  const PlatformTokenPtr& known = accounts->token ? accounts->token : accounts->LocalToken();
  return known ? known->Username() : LoginPrefs().RememberedUser.Get();
}

std::string AccountProvider::LocalAccountID() {
  const PlatformTokenPtr current = Token();
  return current ? current->accountID : "";
}

Secret AccountProvider::TokenString() { return textOf(Token()); }

Secret AccountProvider::LocalTokenString() const { return textOf(LocalToken()); }

HttpHeaders AccountProvider::TokenHeader(const PlatformTokenPtr& token) {
  return {{TokenHeaderName, inAscii(textOf(token).Reveal())}};
}

AccountComponent& AccountProvider::Account() const {
  if (!account) throw std::logic_error("Nobody is signed in");
  return account->GetOne<AccountComponent>();
}

AccountID OnlineUser() {
  const AccountID user = AccountProvider::ID();
  return user && LoginPrefs().AcceptedEULA.Get() ? user : AccountID();
}

// ---- Signing in and out

FailablePtr AccountProvider::In(const Credentials& credentials) {
  Out();
  return std::make_shared<AuthenticatePlatformNoSession>(loginAddress(), credentials);
}

void AccountProvider::In(PlatformTokenPtr newToken) {
  if (!token || token->accountID != newToken->accountID) Out();
  token = std::move(newToken);
  const SerializableAccount record = ToSerializableAccount(*token);
  if (!Initialized() || Account().AccountID() != record.accountID) return Initialize(record);
  // The account isn't replaced, to keep the attributes that a game server has sent.
  Account().UpdateUsername(record.username);
  Account().UpdateWith(record.attributes);
}

void AccountProvider::Out() {
  // Leaves the lobby before the account is cleared. The user's seat in the lobby is given up, and that has to be
  // recorded for the account.
  if (auto* lobby = token ? Finder::TryFind<LobbySessionProvider>() : nullptr) lobby->Logout();
  Clear();
  ++signInNumber;
  nextRenewal = 0;
  if (!std::exchange(token, nullptr)) return;
  if (auto* platform = Finder::TryFind<PlatformProvider>()) {
    platform->Disconnect();
    platform->ClearUserData();
  }
}

void AccountProvider::Initialize(const SerializableAccount& record) {
  account = Compose(AccountComponent(record));
  if (AddFacets) AddFacets(*account);
  markDirty();
  setInitialized(true);
}

void AccountProvider::Clear() {
  account = nullptr;
  markDirty();
  setInitialized(false);
}

// ---- The remembered sign-in

bool AccountProvider::CanResumeSignIn() const {
  if (LoginPrefs().PlatformAuthURL.Get().empty()) return false;
  const LoginPrefsTable& prefs = LoginPrefs();
  return LocalToken() || (!isLocked && prefs.RememberAutoLogin.Get() && !prefs.RememberedUser.Get().empty());
}

bool AccountProvider::RemembersUserOf(const PlatformToken& other) const {
  // The name in the token may differ from the one that the user signs in with.
  return (storedToken && storedToken->accountID == other.accountID) ||
         LowerCase(other.username) == LowerCase(LoginPrefs().RememberedUser.Get());
}

FailablePtr AccountProvider::ResumeSignIn() { return std::make_shared<SignInAgain>(); }

void AccountProvider::ReportRefusedToken() {
  const double now = Clock::Main().RealTime();
  if (!token || !renewing.Ended() || now < nextRenewal) return;
  nextRenewal = now + pauseBetweenRenewals;
  renewing = Execute(renew());
}

Steps<Wait> AccountProvider::renew() {
  const Ref<AccountProvider> self = this;
  const std::uint64_t before = signInNumber;
  const auto isSame = [self, before] { return self && self->signInNumber == before; };
  // A single service may refuse the token for a reason of its own, so ShowToken asks the others, too.
  const auto showing = std::make_shared<ShowToken>(token);
  co_yield showing;
  if (!isSame() || showing->Verdict != TokenVerdict::Refused) co_return;
  const auto password = std::make_shared<Secret>();
  co_yield Each(LoadPassword(password));
  if (!isSame()) co_return;
  if (password->Empty()) {
    if (token == LocalToken()) DropLocalToken();
    co_return Out();
  }
  const auto login = std::make_shared<AuthenticatePlatformNoSession>(
      loginAddress(), Credentials{LoginPrefs().RememberedUser.Get(), *password}, /*anew=*/true);
  co_yield Each(StepsOf(login));
  // The remembered e-mail address may belong to another account by now. The login has then signed the user in to a
  // different account. In this case, signs out, so that the automatic sign-in starts again: it also informs the other
  // services of the new account.
  const bool isOther = self && !isSame() && login->Status().Succeeded();
  if (isOther || (isSame() && login->Refused())) Out();
}

Steps<Wait> AccountProvider::LoadPassword(std::shared_ptr<Secret> password) {
  if (token && !RemembersUserOf(*token)) co_return;
  const Ref<AccountProvider> self = this;
  const auto stored = std::make_shared<std::string>();
  co_yield AsCommand(keyring->Load(nameOfPassword(), stored)) | InterruptAfter(patienceForKeyring);
  if (self) self->isLocked = stored->empty();
  if (stored->empty()) co_return;
  try {
    *password = EncryptionSettings::Decrypt(*stored);
  } catch (const std::exception&) {
    LogWarning("The remembered password can't be read.");
  }
}

void AccountProvider::keepPassword(const Secret& password) {
  // The keyring may be a file, in which an unencrypted password could be read at a glance.
  keyring->Store(nameOfPassword(), password.Empty() ? "" : EncryptionSettings::Encrypt(password.Reveal()));
}

void AccountProvider::Remember(const Credentials& credentials) {
  isLocked = false;
  LoginPrefs().RememberAutoLogin.Set(true);
  LoginPrefs().StaysSignedOut.Set(false);
  LoginPrefs().RememberedUser.Set(credentials.Username);
  keepPassword(credentials.Password);
  storeToken(token);
}

void AccountProvider::Forget(bool butName) {
  LoginPrefs().RememberAutoLogin.Set(false);
  if (!butName) LoginPrefs().RememberedUser.Set("");
  keepPassword("");
  storeToken(nullptr);
}

void AccountProvider::DropLocalToken() {
  if (!std::exchange(givenToken, nullptr)) storeToken(nullptr);
}

void AccountProvider::storeToken(PlatformTokenPtr newToken) {
  givenToken = nullptr;
  storedToken = std::move(newToken);
  std::error_code ignored;
  if (!storedToken) {
    std::filesystem::remove(tokenFile(), ignored);
    return;
  }
  try {
    files::Write(tokenFile(), EncryptionSettings::Encrypt(LocalTokenString().Reveal()));
  } catch (const std::exception& error) {
    LogError("The token can't be kept for the next start: {}", error.what());
  }
}

void AccountProvider::readTokenFile() {
  std::error_code ignored;
  if (!std::filesystem::exists(tokenFile(), ignored)) return;
  try {
    const auto stored = JSON::Parse<PlatformTokenPtr>(EncryptionSettings::Decrypt(files::Read(tokenFile())));
    if (IsValid(stored)) storedToken = stored;
  } catch (const std::exception&) {
    // The exception isn't logged, because it may quote the token.
    LogWarning("The stored token can't be read, and is deleted.");
    storeToken(nullptr);
  }
}

PlatformTokenPtr GetPlatformTokenFromCommandLine() {
  const Platform* platform = Platform::Find();
  if (!platform || platform->Settings().token.empty() || IsMobile(Device::Main().facts.platform)) return nullptr;
  try {
    auto given = JSON::Parse<PlatformTokenPtr>(FromBase64(platform->Settings().token));
    if (IsValid(given)) return given;
  } catch (const std::exception&) {
    // The exception isn't logged, because it may quote the token.
  }
  LogWarning("The token on the command line can't be read.");
  return nullptr;
}

DESCRIBE_RECORD(AccountProvider, void)

}  // namespace client::online
