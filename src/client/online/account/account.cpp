/*
 * Turns platform tokens into account records, parses what services send as text, and updates the
 * signed-in account. Readers of an AccountComponent can notice a change by comparing version
 * numbers instead of attributes.
 */
#include "client/online/account/account.h"

#include <exception>
#include <optional>

#include "foundation/attributes/core_attributes.h"
#include "foundation/json/json.h"
#include "foundation/messages/platform_token.h"

namespace client::online {

SerializableAccount ToSerializableAccount(const PlatformToken& token) {
  MutableAttributes attributes;
  for (const TextKey* key : {&CoreAttributes::ScreenName, &CoreAttributes::ScreenNameID}) {
    const Value* value = token.attributes.clientAttributes.Find(key->Name());
    // A missing attribute is left out, whereas one that isn't text is set without a value.
    if (!value) continue;
    const std::string* text = value->As<std::string>();
    attributes.SetAttribute(*key, text ? std::optional(*text) : std::nullopt);
  }
  // Requires a valid ID, because this constructor throws where AccountIDOf() would return an empty
  // ID.
  return {token.username, AccountID(token.accountID), std::move(attributes)};
}

bool IsValid(const PlatformTokenPtr& token) {
  return token && AccountIDOf(token->accountID) && !token->signature.empty();
}

AccountID AccountIDOf(std::string_view text) {
  try {
    return AccountID(text);
  } catch (const std::exception&) {
    return {};
  }
}

std::string StripFriendCode(std::string_view screenName) {
  // Only the last "+" counts, so "A+B+12" becomes "A+B".
  return std::string(screenName.substr(0, screenName.rfind('+')));
}

void AccountComponent::UpdateUsername(const std::string& name) {
  if (name == username) return;
  username = name;
  ++version;
}

void AccountComponent::UpdateWith(const ReadOnlyAttributes& changed) {
  attributes.UpdateWith(changed);
  // Raised even if the values are the same, unlike in UpdateUsername().
  ++version;
}

void AccountComponent::Remove(const IAttributeDefinition& definition) {
  attributes.ClearAttribute(definition);
  ++version;
}

// clang-format off
DESCRIBE_RECORD(SerializableAccount, void,
                MEMBER(username, "username"),
                MEMBER(accountID, "accountID"),
                MEMBER(attributes, "attributes"))
// clang-format on

}  // namespace client::online
