#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "client/core/data/data_provider.h"
#include "client/online/account/account.h"
#include "foundation/commands/failable.h"
#include "foundation/messages/platform_token.h"
#include "foundation/util/secret.h"
#include "platform/net/http.h"

namespace platform {
class Keyring;
}

namespace client::online {

// What a person signs in with.
struct Credentials {
  std::string Username;  // an e-mail address
  Secret Password;
};

constexpr char TokenHeaderName[] = "kvl_platform_token";

// Running: nobody is signed in yet, but there is a token or a remembered user to sign in with.
enum class SignInState { Out, Running, In };

// Signs the user in and out, and holds the token by which every service recognizes them.
//
//   KvlWebRequestCommand(HttpRequest{.address = address, .headers = AccountProvider::TokenHeader()})
//
// Its version changes when somebody signs in or out; a change in the account's data changes the version of Account().
//
// Some preferences are stored separately for each account. They use the account of this provider. If there are several
// providers, they use the one whose onAwake() was called last.
class AccountProvider final : public DataProvider {
 public:
  AccountProvider();
  ~AccountProvider() override;

  // Returns the provider in the scenes. Throws if there is none.
  static AccountProvider& Find();

  // ---- Who is signed in. If nobody is, the token is nullptr, and the IDs and names are empty

  SignInState State() const;
  // Changes with each sign-in and sign-out, but not when the token is renewed. Code that has waited can compare it to
  // find out whether the same person is still signed in.
  std::uint64_t SignInNumber() const { return signInNumber; }
  static PlatformTokenPtr Token();
  static AccountID ID();
  // Returns the user's name as others have to write it: "Ada+1001". Before the sign-in (State() is Running), this is
  // the name in LocalToken() or, if that is nullptr, the remembered e-mail address.
  static std::string Username();
  // Returns the ID as text, in the form that the social service uses.
  static std::string LocalAccountID();
  // Returns Token() as JSON text.
  static Secret TokenString();
  // Returns the header with the token, for requests on behalf of the user.
  static HttpHeaders TokenHeader(const PlatformTokenPtr& token = Token());
  // Throws while nobody is signed in.
  AccountComponent& Account() const;

  // ---- Signing in and out

  // Signs out at once. The returned command signs in with these credentials, and remembers them. If it fails, it has
  // the status of the account service's answer. The remembered password is deleted only if that service refuses the
  // credentials.
  FailablePtr In(const Credentials& credentials);
  // Signs in with an existing token, without remembering it. If the same account is signed in, this only replaces its
  // token and name.
  void In(PlatformTokenPtr newToken);
  // Signs out of every service. What is remembered for the next start is kept.
  void Out();

  // The command of the last automatic sign-in, or nullptr if there was none. It may still be running. Part of it is to
  // ask the user to accept the license agreement. Other sign-ins wait until it has completed.
  CommandPtr Automatic;
  // Returns whether the automatic sign-in still waits for a service to accept the user.
  bool AwaitsAnswer() const { return State() == SignInState::Running && Automatic && !Automatic->Completed(); }

  // ---- The remembered sign-in

  // Returns whether ResumeSignIn() has a token or a remembered user to try.
  bool CanResumeSignIn() const;
  // Returns whether `other` is a token of the remembered user. This is the user whose name, and perhaps password, are
  // stored for the next start.
  bool RemembersUserOf(const PlatformToken& other) const;
  // Signs in with LocalToken() if a service accepts it, or else with the remembered password. Fails if the services
  // can't be reached or refuse the password. If there is neither a valid token nor a password, it succeeds with nobody
  // signed in.
  FailablePtr ResumeSignIn();
  // Call this when a service has refused the current token. If ShowToken confirms that it is worthless, a new one is
  // requested with the remembered password. The user is signed out if there is no password, or if the account service
  // refuses it. After a temporary failure, the next refusal starts another attempt, but at most one a minute.
  void ReportRefusedToken();
  // Returns whether a refused token is still being checked or replaced.
  bool Renewing() const { return !renewing.Ended(); }

  // Returns the token from the command line, or else the stored one, or else nullptr. It doesn't mean that anybody is
  // signed in.
  const PlatformTokenPtr& LocalToken() const { return givenToken ? givenToken : storedToken; }
  Secret LocalTokenString() const;
  // Deletes the token that LocalToken() returns, after services have refused it.
  void DropLocalToken();
  // Loads the remembered password. It stays empty if there is none, or if somebody other than the remembered user is
  // signed in. The user may have to unlock the desktop's keyring first; if they don't, the next start asks again.
  Steps<Wait> LoadPassword(std::shared_ptr<Secret> password);

  // Stores the credentials, and the current token if there is one.
  void Remember(const Credentials& credentials);
  void Forget(bool butName = false);

  // ---- For a session with a game server, which sends the account without a token

  void Initialize(const SerializableAccount& record);
  void Clear();
  // Called for each new account, so that a program can add further components to it.
  std::function<void(DataComposition&)> AddFacets;

  RECORD(AccountProvider);

 private:
  void onAwake() override;
  void onDestroy() override;
  void readTokenFile();
  void storeToken(PlatformTokenPtr newToken);
  void keepPassword(const Secret& password);
  Steps<Wait> renew();

  PlatformTokenPtr token, storedToken, givenToken;
  std::uint64_t signInNumber = 0;
  RoutineHandle renewing;
  double nextRenewal = 0;
  DataCompositionPtr account;
  std::unique_ptr<Keyring> keyring;
  bool isLocked = false;  // the keyring gave no password when last asked
};

// Returns the user who is signed in and has accepted the license agreement, or an empty ID.
AccountID OnlineUser();

// Returns the token that a launcher has passed on the command line, or nullptr. A phone has no command line.
PlatformTokenPtr GetPlatformTokenFromCommandLine();
}  // namespace client::online
