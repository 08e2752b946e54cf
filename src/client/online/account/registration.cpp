/*
 * Creates an account with the account service and turns the answer into an outcome with error
 * details. Without a network it settles at once and sends nothing. Otherwise it posts the form and
 * settles with the response, then reports the new account to analytics or fills errorDetails from
 * the refusal.
 */
#include "client/online/account/registration.h"

#include <memory>

#include "client/core/app/device_identifier.h"
#include "client/core/logging/foreign_text.h"
#include "client/online/account/password_requests.h"
#include "client/online/web/web_request.h"
#include "foundation/analytics/analytics.h"
#include "foundation/messages/platform_token.h"
#include "platform/device/device.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::online {
namespace {

void reportAccountCreated(const std::string& answer) {
  PlatformToken token;
  // The answer is parsed only for the account ID. The result isn't checked, so the event is logged
  // even if parsing fails.
  JSON::TryDeserialize(answer, token);
  const DeviceFacts& device = Device::Main().facts;
  Value::Map data;
  data["device_id"] = DeviceUniqueIdentifier::ID();
  data["device_type"] = device.type;
  data["occured"] = Clock::Main().LocalMilliseconds();
  data["client_platform"] = device.platform;
  data["account_id"] = token.accountID;
  AnalyticsSingleton::GetManager().LogAnalyticsMessage(
      std::make_shared<BaseAnalyticsMessage>("AccountCreated", std::move(data)));
}

}  // namespace

// clang-format off
DESCRIBE_RECORD(RegistrationResponseError, void,
                MEMBER(Code, "Code"),
                MEMBER(Text, "Text"),
                MEMBER(LocKey, "LocKey"),
                MEMBER(InfoUrl, "InfoUrl"))
// clang-format on

Steps<Wait> RegisterNewPlatformAccount::send() {
  // Leaves before anything is posted, so the details set here are final and the fallback for Text
  // at the end isn't reached.
  if (Device::Main().Network() == Reachability::None) {
    errorDetails = {.Code = 408, .LocKey = "dialogmessages.registration.noInternet"};
    co_return settle(errorDetails->Code);
  }
  const OrderedMap<std::string, std::string> body{{"FullName", request.Fullname},
                                                  {"username", request.Username},
                                                  {"password", request.Password.Reveal()},
                                                  {"ScreenName", request.ScreenName},
                                                  {"Language", EnumUtil::ToString(language)}};
  // The query asks for JSON only if getErrorDetails is set; the same flag decides below whether
  // the body of an error is parsed into errorDetails.
  const std::string address =
      request.PlatformUrl + "/account/v2/createaccount" + (getErrorDetails ? "?format=json" : "");
  const auto post = std::make_shared<SubmitWWWPostingJSON>(address, JSON::ToJSON(body));
  co_yield post;

  const WebResponseData& response = post->Response();
  settle(response);
  if (response.Success()) {
    reportAccountCreated(response.Text());
  } else if (response.Code == 400) {
    // This branch precedes the JSON one, so with code 400 the whole body becomes LocKey, whatever
    // getErrorDetails says.
    errorDetails = {.Code = response.Code, .LocKey = response.Text()};
  } else if (getErrorDetails && response.HasHttpError() && !JSON::TryDeserialize(response.Text(), errorDetails)) {
    // The body is only logged for an HTTP error. The body of a successful response is never logged, even if it arrived
    // incomplete, because it contains the user's token.
    LogError("Failed to deserialize registration error details {} from endpoint {}.", ForLog(response.Text()), address);
  }
  // Fills in Text where the steps above left it empty. For example, code 400 with the body
  // {"Message":"Name taken"} keeps that whole body as LocKey and gets the Text "Name taken".
  if (errorDetails && errorDetails->Text.empty()) errorDetails->Text = ReadErrorMessage(response.Text()).value_or("");
}

}  // namespace client::online
