#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <utility>

#include "client/online/online.h"
#include "client/online/web/download_handler.h"
#include "foundation/commands/failable.h"

// Checking and fetching the expansion file. Each command makes one attempt, and throws nothing: what goes wrong
// unexpectedly is a status of -1.
namespace client::online {

struct AssertObbErrorCodes {
  static constexpr int LOCAL_OBB_DOES_NOT_EXIST = 1;
  static constexpr int LOCAL_OBB_PARTIAL_DOWNLOAD = 2;
  static constexpr int LOCAL_OBB_TOO_LARGE = 3;
};

struct DownloadObbErrorCodes {
  static constexpr int DOWNLOAD_PREFIX = 1000000;  // plus the status of an answer that isn't the file
  static constexpr int DOWNLOAD_INCOMPLETE = 1000001;
  static constexpr int STORAGE_INSUFFICIENT = 1000002;
  static constexpr int NO_INTERNET_CONNECTION = 1000003;
  static constexpr int LOCAL_OBB_CHECKSUM_MISMATCH = 1000004;
  static constexpr int EXTERNAL_STORAGE_NOT_AVAILABLE = 1000005;
};

// The header in which the store tells what it knows of a file, parted by commas; among that "md5:" and the checksum.
inline constexpr char ObbAttributesHeader[] = "x-amz-meta-s3cmd-attrs";

// Holds a file against the checksum among its attributes. Without one it passes.
class ValidateObbChecksum final : public IFailable {
 public:
  ValidateObbChecksum(std::string attributes, std::filesystem::path file)
      : attributes(std::move(attributes)), file(std::move(file)) {}

  ErrorInfo Status() const override { return status; }

 private:
  Steps<Wait> execute() override;

  const std::string attributes;
  const std::filesystem::path file;
  ErrorInfo status;
};

// Holds the file against the store's: by its length, and then by its checksum. It changes nothing, and asks nobody
// about a file that is missing or empty.
class AssertObbRepeatableCommand final : public IFailable {
 public:
  AssertObbRepeatableCommand(std::string url, std::filesystem::path file)
      : url(std::move(url)), file(std::move(file)) {}

  ErrorInfo Status() const override { return status; }
  // From the moment that the store has answered.
  bool Verifying() const { return verifying; }

 private:
  Steps<Wait> execute() override;

  const std::string url;
  const std::filesystem::path file;
  ErrorInfo status;
  bool verifying = false;
};

// Fetches what the file lacks, and verifies the whole. What has come stays when it fails; nothing but the store's file
// is ever written.
class DownloadObbRepeatableCommand final : public IFailable {
 public:
  DownloadObbRepeatableCommand(std::string url, std::filesystem::path file)
      : url(std::move(url)), file(std::move(file)) {}

  ErrorInfo Status() const override { return status; }
  // How much of the whole file is there, from 0 to 1; 0 while its length isn't known.
  float DownloadProgress() const { return handler ? handler->GetProgress() : 0; }
  // From the moment that all of it is there.
  bool Verifying() const { return verifying; }

 private:
  Steps<Wait> execute() override;

  const std::string url;
  const std::filesystem::path file;
  ErrorInfo status{DownloadObbErrorCodes::DOWNLOAD_INCOMPLETE};
  std::shared_ptr<KvlDownloadHandlerFile> handler;
  bool verifying = false;
};

}  // namespace client::online
