#pragma once

#include <deque>
#include <string>

#include "client/core/logging/error_reporter.h"
#include "client/shell/shell.h"
#include "platform/scene/components.h"

namespace client::shell {

// Called at start-up. Passes the secret that is configured for this platform to the system's crash reporter and to the
// CrashReportReporter. Without a secret, neither reports anything.
void SetupCrashReporting();

// The service that posts the reports of the ClientErrorReporter to the notification service, one after the other. A
// report that can't be posted is lost.
class CrashReportReporter final : public Component {
 public:
  // Starts reporting. Throws if it is called a second time.
  void Initialize(std::string errorLogAppSecret);

  RECORD(CrashReportReporter);

 private:
  void onDestroy() override { reports.reset(); }
  void handleError(const ClientErrorReporter::Report& report);
  Steps<Wait> postAll();

  std::string appSecret;
  Subscription reports;
  // The reports that haven't been posted yet, as JSON.
  std::deque<std::string> unsent;
  RoutineHandle posting;
};

// When this component starts, it crashes the program to test the system's crash reporter. It does nothing on a device
// without one.
class TriggerTestCrash final : public Component {
  void onStart() override;
};

void RegisterCrashReports();

}  // namespace client::shell
