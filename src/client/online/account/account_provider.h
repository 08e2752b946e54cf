#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/core/data/data_provider.h"
#include "client/online/account/account.h"
#include "foundation/commands/failable.h"
#include "foundation/messages/platform_token.h"
#include "foundation/util/secret.h"
#include "platform/net/http.h"

namespace client::online {

// What a person signs in with.
struct Credentials {
  std::string Username;  // an e-mail address
  Secret Password;
};

enum class SignInState { Out, Running, In };

// The one sign-in of the program: who it is, and the token by which every service knows who is asking.
//
//   KvlWebRequestCommand(HttpRequest{.address = address, .headers = AccountProvider::TokenHeader()})
//
// Signing in and out are changes of its version; what changes in the account shows in the account's. Preferences that
// each account has of its own follow the provider that awoke last.
class AccountProvider final : public DataProvider {
 public:
  // That of the scenes. Throws when there is none.
  static AccountProvider& Find();

  // ---- Who it is. Nobody: no token, no id and no name

  // Running while the automatic login has yet to bring a token.
  SignInState State() const;
  static PlatformTokenPtr Token();
  static AccountID ID();
  // As others have to write it: "Ada+1001".
  static std::string Name();
  // The id as the social service writes it.
  static std::string LocalAccountID();
  // The JSON text of the token, and the header of that text which every request for the user carries.
  static Secret TokenString();
  static HttpHeaders TokenHeader();
  // Throws while nobody is signed in.
  AccountComponent& Account() const;

  // ---- In and out

  // Trades credentials for a token, in the place of whoever is signed in, and remembers them for the next start. A
  // failure has the status of the account service's answer. Only what that refuses is forgotten.
  FailablePtr In(const Credentials& credentials);
  // With a token that somebody else was given: it isn't remembered.
  void In(PlatformTokenPtr newToken);
  // Leaves every service. What is remembered stays.
  void Out();

  // The login that runs by itself, agreement and all, or the last one that did. Others wait for it.
  CommandPtr Automatic;

  // ---- What is remembered

  // The token that was last got for credentials, enciphered in "token.json". It never becomes current by itself.
  const PlatformTokenPtr& LocalToken() const { return storedToken; }
  // With the current token, if there is one.
  void Remember(const Credentials& credentials);
  void Forget(bool butName = false);

  // ---- For a session with a game server, which knows the account without a token

  void Initialize(const SerializableAccount& record);
  void Clear();

  RECORD(AccountProvider);

 private:
  void onAwake() override;
  void readTokenFile();
  void storeToken(PlatformTokenPtr newToken);

  PlatformTokenPtr token;
  PlatformTokenPtr storedToken;
  DataCompositionPtr account;
};
}  // namespace client::online
