#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <utility>

#include "client/online/online.h"
#include "client/online/web/download_handler.h"
#include "foundation/commands/failable.h"

// Commands that check and download the expansion file, which is delivered apart from the program. Each of them makes
// one attempt and throws nothing. An unexpected error has the status -1.
namespace client::online {

struct AssertObbErrorCodes {
  static constexpr int LOCAL_OBB_DOES_NOT_EXIST = 1;
  static constexpr int LOCAL_OBB_PARTIAL_DOWNLOAD = 2;
  static constexpr int LOCAL_OBB_TOO_LARGE = 3;
};

struct DownloadObbErrorCodes {
  static constexpr int DOWNLOAD_PREFIX = 1000000;  // plus the HTTP status, if the answer isn't the file
  static constexpr int DOWNLOAD_INCOMPLETE = 1000001;
  static constexpr int STORAGE_INSUFFICIENT = 1000002;
  static constexpr int NO_INTERNET_CONNECTION = 1000003;
  static constexpr int LOCAL_OBB_CHECKSUM_MISMATCH = 1000004;
  static constexpr int EXTERNAL_STORAGE_NOT_AVAILABLE = 1000005;
};

// The HTTP header with the attributes of a file. One of them is "md5:" with the checksum.
inline constexpr char ObbAttributesHeader[] = "x-amz-meta-s3cmd-attrs";

// Compares a file with the checksum in `attributes` (see ObbAttributesHeader). Succeeds if they contain none.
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

// Compares the file with the one on the server, first the length and then the checksum. Changes nothing. If the file is
// missing or empty, the server isn't asked.
class AssertObbRepeatableCommand final : public IFailable {
 public:
  AssertObbRepeatableCommand(std::string url, std::filesystem::path file)
      : url(std::move(url)), file(std::move(file)) {}

  ErrorInfo Status() const override { return status; }
  // Returns true once the length is right and the checksum is being compared.
  bool Verifying() const { return verifying; }

 private:
  Steps<Wait> execute() override;

  const std::string url;
  const std::filesystem::path file;
  ErrorInfo status;
  bool verifying = false;
};

// Downloads the missing part of the file, and then verifies the whole file. If the download fails, the part that has
// arrived is kept for the next attempt. But if the device is full and the length of the whole file isn't known, the
// part is deleted, because the download might never end. If the server responds with an error, the text of the error
// isn't written to the file.
class DownloadObbRepeatableCommand final : public IFailable {
 public:
  DownloadObbRepeatableCommand(std::string url, std::filesystem::path file)
      : url(std::move(url)), file(std::move(file)) {}

  ErrorInfo Status() const override { return status; }
  // How much of the whole file is there, from 0 to 1; 0 while its length isn't known.
  float DownloadProgress() const { return handler ? handler->GetProgress() : 0; }
  // Returns true once the whole file has arrived.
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
