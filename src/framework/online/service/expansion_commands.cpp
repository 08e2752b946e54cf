/*
 * Checks and downloads the expansion file in loops that make a new attempt after each temporary
 * failure. The combined command runs the check first and starts the download only if the check
 * fails, so its status comes from the last of the two that ran. The check and the download differ
 * in which error codes end their loops.
 */
#include "framework/online/service/expansion_commands.h"

#include <algorithm>
#include <system_error>

#include "runtime/log.h"

namespace framework::online {
namespace {

using Codes = DownloadObbErrorCodes;

// In seconds.
constexpr double pauseBetweenAttempts = 1;
// Has to be a constant expression, because isVerdict() uses it as a case label.
constexpr int forbidden = Codes::DOWNLOAD_PREFIX + 403;

// Returns whether `code` means that the expansion file is missing or wrong, or that the server denies access to it.
bool isVerdict(int code) {
  switch (code) {
    case AssertObbErrorCodes::LOCAL_OBB_DOES_NOT_EXIST:
    case AssertObbErrorCodes::LOCAL_OBB_PARTIAL_DOWNLOAD:
    case AssertObbErrorCodes::LOCAL_OBB_TOO_LARGE:
    case Codes::LOCAL_OBB_CHECKSUM_MISMATCH:
    case forbidden:
      return true;
    default:
      return false;
  }
}

// Returns whether the download gives up. A wrong checksum or denied access ends the check too, but
// the storage errors end only the download.
bool isFinal(int code) {
  return code == Codes::STORAGE_INSUFFICIENT || code == Codes::LOCAL_OBB_CHECKSUM_MISMATCH ||
         code == Codes::EXTERNAL_STORAGE_NOT_AVAILABLE || code == forbidden;
}

void tell(const ObbOptions& options, int failures, const ErrorInfo& status) {
  // With a threshold of 3, the first two failures stay silent and the third is reported. A
  // threshold of 50 acts as 10, and one of 0 reports each failure. An empty callback has to be
  // skipped, because calling it would throw.
  if (options.retryCallback && failures >= std::min(options.retryThreshold, 10)) options.retryCallback(status);
}

}  // namespace

Steps<Wait> AssertObbCommand::execute() {
  // `failures` already counts the running attempt, so it is 1 when the first one has failed.
  for (int failures = 1;; ++failures) {
    attempt = std::make_shared<AssertObbRepeatableCommand>(options.url, options.outPath);
    co_yield attempt;
    status = attempt->Status();
    if (status.Succeeded() || isVerdict(status.Code)) co_return;
    tell(options, failures, status);
    co_yield RealSeconds{pauseBetweenAttempts};
  }
}

Steps<Wait> DownloadObbCommand::execute() {
  for (int failures = 1;; ++failures) {
    attempt = std::make_shared<DownloadObbRepeatableCommand>(options.url, options.outPath);
    co_yield attempt;
    status = attempt->Status();
    if (status.Succeeded() || isFinal(status.Code)) co_return;
    tell(options, failures, status);
    co_yield RealSeconds{pauseBetweenAttempts};
  }
}

float DownloadObbCommand::GetPercent() const {
  // A new attempt may start at a lower value. If 0.6 was returned before and the new attempt is at
  // 0.2, the result stays 0.6.
  if (attempt) progress = std::max(progress, attempt->DownloadProgress());
  return progress;
}

Steps<Wait> AssertOrDownloadObbCommand::execute() {
  check = std::make_shared<AssertObbCommand>(options);
  co_yield check;
  status = check->Status();
  if (status.Succeeded()) co_return;
  // The download would only append to the file, which can't repair one that is too long or damaged.
  if (status.Code == AssertObbErrorCodes::LOCAL_OBB_TOO_LARGE || status.Code == Codes::LOCAL_OBB_CHECKSUM_MISMATCH) {
    std::error_code ignored;
    // This overload reports errors through `ignored` instead of throwing, so the download starts
    // even if the file can't be removed.
    std::filesystem::remove(options.outPath, ignored);
  }
  download = std::make_shared<DownloadObbCommand>(options);
  co_yield download;
  status = download->Status();
}

float AssertOrDownloadObbCommand::GetPercent() const {
  // While the check runs, `status` holds no result yet, so Completed() has to be tested as well.
  // Without a download, the value is 0 until the check has succeeded, and then 1.
  return download ? download->GetPercent() : Completed() && status.Succeeded() ? 1.0F : 0.0F;
}

}  // namespace framework::online
