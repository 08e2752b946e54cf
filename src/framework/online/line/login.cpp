/*
 * Runs the two login dialogues as coroutines over a DroskSession. begin() announces the method and
 * starts the clock, next() fetches the server's answers, and finish() turns the last one into a
 * success or an error. begin() must come before next(), which measures against the deadline set
 * there.
 */
#include "framework/online/line/login.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/logging/foreign_text.h"
#include "foundation/json/json.h"
#include "platform/storage/cipher.h"

namespace framework::online {
namespace {

constexpr double patience = 30;

}  // namespace

bool SessionLogin::begin() {
  if (!std::ranges::count(session->ValidAuthTypes, authType)) {
    refuse(authType + " is not in ValidAuthTypes");
    return false;
  }
  const auto request = std::make_shared<outgoing::StartAuthentication>();
  request->authType = authType;
  session->Write(request);
  deadline = Clock::Main().RealTime() + patience;
  return true;
}

// Only AuthenticationFailed counts as a refusal. After an AuthenticationError, an unexpected
// message or no answer, Refused() stays false, so the caller may try again.
void SessionLogin::finish() {
  if (auto success = std::dynamic_pointer_cast<AuthenticationSuccessful>(answer))
    session->Authentication = std::move(success);
  else if (const auto failure = std::dynamic_pointer_cast<AuthenticationFailed>(answer))
    refuse(ForLog(failure->reason.DisplayText()));
  else if (const auto fault = std::dynamic_pointer_cast<AuthenticationError>(answer))
    failWith(ForLog(fault->reason.DisplayText()));
  else
    failWith(answer ? "Unexpected response: " + answer->ToString() : "Disconnected while waiting for an answer");
}

void SessionLogin::failWith(const std::string& text) { error = std::make_exception_ptr(std::runtime_error(text)); }

void SessionLogin::refuse(const std::string& text) {
  failWith(text);
  refused = true;
}

Steps<Wait> AuthenticatePlatform::execute() {
  const PlatformTokenPtr token = AccountProvider::Token();
  // A missing token is a failure but not a refusal, since one may still turn up.
  if (!token) co_return failWith("Invalid Authentication Token");
  if (!begin()) co_return;
  co_yield next<RequestAuthToken>();
  if (!answer) co_return finish();

  const auto proof = std::make_shared<outgoing::AuthenticateWithPlatformToken>();
  proof->accountData = token;
  session->Write(proof);
  // Waiting for the base class lets success, failure and error through alike, and drops unrelated
  // messages.
  co_yield next<AuthenticationResultMessage>();
  finish();
}

Steps<Wait> AuthenticateDigest::execute() {
  if (credentials.Password.Empty()) co_return refuse("Nobody knows the password");
  if (!begin()) co_return;
  co_yield next();
  // next() takes any message here, so a rejection at this step reaches finish() at once.
  if (!std::dynamic_pointer_cast<RequestedUsername>(answer)) co_return finish();

  const auto user = std::make_shared<outgoing::RequestSaltForUser>();
  user->username = credentials.Username;
  session->Write(user);
  co_yield next();
  const auto salt = std::dynamic_pointer_cast<DigestSalt>(answer);
  if (!salt) co_return finish();

  const auto proof = std::make_shared<outgoing::AuthenticateDigest>();
  proof->username = credentials.Username;
  // The digest is the SHA-1 of password, colon and salt in hex: "a" with the salt "b" hashes
  // "a:b".
  proof->digest = ToHex(HashOf(HashKind::SHA1, credentials.Password.Reveal() + ':' + salt->salt));
  session->Write(proof);
  co_yield next();
  finish();
}

}  // namespace framework::online
