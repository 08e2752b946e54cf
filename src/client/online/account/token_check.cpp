#include "client/online/account/token_check.h"

#include <memory>
#include <string>
#include <vector>

#include "client/online/account/account_provider.h"
#include "client/online/account/login_prefs.h"
#include "client/online/web/client_version.h"
#include "client/online/web/platform_notifications.h"
#include "client/online/web/web_request.h"

namespace client::online {
namespace {

// How long each service may send nothing, in seconds.
constexpr double patience = 10;

// Returns addresses for testing a token. Anybody with a valid one may read them.
std::vector<std::string> addressesOfUsers() {
  const std::string client = ClientVersion::Main().Client;
  std::vector<std::string> addresses;
  if (const std::string notices = LoginPrefs().NotificationURL.Get(); !notices.empty())
    addresses.push_back(notices + "get?client=" + client);
  if (const std::string progress = LoginPrefs().ChallengeURL.Get(); !progress.empty())
    addresses.push_back(progress + "progress?client=" + client);
  return addresses;
}

}  // namespace

Steps<Wait> ShowToken::execute() {
  const std::vector<std::string> addresses = addressesOfUsers();
  if (addresses.empty()) co_return;
  Verdict = TokenVerdict::Unclear;
  for (std::size_t place = 0; place < addresses.size(); ++place) {
    const auto request =
        std::make_shared<KvlWebRequestCommand>(HttpRequest{.address = addresses[place],
                                                           .headers = AccountProvider::TokenHeader(token),
                                                           .onlyReads = true,
                                                           .timeout = patience,
                                                           .longestAnswer = PlatformNotificationsSource::LongestList});
    co_yield request;
    const WebResponseData& answer = request->Response();
    if (answer.Success() && !answer.IsPage()) {
      Verdict = TokenVerdict::Taken;
      error = ErrorInfo::NONE;
      co_return;
    }
    if (answer.RefusesToken()) Verdict = TokenVerdict::Refused;
    error = answer.HasHttpError() && !answer.IsPage() ? answer.Code : KvlWebRequestCommand::NetworkError;
  }
}

}  // namespace client::online
