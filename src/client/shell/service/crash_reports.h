#pragma once

#include <deque>
#include <string>

#include "client/core/logging/error_reporter.h"
#include "client/shell/shell.h"
#include "platform/scene/components.h"

namespace client::shell {

// For start-up: hands the secret that the configuration has for this kind of device to the system's reporter of
// crashes, and to the CrashReportReporter. Without one, neither reports anything.
void SetupCrashReporting();

// The service that posts the reports of the ClientErrorReporter to the notification service, one after the other. One
// that fails is lost.
class CrashReportReporter final : public Component {
 public:
  // From now on it reports. Throws the second time.
  void Initialize(std::string errorLogAppSecret);

  RECORD(CrashReportReporter);

 private:
  void onDestroy() override { reports.reset(); }
  void handleError(const ClientErrorReporter::Report& report);
  Steps<Wait> postAll();

  std::string appSecret;
  Subscription reports;
  // As JSON.
  std::deque<std::string> unsent;
  RoutineHandle posting;
};

// Has the system's reporter make a crash to report, as soon as this starts. A device without one goes on.
class TriggerTestCrash final : public Component {
  void onStart() override;
};

void RegisterCrashReports();

}  // namespace client::shell
