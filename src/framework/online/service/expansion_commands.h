#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "client/core/data/async_data.h"
#include "client/online/publications/obb_commands.h"
#include "framework/online/online.h"

// Commands that check and download the program's expansion file. After a failure that may be temporary they try again a
// second later, without end. A caller that doesn't want to wait so long stops the command; `retryCallback` reports the
// failures.
namespace framework::online {

struct ObbOptions {
  std::string url;
  std::filesystem::path outPath;
  // `retryCallback` is called for each temporary failure from number `retryThreshold` on. A threshold above ten counts
  // as ten.
  int retryThreshold = 3;
  std::function<void(const ErrorInfo&)> retryCallback;
};

// Checks the expansion file. If this ends with a failure, the file has to be downloaded.
class AssertObbCommand final : public IFailable {
 public:
  explicit AssertObbCommand(ObbOptions options) : options(std::move(options)) {}

  ErrorInfo Status() const override { return status; }
  bool Verifying() const { return attempt && attempt->Verifying(); }

 private:
  Steps<Wait> execute() override;

  const ObbOptions options;
  std::shared_ptr<AssertObbRepeatableCommand> attempt;
  ErrorInfo status;
};

// Downloads the expansion file. Tries again after a temporary error. Fails only after an error that would happen again,
// such as a full disk.
class DownloadObbCommand final : public IFailable, public IHasProgress {
 public:
  explicit DownloadObbCommand(ObbOptions options) : options(std::move(options)) {}

  ErrorInfo Status() const override { return status; }
  // Never decreases, not even when another attempt begins.
  float GetPercent() const override;

 private:
  Steps<Wait> execute() override;

  const ObbOptions options;
  std::shared_ptr<DownloadObbRepeatableCommand> attempt;
  mutable float progress = 0;
  ErrorInfo status;
};

// Checks the expansion file, and downloads it if the check fails.
class AssertOrDownloadObbCommand final : public IFailable, public IHasProgress {
 public:
  explicit AssertOrDownloadObbCommand(ObbOptions options) : options(std::move(options)) {}

  ErrorInfo Status() const override { return status; }
  bool Downloading() const { return download != nullptr; }
  // Returns whether the whole file exists and its check has begun. The check can take a while, but the command isn't
  // waiting for the server. So a caller's timeout for the server shouldn't include this time.
  bool Verifying() const { return download ? GetPercent() == 1 : check && check->Verifying(); }
  float GetPercent() const override;

 private:
  Steps<Wait> execute() override;

  const ObbOptions options;
  std::shared_ptr<AssertObbCommand> check;
  std::shared_ptr<DownloadObbCommand> download;
  ErrorInfo status;
};

}  // namespace framework::online
