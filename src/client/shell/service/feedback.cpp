#include "client/shell/service/feedback.h"

#include <memory>
#include <utility>

#include "client/core/app/device_identifier.h"
#include "client/core/logging/device_log.h"
#include "client/online/account/account_provider.h"
#include "client/online/account/login_prefs.h"
#include "client/online/web/client_version.h"
#include "client/online/web/server_version.h"
#include "client/online/web/web_request.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/finder.h"
#include "platform/device/device.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::shell {
namespace {

// Time limits in seconds. The report includes the server's version, which is requested first. If it doesn't arrive
// within `patienceForVersion`, the report is sent without it.
//
// If the server doesn't react at all, everything together fails after `patienceForSilence`. While data is being sent,
// the report may take longer, up to `patienceForReport`: it can include a log, and the connection may be slow.
constexpr double patienceForReport = 120, patienceForSilence = 10, patienceForVersion = 3;

void addSender(Value::Map& report, const std::string& email) {
  const PlatformTokenPtr sender = AccountProvider::Token();
  if (!sender) {
    report["email"] = email.empty() ? "Guest" : email;
    return;
  }
  if (const std::string name = sender->ScreenName(); !name.empty()) report["screenName"] = name;
  if (const std::string code = sender->FriendCode(); !code.empty()) report["screenNameID"] = code;
  report["accountID"] = AccountProvider::ID();
  report["email"] = LoginPrefs().RememberedUser.Get();
}

std::string writeReport(const Feedback& feedback, const std::string& serverVersion) {
  Value::Map report = feedback.additionalData;
  report["text"] = feedback.text;
  report["model"] = Device::Main().facts.model;
  report["os"] = Device::Main().facts.operatingSystem;
  report["version"] = ClientVersion::Main().Version;
  report["serverVersion"] = serverVersion;
  report["deviceID"] = DeviceUniqueIdentifier::ID();
  report["feedbackType"] = feedback.type;
  addSender(report, feedback.email);
  // If the log can't be read, the report is sent without it.
  if (auto* logs = Finder::TryFind<DeviceOutputLogProvider>(); logs && feedback.sendLogs)
    CatchAndLog([&] {
      if (const std::string log = logs->TryRetrieveLogs(); !log.empty()) report["outputLogs"] = JSON::URLEncode(log);
    });
  return JSON::ToJSON(report);
}

}  // namespace

DESCRIBE_RECORD(Feedback, void, MEMBER(text, "text"), MEMBER(email, "email"), MEMBER(sendLogs, "sendLogs"))

SendFeedback::SendFeedback(Feedback feedback) : ChangeRequest(patienceForReport), feedback(std::move(feedback)) {}

Steps<Wait> SendFeedback::send() {
  if (Prefs().NotificationURL.Get().empty()) co_return settle(NoServiceSetUp);
  const std::string name = ClientVersion::Main().Client;
  const double start = Clock::Main().RealTime();
  const auto serverVersion = std::make_shared<std::string>("unknown");
  co_yield ServerVersion::GetCurrentServerVersionThen(
      Prefs().GameURL.Get(), name, [serverVersion](const std::string& version) { *serverVersion = version; }) |
      WithTimeLimit(patienceForVersion);

  const auto post = std::make_shared<KvlWebRequestCommand>(HttpRequest{
      .method = "POST",
      .address = Prefs().NotificationURL.Get() + "submitfeedback?client=" + name,
      .headers = {{"Content-Type", "application/json"}, {"X-API-Key", Prefs().FeedbackNotificationAPIKey.Get()}},
      .body = writeReport(feedback, *serverVersion),
      .timeout = start + patienceForSilence - Clock::Main().RealTime()});
  co_yield post;
  settle(post->Response());
}

}  // namespace client::shell
