#pragma once

#include <deque>
#include <optional>
#include <string>
#include <string_view>

#include "support/service/network.h"

namespace standin {

struct Account {
  std::string id;
  std::string email;  // what one signs in with
  std::string password;
  std::string screenName;
  std::string friendCode;  // four digits
  std::string signature;   // part of the token; changing it makes all earlier tokens invalid
  std::string username;    // the name in the token; if empty, `email` is used
  bool isBanned = false;
  std::optional<bool> wantsMarketing;

  // Returns the name that friends see, such as "Ada+1001".
  std::string Name() const { return screenName + '+' + friendCode; }
  // Returns the account's token as JSON text.
  std::string Token() const;
};

// Registration, signing in, and passwords. References to accounts stay valid as long as this object exists.
class Accounts {
 public:
  explicit Accounts(Network& network);

  // Adds an account with the password `Password`. "Ada" gets the e-mail address "ada@example.org".
  Account& Add(const std::string& screenName);
  static constexpr const char* Password = "Open5esame";

  // Returns the account with this id, e-mail address or Name(), or nullptr.
  Account* Find(std::string_view text);
  Account& At(std::string_view text);

  // Returns the account of this token, or nullptr if the token isn't valid. If a client has changed the token, this is
  // recorded as a complaint.
  Account* Bearer(const json::value& token);
  // Returns the account whose token is in the request's header. Throws a Refusal if there is no valid one.
  Account& Caller(const TestRequest& request);

 private:
  Account& add(std::string email, std::string password, std::string screenName);
  Account& signer(const json::value& token);
  TestAnswer create(const TestRequest& request);
  TestAnswer signIn(const TestRequest& request);
  TestAnswer signInGuest(const TestRequest& request);
  TestAnswer changePassword(const TestRequest& request);

  Network& network;
  std::deque<Account> accounts;
};

}  // namespace standin
