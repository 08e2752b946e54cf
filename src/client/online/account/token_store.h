#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/online/online.h"
#include "foundation/messages/platform_token.h"
#include "foundation/util/secret.h"
#include "platform/net/http.h"

namespace client::online {

using PlatformTokenPtr = std::shared_ptr<PlatformToken>;

// The one token of the program, by which every service knows who is asking, and its enciphered copy in "token.json".
// The PlatformProvider is one, so `PlatformProvider::Token()` is the same thing; it reads the file when it wakes, and
// the token is forgotten when it goes.
//
//   KvlWebRequestCommand(HttpRequest{.address = address, .headers = TokenStore::TokenHeader()})
class TokenStore {
 public:
  // The current token, or none.
  static const PlatformTokenPtr& Token();
  // The one that was last written to the file or read from it, or none. It never becomes current by itself.
  static const PlatformTokenPtr& LocalToken();
  // The JSON text of the current token; empty without one.
  static Secret TokenString();
  // What a request that acts for the user carries: that text as "kvl_platform_token".
  static HttpHeaders TokenHeader();
  // The user's id as the social service writes it; empty without a token.
  static std::string LocalAccountID();
  // Another number after each change.
  static std::uint64_t TokenVersion();

  // Makes a token current and writes the file; none deletes it. The very object that is current already changes
  // nothing. Throws when the file can't be written, with the token current all the same.
  static void SetToken(PlatformTokenPtr token);

 protected:
  // A file that can't be read is logged and deleted.
  static void readTokenFile();
  // The file stays.
  static void forgetToken();
};

// Whether there is a token that names an account and is signed.
bool IsValid(const PlatformTokenPtr& token);

// The id that a service has written as a text; none when the text is no id.
AccountID AccountIDOf(std::string_view text);

// "Bob" of "Bob+1234": what stands before the last "+", or all of it.
std::string StripFriendCode(std::string_view screenName);

}  // namespace client::online
