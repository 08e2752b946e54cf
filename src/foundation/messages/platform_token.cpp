#include "foundation/messages/platform_token.h"

namespace foundation {

// clang-format off
DESCRIBE_RECORD(PlatformAttributes, void,
                MEMBER(clientAttributes, "client"))
DESCRIBE_RECORD(PlatformToken, void,
                MEMBER(accountID, "accountID"),
                MEMBER(username, "username"),
                MEMBER(timestamp, "timestamp"),
                MEMBER(ipAddress, "ipAddress"),
                MEMBER(attributes, "attributes"),
                MEMBER(signature, "signature"))
// clang-format on

namespace {

std::string textOf(const Value::Map& attributes, std::string_view name) {
  const Value* value = attributes.Find(name);
  if (!value) return "";
  if (const int* number = value->As<int>()) return std::to_string(*number);
  const std::string* text = value->As<std::string>();
  return text ? *text : "";
}

}  // namespace

// These functions leave out what the token doesn't contain. For example, Username() returns only the screen name if
// there is no friend code.
std::string PlatformToken::ScreenName() const { return textOf(attributes.clientAttributes, "ScreenName"); }

std::string PlatformToken::FriendCode() const { return textOf(attributes.clientAttributes, "ScreenNameID"); }

std::string PlatformToken::Username() const {
  const std::string name = ScreenName();
  const std::string code = FriendCode();
  return name.empty() || code.empty() ? name : name + "+" + code;
}

}  // namespace foundation
