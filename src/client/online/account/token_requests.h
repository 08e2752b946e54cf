#pragma once

#include <exception>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "client/online/account/token_store.h"
#include "client/online/web/web_request.h"
#include "foundation/commands/failable.h"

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
class GetPlatformToken final : public IFailable {
 public:
  static constexpr const char* PlatformAccountBannedUnlocalizedResponse = "Account is banned.";

  // The device's identifier is sent only when there is one.
  GetPlatformToken(std::string url, const std::string& username, const Secret& password,
                   const std::string& deviceID = "");

  // A refusal that the service explains has the status of its answer, and a ban 403; whatever can't be understood, and
  // no answer, -1. Throws before the command has ended.
  ErrorInfo Status() const override;

  // The status of the answer, whatever was made of its body; KvlWebRequestCommand::NetworkError without a network.
  int ResponseCode() const { return request->Completed() ? request->Response().Code : 0; }
  std::string ResponseText() const { return request->Completed() ? request->Response().Text() : ""; }
  const std::optional<AuthResponseError>& ResponseError() const { return responseError; }
  // None after a failure.
  const PlatformTokenPtr& Token() const { return token; }

 private:
  Steps<Wait> execute() override;
  ErrorInfo read(const WebResponseData& response);

  const std::shared_ptr<KvlWebRequestCommand> request;
  std::optional<ErrorInfo> status;
  std::optional<AuthResponseError> responseError;
  PlatformTokenPtr token;
};

// The login of the menus: asks for a token unless a valid one is held, and makes it current.
//
// A failure has the status of the answer, KvlWebRequestCommand::NetworkError when none came, and the AuthResponseError
// as its exception if there is one; a 403 also has the body as its message. A 200 succeeds whatever its body is, so the
// caller looks at the token afterwards.
class AuthenticatePlatformNoSession final : public IFailable {
 public:
  // The address is the whole one, which ends in "/account/v2/userpassauth".
  AuthenticatePlatformNoSession(std::string platformAuthURL, std::string username, Secret password)
      : platformAuthURL(std::move(platformAuthURL)), username(std::move(username)), password(std::move(password)) {}

  ErrorInfo Status() const override { return error; }

 private:
  Steps<Wait> execute() override;

  const std::string platformAuthURL;
  const std::string username;
  const Secret password;
  ErrorInfo error;
};

}  // namespace client::online
