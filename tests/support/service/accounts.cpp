/*
 * Keeps accounts in memory and answers the requests that create them, sign them in and change
 * them. The constructor registers a handler for each path, and handlers turn bad requests down by
 * throwing RefusalSaying. Signing in returns a token, which is the account's data together with
 * its signature. Later requests send it back, and Bearer() finds the account by the id inside and
 * compares the token with a newly built one.
 */
#include "support/service/accounts.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "foundation/util/text.h"
#include "support/service/plain.h"

namespace standin {
namespace {

constexpr std::string_view wrongCredentials = "Invalid username/password";

// Must give the same value for an unchanged account each time, because Bearer() compares returned
// tokens with a new one. A real time instead of the fixed timestamp would make every token look
// altered, and so does a new screen name for tokens handed out earlier.
json::value tokenOf(const Account& account) {
  // The client doesn't use "Realm", but must send it back unchanged, like everything else in the token.
  const json::object attributes{
      {"ScreenName", account.screenName}, {"ScreenNameID", account.friendCode}, {"Realm", "stand-in"}};
  return json::object{{"accountID", account.id},
                      {"username", account.username.empty() ? account.email : account.username},
                      {"timestamp", 1700000000000},
                      {"ipAddress", "127.0.0.1"},
                      {"attributes", json::object{{"client", attributes}}},
                      {"signature", account.signature}};
}

// Counts bytes: 7 are refused, 8 pass. Add() and guests don't go through this check.
void checkPassword(std::string_view password) {
  if (password.size() < 8) throw RefusalSaying(400, "The password is too short.");
}

}  // namespace

std::string Account::Token() const { return json::serialize(tokenOf(*this)); }

// The handlers hold `this`, so the object must stay where it is for as long as the network can
// call them.
Accounts::Accounts(Network& network) : network(network) {
  network.On("POST", "/account/v2/createaccount", std::bind_front(&Accounts::create, this));
  network.On("POST", "/account/v2/userpassauth", std::bind_front(&Accounts::signIn, this));
  network.On("POST", "/account/v2/guestauth", std::bind_front(&Accounts::signInGuest, this));
  network.On("POST", "/account/v2/changepassword", std::bind_front(&Accounts::changePassword, this));
  network.On("GET", "/account/v2/setmarketingoptout", [this](const TestRequest& request) {
    const Texts query = QueryOf(request);
    // Any value but exactly "True" switches the mails off. An unknown account raises the exception
    // of At(), not a refusal.
    At(Field(query, "accountID")).wantsMarketing = Field(query, "receiveMarketingEmails") == "True";
    return TestAnswer{};
  });
  // No mail is sent. These two only check the request, which tests find in Network::Requests().
  network.On("GET", "/account/v2/recoverpassword", [](const TestRequest& request) {
    Field(QueryOf(request), "username");
    return TestAnswer{};
  });
  network.On("POST", "/account/v2/sendinvitationemail", [this](const TestRequest& request) {
    const json::value body = json::parse(request.body);
    signer(Member(body, "from"));
    TextIn(body, "to");
    return TestAnswer{};
  });
}

Account& Accounts::Add(const std::string& screenName) {
  return add(LowerCase(screenName) + "@example.org", Password, screenName);
}

Account& Accounts::add(std::string email, std::string password, std::string screenName) {
  // The friend code is computed before the account is inserted, so the first account gets "1001"
  // and the third "1003".
  return accounts.emplace_back(Account{.id = NewID(),
                                       .email = std::move(email),
                                       .password = std::move(password),
                                       .screenName = std::move(screenName),
                                       .friendCode = std::to_string(1001 + accounts.size()),
                                       .signature = "signed-" + NewID()});
}

// Capitals in `text` don't matter, but the id is compared as it is, so ids must not contain any.
// The first match in order of creation wins.
Account* Accounts::Find(std::string_view text) {
  const std::string wanted = LowerCase(text);
  const auto found = std::ranges::find_if(accounts, [&](const Account& account) {
    return wanted == account.id || wanted == LowerCase(account.email) || wanted == LowerCase(account.Name());
  });
  return found == accounts.end() ? nullptr : &*found;
}

Account& Accounts::At(std::string_view text) {
  Account* account = Find(text);
  if (!account) throw std::invalid_argument("There is no account " + std::string(text));
  return *account;
}

Account* Accounts::Bearer(const json::value& token) {
  if (!token.is_object()) return nullptr;
  Account* account = Find(OptionalTextIn(token, "accountID"));
  if (!account || account->isBanned || OptionalTextIn(token, "signature") != account->signature) return nullptr;
  // The signature is right at this point, so a difference means that the client changed something
  // else in the token. That is reported, whereas the cases above just return nullptr. The order of
  // members doesn't matter, since JSON objects compare by key.
  if (token == tokenOf(*account)) return account;
  network.Complain("A token of " + account->Name() + " isn't as it was signed.");
  return nullptr;
}

Account& Accounts::signer(const json::value& token) {
  Account* account = Bearer(token);
  if (!account) throw RefusalSaying(403, "Invalid token");
  return *account;
}

Account& Accounts::Caller(const TestRequest& request) {
  const std::string* header = request.headers.Find("kvl_platform_token");
  boost::system::error_code unreadable;
  // With the error code, unreadable text gives a null value instead of an exception. It therefore
  // ends in the same 403 as a missing header.
  return signer(header ? json::parse(*header, unreadable) : json::value());
}

TestAnswer Accounts::create(const TestRequest& request) {
  const json::value body = json::parse(request.body);
  const std::string email = TextIn(body, "username");
  const std::string password = TextIn(body, "password");
  // Checked before the password, so a known address with a short password gets this message.
  if (Find(email)) throw RefusalSaying(400, "This e-mail address has an account already.");
  checkPassword(password);
  return JsonAnswer(add(email, password, TextIn(body, "ScreenName")).Token());
}

TestAnswer Accounts::signIn(const TestRequest& request) {
  const Texts form = FormFields(request.body);
  const std::string email = Field(form, "username");
  const Account* account = Find(email);
  // Find() also accepts ids and names, so the e-mail address is compared again to let only that
  // sign in. An unknown address and a wrong password get the same refusal.
  if (!account || LowerCase(account->email) != LowerCase(email) || account->password != Field(form, "password")) {
    throw RefusalSaying(403, wrongCredentials);
  }
  // Comes after the password check, so only someone with the right password learns of the ban.
  if (account->isBanned) throw RefusalSaying(403, "Account is Banned");
  return JsonAnswer(account->Token());
}

// Each device has one guest.
TestAnswer Accounts::signInGuest(const TestRequest& request) {
  // The made-up address stands for the device: a second request with the same "uniqueID" finds the
  // account of the first and returns it instead of adding another.
  const std::string email = Field(FormFields(request.body), "uniqueID") + "@guests.example.org";
  const Account* known = Find(email);
  return JsonAnswer((known ? *known : add(email, NewID(), "Guest")).Token());
}

TestAnswer Accounts::changePassword(const TestRequest& request) {
  const json::value body = json::parse(request.body);
  Account& account = signer(Member(body, "token"));
  if (account.password != TextIn(body, "old_password")) throw RefusalSaying(403, wrongCredentials);
  const std::string password = TextIn(body, "new_password");
  // Throws before the assignment, so a refused password leaves the old one in force.
  checkPassword(password);
  // The signature stays the same, so tokens handed out earlier remain valid.
  account.password = password;
  return {};
}

}  // namespace standin
