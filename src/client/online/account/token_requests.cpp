#include "client/online/account/token_requests.h"

#include <initializer_list>
#include <stdexcept>

#include "client/core/app/device_identifier.h"
#include "client/core/logging/foreign_text.h"
#include "client/online/account/login_prefs.h"
#include "runtime/log.h"

namespace client::online {
namespace {

HttpForm formOf(std::initializer_list<std::pair<const char*, std::string>> fields) {
  HttpForm form;
  for (const auto& [name, value] : fields) form.Add(name, value);
  return form;
}

HttpForm loginForm(const std::string& username, const Secret& password, const std::string& deviceID) {
  HttpForm form = formOf({{"username", username}, {"password", password.Reveal()}, {"format", "json"}});
  if (!deviceID.empty()) form.Add("deviceID", deviceID);
  return form;
}

}  // namespace

// clang-format off
DESCRIBE_RECORD(AuthResponseError, void,
                MEMBER(Code, "Code"),
                MEMBER(Text, "Text"),
                MEMBER(LocKey, "LocKey"),
                MEMBER(InfoUrl, "InfoUrl"))
// clang-format on

GetPlatformToken::GetPlatformToken(std::string url, const std::string& username, const Secret& password,
                                   const std::string& deviceID)
    : GetPlatformTokenWithForm(std::move(url), loginForm(username, password, deviceID)) {}

GetGuestPlatformToken::GetGuestPlatformToken(std::string url, const std::string& uniqueDeviceIdentifier)
    : GetPlatformTokenWithForm(std::move(url), formOf({{"uniqueID", uniqueDeviceIdentifier}, {"format", "json"}})) {}

GetGooglePlayPlatformToken::GetGooglePlayPlatformToken(std::string url, const GameService::Player& player,
                                                       const std::string& uniqueDeviceIdentifier)
    : GetPlatformTokenWithForm(std::move(url), formOf({{"gpID", player.id},
                                                       {"gpTicket", player.ticket},
                                                       {"gpName", player.name},
                                                       {"uniqueID", uniqueDeviceIdentifier},
                                                       {"format", "json"}})) {}

ErrorInfo GetPlatformTokenBase::Status() const {
  if (!status) throw std::logic_error("Command not completed");
  return *status;
}

Steps<Wait> GetPlatformTokenBase::execute() {
  co_yield request;
  status = read(request->Response());
}

ErrorInfo GetPlatformTokenBase::read(const WebResponseData& response) {
  if (request->Status().Code == KvlWebRequestCommand::NetworkError) return CoreErrors::UNEXPECTED_EXCEPTION;
  if (response.HasHttpError() && response.Text() == PlatformAccountBannedUnlocalizedResponse) {
    responseError.emplace().Code = static_cast<int>(ApiStatus::Forbidden);
    responseError->Text = response.Text();
    responseError->LocKey = "error.accounts.banned";
    return responseError->Code;
  }
  try {
    if (response.HasHttpError()) {
      responseError = JSON::Parse<AuthResponseError>(response.Text());
      return response.Code;
    }
    token = std::make_shared<PlatformToken>(JSON::Parse<PlatformToken>(response.Text()));
    return ErrorInfo::NONE;
  } catch (const std::exception&) {
    return std::current_exception();
  }
}

Steps<Wait> AuthenticatePlatformNoSession::execute() {
  const Ref<AccountProvider> accounts = &AccountProvider::Find();
  if (accounts->Token() && !anew) co_return;
  const std::uint64_t before = accounts->SignInNumber();
  const auto request = std::make_shared<GetPlatformToken>(platformAuthURL, credentials.Username, credentials.Password,
                                                          DeviceUniqueIdentifier::ID());
  co_yield request;
  if (!accounts || accounts->SignInNumber() != before) {
    error = CoreErrors::GENERIC_INTERRUPTION;
    co_return;
  }

  const int code = request->ResponseCode();
  const std::optional<AuthResponseError>& refusal = request->ResponseError();
  const std::exception_ptr reason = refusal ? std::make_exception_ptr(*refusal) : nullptr;
  LogInfo("token response code: {}", EnumUtil::ToString(static_cast<ApiStatus>(code)));
  switch (static_cast<ApiStatus>(code)) {
    case ApiStatus::Success:
      if (IsValid(request->Token())) {
        accounts->In(request->Token());
        accounts->Remember(credentials);
      } else {
        error = std::make_exception_ptr(std::runtime_error("Could not get token"));
      }
      break;
    case ApiStatus::UnknownError:
      error = CoreErrors::UNEXPECTED_EXCEPTION;
      break;
    case ApiStatus::Forbidden:
      LogInfo("Got Forbidden code: {}", refusal ? ForLog(refusal->Text) : "");
      error = request->IsPage() ? ErrorInfo(KvlWebRequestCommand::NetworkError)
                                : ErrorInfo(code, reason, request->ResponseText());
      break;
    default:
      // Without an answer there is no status, and 0 would read as a success.
      error = {code == 0 ? KvlWebRequestCommand::NetworkError : code, reason};
  }
  refused = refusal && (code == 401 || code == 403 || code == 426);
  if (refused && credentials.Username == LoginPrefs().RememberedUser.Get()) accounts->Forget(/*butName=*/true);
}

}  // namespace client::online
