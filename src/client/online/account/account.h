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

// The account that a token stands for, with its screen name if the token has one.
SerializableAccount ToSerializableAccount(const PlatformToken& token);

using PlatformTokenPtr = std::shared_ptr<PlatformToken>;

// Whether there is a token that names an account and is signed.
bool IsValid(const PlatformTokenPtr& token);

// The id that a service has written as a text; none when the text is no id.
AccountID AccountIDOf(std::string_view text);

// "Bob" of "Bob+1234": what stands before the last "+", or all of it.
std::string StripFriendCode(std::string_view screenName);

// The account of the person who is signed in. Each change is a step of its version.
class AccountComponent : public AttributeDataComponent {
 public:
  explicit AccountComponent(const SerializableAccount& account)
      : accountID(account.accountID), username(account.username), attributes(account.attributes) {}

  foundation::AccountID AccountID() const { return accountID; }
  const std::string& Username() const { return username; }
  const ReadOnlyAttributes& Attributes() const { return attributes; }
  const IAttribute* FindAttribute(int key) const override { return attributes.FindAttribute(key); }
  std::uint64_t Version() const override { return version; }

  // The same name is no change.
  void UpdateUsername(const std::string& name);
  // Those that aren't mentioned stay.
  void UpdateWith(const ReadOnlyAttributes& changed);
  void Remove(const IAttributeDefinition& definition);

 private:
  foundation::AccountID accountID;
  std::string username;
  MutableAttributes attributes;
  std::uint64_t version = 1;
};

}  // namespace client::online
