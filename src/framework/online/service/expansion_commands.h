#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "client/core/data/async_data.h"
#include "client/online/publications/obb_commands.h"
#include "framework/online/online.h"

// Checking and fetching the expansion file until that has an outcome: a failure that may pass is tried again, a second
// later. Whoever doesn't want to wait so long ends the command; the callback tells how it goes.
namespace framework::online {

struct ObbOptions {
  std::string url;
  std::filesystem::path outPath;
  // From this many failures on, up to ten, the callback hears of each.
  int retryThreshold = 3;
  std::function<void(const ErrorInfo&)> retryCallback;
};

// One that ends with a failure has found that the file must be fetched.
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

// It fails only where another attempt would fail as well.
class DownloadObbCommand final : public IFailable, public IHasProgress {
 public:
  explicit DownloadObbCommand(ObbOptions options) : options(std::move(options)) {}

  ErrorInfo Status() const override { return status; }
  // It never goes back.
  float GetPercent() const override;

 private:
  Steps<Wait> execute() override;

  const ObbOptions options;
  std::shared_ptr<DownloadObbRepeatableCommand> attempt;
  mutable float progress = 0;
  ErrorInfo status;
};

// The first, and where that fails the second.
class AssertOrDownloadObbCommand final : public IFailable, public IHasProgress {
 public:
  explicit AssertOrDownloadObbCommand(ObbOptions options) : options(std::move(options)) {}

  ErrorInfo Status() const override { return status; }
  bool Downloading() const { return download != nullptr; }
  // All of the file is there, and nothing is asked of the store.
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
