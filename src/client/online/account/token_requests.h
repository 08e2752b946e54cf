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

// How a token is got from the account service.
namespace client::online {

// The status of its answer. Any other number may come as well.
VORN_ENUM(ApiStatus, Success = 200, BadRequest = 400, EmailNotVerified = 401, Forbidden = 403, Unreachable = 404,
          Timeout = 408, InternalServerError = 500, ServiceUnavailable = 503, UnknownError = 1);

// Why the account service refuses.
struct AuthResponseError : std::exception {
  int Code = 0;
  std::string Text;
  // The key of a text for the user, and a page that tells more.
  std::string LocKey;
  std::string InfoUrl;

  const char* what() const noexcept override { return Text.c_str(); }
  RECORD(AuthResponseError);
};

// One request for a token. It doesn't make that the current one.
class GetPlatformTokenBase : public IFailable {
 public:
  static constexpr const char* PlatformAccountBannedUnlocalizedResponse = "Account is banned.";

  // A refusal that the service explains has the status of its answer, and a ban 403; whatever can't be understood, and
  // no answer, -1. Throws before the command has ended.
  ErrorInfo Status() const override;

  // The status of the answer, whatever was made of its body; KvlWebRequestCommand::NetworkError without a network.
  int ResponseCode() const { return request->Completed() ? request->Response().Code : 0; }
  std::string ResponseText() const { return request->Completed() ? request->Response().Text() : ""; }
  bool IsPage() const { return request->Completed() && request->Response().IsPage(); }
  const std::optional<AuthResponseError>& ResponseError() const { return responseError; }
  // None after a failure.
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

// For the account that the service keeps for a device whose user has none.
class GetGuestPlatformToken final : public GetPlatformTokenWithForm {
 public:
  GetGuestPlatformToken(std::string url, const std::string& uniqueDeviceIdentifier);
};

// For the account that belongs to a player of the store.
class GetGooglePlayPlatformToken final : public GetPlatformTokenWithForm {
 public:
  GetGooglePlayPlatformToken(std::string url, const GameService::Player& player,
                             const std::string& uniqueDeviceIdentifier);
};

// What AccountProvider::In() runs: asks for a token unless one is held, signs in with that, and remembers it.
//
// A failure has the status of the answer, KvlWebRequestCommand::NetworkError when none came, and the AuthResponseError
// as its exception if there is one; a 403 also has the body as its message. An answer that comes after somebody else
// has signed in or out signs nobody in.
class AuthenticatePlatformNoSession final : public IFailable {
 public:
  // The address is the whole one, which ends in "/account/v2/userpassauth".
  // With `anew` it asks also while one is held.
  AuthenticatePlatformNoSession(std::string platformAuthURL, Credentials credentials, bool anew = false)
      : platformAuthURL(std::move(platformAuthURL)), credentials(std::move(credentials)), anew(anew) {}

  ErrorInfo Status() const override { return error; }
  // The account service itself doesn't want these credentials, and says why. All else may pass.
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
