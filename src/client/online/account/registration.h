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
  // The key of a text for the user. For a 400 it is the whole body of the answer, whatever that holds.
  std::string LocKey;
  std::string InfoUrl;

  RECORD(RegistrationResponseError);
};

// Makes a new account. It signs nobody in.
class RegisterNewPlatformAccount final : public CredentialsChange {
 public:
  // With `getErrorDetails` the service is asked to explain a refusal in JSON.
  // A failure has the status of the answer; 408 without a network or in time, and KvlWebRequestCommand::NetworkError
  // when no whole answer came.
  RegisterNewPlatformAccount(RegistrationRequest request, Locale language, bool getErrorDetails)
      : CredentialsChange(request.PlatformUrl, {request.Username, request.Password}),
        request(std::move(request)),
        language(language),
        getErrorDetails(getErrorDetails) {}

  // None after a success, and after a failure that nobody has explained.
  const std::optional<RegistrationResponseError>& ErrorDetails() const { return errorDetails; }

 private:
  Steps<Wait> send() override;

  const RegistrationRequest request;
  const Locale language;
  const bool getErrorDetails;
  std::optional<RegistrationResponseError> errorDetails;
};

}  // namespace client::online
