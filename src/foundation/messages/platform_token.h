#pragma once

#include <cstdint>
#include <string>

#include "foundation/json/value.h"

namespace foundation {

// A user as an entry of a list, such as the friends.
class IUserEntry {
 public:
  virtual ~IUserEntry() = default;
  virtual std::string AccountID() const = 0;
  // Returns the screen name with the friend code, which makes it unique: "Ada+1234".
  virtual std::string Username() const = 0;
  virtual std::string ScreenName() const = 0;
  virtual bool Online() const = 0;
};

struct PlatformAttributes {
  Value::Map clientAttributes;

  RECORD(PlatformAttributes);
};

// Proves to the online services who the user is. The account service creates and signs the token. The client keeps the
// token, sends it with its requests, and reads the user's names from it.
struct PlatformToken : IUserEntry {
  std::string accountID;
  std::string username;  // the name of the account, which people don't see
  std::int64_t timestamp = 0;
  std::string ipAddress;
  PlatformAttributes attributes;
  std::string signature;

  std::string AccountID() const override { return accountID; }
  std::string Username() const override;
  std::string ScreenName() const override;
  // Returns the code that distinguishes users with the same screen name: "1234". Empty if the token has none.
  std::string FriendCode() const;
  bool Online() const override { return true; }
  RECORD(PlatformToken);
};

}  // namespace foundation
