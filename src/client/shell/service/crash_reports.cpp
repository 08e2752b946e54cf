/*
 * Feeds two ways of reporting with one secret per platform: the system's own crash reporter, and a
 * queue of handled errors that is posted over HTTP. SetupCrashReporting() picks the secret and
 * hands it to both. From then on, handleError() turns a reported error into JSON and appends it to
 * `unsent`, and postAll() empties that queue one request at a time.
 */
#include "client/shell/service/crash_reports.h"

#include <fmt/chrono.h>

#include <ctime>
#include <stdexcept>
#include <utility>

#include "client/core/app/device_identifier.h"
#include "client/core/localization/text_localization.h"
#include "client/online/account/account_provider.h"
#include "client/online/web/client_version.h"
#include "client/online/web/web_request.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/finder.h"
#include "foundation/json/value.h"
#include "foundation/util/text.h"
#include "platform/device/device.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"

namespace client::shell {
namespace {

// The name of a platform in crash reports, and the secret key that the game needs on this platform to send them.
struct ReportedSystem {
  std::string name, secret;
};

ReportedSystem thisSystem() {
  switch (Device::Main().facts.platform) {
    case PlatformKind::MacOS:
      return {"MacOS", Prefs().MacAppSecret.Get()};
    case PlatformKind::Windows:
      return {"Windows", Prefs().WindowsAppSecret.Get()};
    case PlatformKind::IOS:
      return {"iOS", Prefs().IOSAppSecret.Get()};
    case PlatformKind::Android:
      return {"Android", Prefs().AndroidAppSecret.Get()};
    case PlatformKind::UniversalWindows:
      return {"UWP", Prefs().UWPAppSecret.Get()};
    default:
      // Both strings are empty on other platforms, which SetupCrashReporting() takes as a missing
      // secret.
      return {};
  }
}

Value::Map reportedDevice() {
  const std::string system = thisSystem().name;
  return {{"appVersion", ClientVersion::Main().Version},
          {"sdkName", "custom." + system},
          {"sdkVersion", "0"},
          {"osName", system},
          {"osVersion", Device::Main().facts.operatingSystem},
          {"model", Device::Main().facts.model},
          {"locale", TextLocalization::ToIETF(TextLocalization::CurrentLocale)}};
}

std::string reportedUser() {
  const auto* accounts = Finder::TryFind<AccountProvider>();
  // An error can occur before the account is there or ready, so its name is only read after both
  // checks.
  const std::string name = accounts && accounts->Initialized() ? accounts->Account().Username() : "";
  return name.empty() ? "Unknown" : name;
}

}  // namespace

void SetupCrashReporting() {
  const std::string secret = thisSystem().secret;
  if (secret.empty()) return;
  // Throws if the service isn't there, and then the system's reporter isn't started either.
  Finder::FindOrThrow<CrashReportReporter>().Initialize(secret);
  Device::Main().bridge.crashReports->Start(secret);
}

void CrashReportReporter::Initialize(std::string errorLogAppSecret) {
  // A secret that isn't empty doubles as the mark that this method has run, so callers must not
  // pass an empty one. A second handler would queue each error twice.
  if (!appSecret.empty()) throw std::logic_error("The crash reporter is already initialized.");
  appSecret = std::move(errorLogAppSecret);
  // The handler captures `this`, which is why the subscription is kept in a field and given up in
  // onDestroy().
  if (auto* errors = Finder::TryFind<ClientErrorReporter>())
    reports = errors->RegisterErrorHandler([this](const ClientErrorReporter::Report& report) { handleError(report); });
}

void CrashReportReporter::handleError(const ClientErrorReporter::Report& report) {
  if (Prefs().NotificationURL.Get().empty()) return;
  const std::time_t now = Clock::Main().UtcMilliseconds() / 1000;
  const Value::Map exception{
      {"type", "Exception"},
      {"message", report.errorMessage},
      {"stackTrace", Without(report.stackTrace + " ADDITIONAL INFO: " + report.additionalInfo, "\n")}};
  const Value::Map item{
      {"type", "handledError"},       {"timestamp", fmt::format("{:%Y-%m-%dT%H:%M:%S}Z", fmt::gmtime(now))},
      {"id", Guid::New().ToString()}, {"device", reportedDevice()},
      {"userId", reportedUser()},     {"exception", exception}};
  // The report is turned into text right away, so its time, user and device are those of the
  // error, even if it is posted much later.
  unsent.push_back(JSON::ToJSON(Value::Map{{"logs", Value::List{Value(item)}}}));
  // A routine that is still running picks up the new entry by itself, because its loop looks at
  // the queue again after each post. A second one beside it would post the same front entry again.
  if (posting.Ended()) posting = Start(postAll());
}

// Doesn't use KvlWebRequestCommand, because that logs an error if it fails. That error would cause another report, and
// so on.
Steps<Wait> CrashReportReporter::postAll() {
  // The entry stays at the front while it is being posted, and is then removed whatever the
  // result, so a failed post can't hold up the later reports.
  for (; !unsent.empty(); unsent.pop_front()) {
    const HttpTransfer transfer({.method = "POST",
                                 .address = Prefs().NotificationURL.Get() + "customreport",
                                 .headers = {{"Content-Type", "application/json"},
                                             {"app-secret", appSecret},
                                             {"install-id", DeviceUniqueIdentifier::ID()}},
                                 .body = unsent.front(),
                                 .timeout = KvlWebRequestCommand::DefaultTimeoutSeconds});
    co_yield transfer.Finished();
  }
}

void TriggerTestCrash::onStart() { Device::Main().bridge.crashReports->CrashForTest(); }

DESCRIBE_RECORD(CrashReportReporter, void)

void RegisterCrashReports() { components::Register<CrashReportReporter>(); }

}  // namespace client::shell
