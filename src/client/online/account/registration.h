#pragma once

#include <optional>
#include <string>
#include <utility>

#include "client/core/localization/locale.h"
#include "client/online/account/credentials_change.h"
#include "foundation/json/class_info.h"
#include "foundation/util/secret.h"

namespace client::online {

struct RegistrationRequest {
  // The base address of the account service.
  std::string PlatformUrl;
  std::string Fullname;
  // The e-mail address.
  std::string Username;
  Secret Password;
  std::string ScreenName;
};

struct RegistrationResponseError {
  int Code = 0;
  std::string Text;
  // The localization key of a text for the user. After a status of 400, this is the whole body of the answer, whatever
  // that contains.
  std::string LocKey;
  std::string InfoUrl;

  RECORD(RegistrationResponseError);
};

// Creates a new account, but doesn't sign in with it.
class RegisterNewPlatformAccount final : public CredentialsChange {
 public:
  // If `getErrorDetails` is true, the service is asked to explain a refusal in JSON. After a failure, Status() is one
  // of these:
  // - the HTTP status of the response
  // - 408 if there is no network, or if the response takes too long
  // - KvlWebRequestCommand::NetworkError if the connection failed before the whole response had arrived
  RegisterNewPlatformAccount(RegistrationRequest request, Locale language, bool getErrorDetails)
      : CredentialsChange(request.PlatformUrl, {request.Username, request.Password}),
        request(std::move(request)),
        language(language),
        getErrorDetails(getErrorDetails) {}

  // Returns nullopt after a success, and after a failure without an explanation.
  const std::optional<RegistrationResponseError>& ErrorDetails() const { return errorDetails; }

 private:
  Steps<Wait> send() override;

  const RegistrationRequest request;
  const Locale language;
  const bool getErrorDetails;
  std::optional<RegistrationResponseError> errorDetails;
};

}  // namespace client::online
