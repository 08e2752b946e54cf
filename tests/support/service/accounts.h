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
  std::string signature;   // of its token; with another one, the tokens given out so far are void
  std::string username;    // in its token, where that isn't the address
  bool isBanned = false;
  std::optional<bool> wantsMarketing;

  // As friends see it: "Ada+1001".
  std::string Name() const { return screenName + '+' + friendCode; }
  // As JSON text.
  std::string Token() const;
};

// Registration, signing in, and passwords. An account stays where it is for as long as the service lives.
class Accounts {
 public:
  explicit Accounts(Network& network);

  // "Ada" signs in as "ada@example.org".
  Account& Add(const std::string& screenName);
  static constexpr const char* Password = "Open5esame";

  // By its id, its e-mail address or its name with the friend code; or none.
  Account* Find(std::string_view text);
  Account& At(std::string_view text);

  // Whose token it is, or none. A client that has changed a token gets a complaint.
  Account* Bearer(const json::value& token);
  // Whose token stands in the header. Refuses the request when it is nobody's.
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
