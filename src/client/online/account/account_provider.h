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

// Running: somebody is remembered, and no service has taken their token yet.
enum class SignInState { Out, Running, In };

// The one sign-in of the program: who it is, and the token by which every service knows who is asking.
//
//   KvlWebRequestCommand(HttpRequest{.address = address, .headers = AccountProvider::TokenHeader()})
//
// Signing in and out are changes of its version; what changes in the account shows in the account's. Preferences that
// each account has of its own follow the provider that awoke last.
class AccountProvider final : public DataProvider {
 public:
  AccountProvider();
  ~AccountProvider() override;

  // That of the scenes. Throws when there is none.
  static AccountProvider& Find();

  // ---- Who it is. Nobody: no token, no id and no name

  SignInState State() const;
  // Another one for each sign-in. Whoever has waited finds by it that the same person is still there; a renewed token
  // doesn't change it.
  std::uint64_t SignInNumber() const { return signInNumber; }
  static PlatformTokenPtr Token();
  static AccountID ID();
  // As others have to write it: "Ada+1001". Also of who is remembered and has yet to be signed in.
  static std::string Username();
  // The id as the social service writes it.
  static std::string LocalAccountID();
  // The JSON text of the token, and the header of that text which every request for the user carries.
  static Secret TokenString();
  static HttpHeaders TokenHeader(const PlatformTokenPtr& token = Token());
  // Throws while nobody is signed in.
  AccountComponent& Account() const;

  // ---- In and out

  // Trades credentials for a token, in the place of whoever is signed in, and remembers them for the next start. A
  // failure has the status of the account service's answer. Only what that refuses is forgotten.
  FailablePtr In(const Credentials& credentials);
  // With a token that was given already. It isn't remembered. For the same account it only takes the old one's place.
  void In(PlatformTokenPtr newToken);
  // Leaves every service. What is remembered stays.
  void Out();

  // The login that runs by itself, agreement and all, or the last one that did. Others wait for it.
  CommandPtr Automatic;
  // Whether that has yet to hear from a service.
  bool AwaitsAnswer() const { return State() == SignInState::Running && Automatic && !Automatic->Completed(); }

  // ---- What is remembered

  // Whether ResumeSignIn() has something to try.
  bool CanResumeSignIn() const;
  // Whether the token belongs to whom a password may be remembered for.
  bool RemembersUserOf(const PlatformToken& other) const;
  // With the token of last time, once a service has taken it, or else with the password. It fails for reasons that
  // pass, and succeeds with nobody signed in when the sign-in is lost.
  FailablePtr ResumeSignIn();
  // A service has refused the current token. When the others do so too, the account service is asked for another one,
  // with the password. Only when it refuses, or nobody knows the password, nobody is signed in any more. What fails for
  // reasons that pass is tried again after the next refusal.
  void ReportRefusedToken();
  // Whether that is still being looked into.
  bool Renewing() const { return !renewing.Ended(); }

  // From the command line, or else that of last time. It never becomes current by itself.
  const PlatformTokenPtr& LocalToken() const { return givenToken ? givenToken : storedToken; }
  Secret LocalTokenString() const;
  // It is worth nothing.
  void DropLocalToken();
  // Empty when there is none, or when somebody else is signed in than the one who is remembered. The user may have to
  // unlock the desktop's keyring first; who doesn't is asked again by the next start.
  Steps<Wait> LoadPassword(std::shared_ptr<Secret> password);

  // With the current token, if there is one.
  void Remember(const Credentials& credentials);
  void Forget(bool butName = false);

  // ---- For a session with a game server, which knows the account without a token

  void Initialize(const SerializableAccount& record);
  void Clear();
  // For a program that shows more facets of an account: adds them to each as it is made.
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
  bool isLocked = false;  // it didn't tell the password
};

// Who is signed in and has accepted the agreement; or none.
AccountID OnlineUser();

// The one that a launcher has handed over on the command line, or none. A phone has no command line.
PlatformTokenPtr GetPlatformTokenFromCommandLine();
}  // namespace client::online
