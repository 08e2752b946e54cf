#include "client/online/account/token_store.h"

#include <filesystem>
#include <stdexcept>
#include <system_error>
#include <utility>

#include "client/core/settings/secrets.h"
#include "platform/device/device.h"
#include "platform/storage/files.h"
#include "runtime/log.h"

namespace client::online {
namespace {

PlatformTokenPtr currentToken;
PlatformTokenPtr storedToken;
std::uint64_t tokenChanges = 0;

std::filesystem::path tokenFile() { return Device::Main().persistentFolder / "token.json"; }

}  // namespace

const PlatformTokenPtr& TokenStore::Token() { return currentToken; }
const PlatformTokenPtr& TokenStore::LocalToken() { return storedToken; }
std::uint64_t TokenStore::TokenVersion() { return tokenChanges; }

Secret TokenStore::TokenString() { return currentToken ? JSON::ToJSON(*currentToken) : ""; }
HttpHeaders TokenStore::TokenHeader() { return {{"kvl_platform_token", TokenString().Reveal()}}; }
std::string TokenStore::LocalAccountID() { return currentToken ? currentToken->accountID : ""; }

void TokenStore::SetToken(PlatformTokenPtr token) {
  if (token == currentToken) return;
  ++tokenChanges;
  currentToken = storedToken = std::move(token);
  if (currentToken)
    files::Write(tokenFile(), EncryptionSettings::Encrypt(TokenString().Reveal()));
  else
    std::filesystem::remove(tokenFile());
}

void TokenStore::readTokenFile() {
  ++tokenChanges;
  std::error_code ignored;
  if (!std::filesystem::exists(tokenFile(), ignored)) return;
  try {
    storedToken = JSON::Parse<PlatformTokenPtr>(EncryptionSettings::Decrypt(files::Read(tokenFile())));
  } catch (const std::exception&) {
    // The reason isn't told: it may quote the token.
    LogWarning("The stored token can't be read, and is deleted.");
    std::filesystem::remove(tokenFile(), ignored);
  }
}

void TokenStore::forgetToken() {
  ++tokenChanges;
  currentToken = storedToken = nullptr;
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
  return std::string(screenName.substr(0, screenName.rfind('+')));
}

}  // namespace client::online
