#pragma once

#include <cstdint>
#include <string>

#include "foundation/json/value.h"

namespace foundation {

// A person as lists show one.
class IUserEntry {
 public:
  virtual ~IUserEntry() = default;
  virtual std::string AccountID() const = 0;
  // The name with what makes it unique.
  virtual std::string Username() const = 0;
  virtual std::string ScreenName() const = 0;
  virtual bool Online() const = 0;
};

struct PlatformAttributes {
  Value::Map clientAttributes;

  RECORD(PlatformAttributes);
};

// Proves to the online services who the user is. The account service makes and signs it; the client keeps it, shows it
// with its requests, and reads the user's names from it.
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
  // What tells people of one screen name apart: "1234". Empty where the token doesn't say.
  std::string FriendCode() const;
  bool Online() const override { return true; }
  RECORD(PlatformToken);
};

}  // namespace foundation
