#pragma once

#include <exception>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "client/online/account/account_provider.h"
#include "client/online/web/web_request.h"
#include "foundation/commands/failable.h"
#include "platform/device/bridge.h"

// Commands that request a token from the account service.
namespace client::online {

// HTTP statuses of the account service's answers, and UnknownError. Others may occur as well.
VORN_ENUM(ApiStatus, Success = 200, BadRequest = 400, EmailNotVerified = 401, Forbidden = 403, Unreachable = 404,
          Timeout = 408, InternalServerError = 500, ServiceUnavailable = 503, UnknownError = 1);

// The account service's explanation of a refusal.
struct AuthResponseError : std::exception {
  int Code = 0;
  std::string Text;
  // The localization key of a text for the user, and the address of a page with more information.
  std::string LocKey;
  std::string InfoUrl;

  const char* what() const noexcept override { return Text.c_str(); }
  RECORD(AuthResponseError);
};

// Requests a token, but doesn't sign in with it.
class GetPlatformTokenBase : public IFailable {
 public:
  static constexpr const char* PlatformAccountBannedUnlocalizedResponse = "Account is banned.";

  // Succeeds if a token has arrived. If the service refuses and explains why, returns its HTTP status, or 403 if the
  // account is banned. Without a readable response, returns -1. Throws if the command hasn't completed.
  ErrorInfo Status() const override;

  // Returns the HTTP status of the answer, even if its body can't be read; 0 if no answer came, and
  // KvlWebRequestCommand::NetworkError without a network.
  int ResponseCode() const { return request->Completed() ? request->Response().Code : 0; }
  std::string ResponseText() const { return request->Completed() ? request->Response().Text() : ""; }
  bool IsPage() const { return request->Completed() && request->Response().IsPage(); }
  const std::optional<AuthResponseError>& ResponseError() const { return responseError; }
  // Returns nullptr after a failure.
  const PlatformTokenPtr& Token() const { return token; }

 protected:
  explicit GetPlatformTokenBase(std::shared_ptr<KvlWebRequestCommand> request) : request(std::move(request)) {}

 private:
  Steps<Wait> execute() override;
  ErrorInfo read(const WebResponseData& response);

  const std::shared_ptr<KvlWebRequestCommand> request;
  std::optional<ErrorInfo> status;
  std::optional<AuthResponseError> responseError;
  PlatformTokenPtr token;
};

class GetPlatformTokenWithForm : public GetPlatformTokenBase {
 public:
  GetPlatformTokenWithForm(std::string url, const HttpForm& form)
      : GetPlatformTokenBase(std::make_shared<HttpPostRequest>(std::move(url), form)) {}
};

// `json` is an object with whatever the service asks for.
class GetPlatformTokenWithJSONPost final : public GetPlatformTokenBase {
 public:
  GetPlatformTokenWithJSONPost(std::string url, std::string json)
      : GetPlatformTokenBase(std::make_shared<SubmitWWWPostingJSON>(std::move(url), std::move(json))) {}
};

class GetPlatformToken final : public GetPlatformTokenWithForm {
 public:
  // The device's identifier is sent only when there is one.
  GetPlatformToken(std::string url, const std::string& username, const Secret& password,
                   const std::string& deviceID = "");
};

// Requests a token for the guest account that the service keeps for a device whose user has no account.
class GetGuestPlatformToken final : public GetPlatformTokenWithForm {
 public:
  GetGuestPlatformToken(std::string url, const std::string& uniqueDeviceIdentifier);
};

// Requests a token for the account that belongs to a player of the app store's game service.
class GetGooglePlayPlatformToken final : public GetPlatformTokenWithForm {
 public:
  GetGooglePlayPlatformToken(std::string url, const GameService::Player& player,
                             const std::string& uniqueDeviceIdentifier);
};

// The command that AccountProvider::In() returns. Requests a token, signs in with it, and remembers the credentials and
// the token. Does nothing if somebody is signed in already.
//
// A failure has the status of the answer, or KvlWebRequestCommand::NetworkError if none came. ErrorInfo::Exception is
// the AuthResponseError, if there is one. After a 403, ErrorInfo::Message is the body of the answer. An answer is
// ignored if somebody has signed in or out meanwhile.
class AuthenticatePlatformNoSession final : public IFailable {
 public:
  // `platformAuthURL` is the complete address, which ends in "/account/v2/userpassauth". With `anew`, a token is
  // requested even if somebody is signed in.
  AuthenticatePlatformNoSession(std::string platformAuthURL, Credentials credentials, bool anew = false)
      : platformAuthURL(std::move(platformAuthURL)), credentials(std::move(credentials)), anew(anew) {}

  ErrorInfo Status() const override { return error; }
  // Returns whether the account service itself has refused the credentials and explained why. Other failures may be
  // temporary.
  bool Refused() const { return refused; }

 private:
  Steps<Wait> execute() override;

  const std::string platformAuthURL;
  const Credentials credentials;
  const bool anew;
  ErrorInfo error;
  bool refused = false;
};

}  // namespace client::online
