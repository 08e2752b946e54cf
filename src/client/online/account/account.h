#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/core/data/attribute_data_component.h"
#include "client/online/online.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"

namespace foundation {
struct PlatformToken;
}

namespace client::online {

// An account as messages carry it.
struct SerializableAccount {
  std::string username;
  AccountID accountID;
  SerializableAttributes attributes;

  RECORD(SerializableAccount);
};

// Returns the account that the token belongs to, with its screen name if the token has one.
SerializableAccount ToSerializableAccount(const PlatformToken& token);

using PlatformTokenPtr = std::shared_ptr<PlatformToken>;

// Returns false for nullptr, and for a token without an account or a signature.
bool IsValid(const PlatformTokenPtr& token);

// Parses an ID that a service has sent as text. Returns an empty ID if it isn't valid.
AccountID AccountIDOf(std::string_view text);

// Returns "Bob" for "Bob+1234": the part before the last "+", or the whole name without one.
std::string StripFriendCode(std::string_view screenName);

// The account of the person who is signed in. Each change raises its version.
class AccountComponent : public AttributeDataComponent {
 public:
  explicit AccountComponent(const SerializableAccount& account)
      : accountID(account.accountID), username(account.username), attributes(account.attributes) {}

  foundation::AccountID AccountID() const { return accountID; }
  const std::string& Username() const { return username; }
  const ReadOnlyAttributes& Attributes() const { return attributes; }
  const IAttribute* FindAttribute(int key) const override { return attributes.FindAttribute(key); }
  std::uint64_t Version() const override { return version; }

  // Does nothing if the name is the same.
  void UpdateUsername(const std::string& name);
  // Sets the attributes in `changed`, and keeps all others.
  void UpdateWith(const ReadOnlyAttributes& changed);
  void Remove(const IAttributeDefinition& definition);

 private:
  foundation::AccountID accountID;
  std::string username;
  MutableAttributes attributes;
  std::uint64_t version = 1;
};

}  // namespace client::online
