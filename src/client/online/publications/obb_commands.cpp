/*
 * Checks the expansion file against the server's copy and downloads what is missing of it. Each
 * command is a routine that yields its transfer and, once the length is right or can't be
 * compared, a ValidateObbChecksum, whose status becomes its own. The checksum comes from a header
 * of the same answer and is compared on a worker, because the file is large. The part of the file
 * on the device is what links one download attempt to the next: its length decides where the next
 * one starts.
 */
#include "client/online/publications/obb_commands.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <exception>
#include <fstream>
#include <limits>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <system_error>

#include "client/online/web/client_version.h"
#include "client/online/web/download_handler.h"
#include "client/online/web/web_request.h"
#include "foundation/util/text.h"
#include "platform/device/device.h"
#include "platform/device/worker.h"
#include "platform/storage/cipher.h"
#include "platform/storage/files.h"
#include "runtime/log.h"

namespace client::online {
namespace {

namespace fs = std::filesystem;
using Codes = DownloadObbErrorCodes;

// In bytes. Without a limit, a server that never stops sending could fill the device.
constexpr std::int64_t largestFile = std::int64_t{8} << 30;

std::int64_t lengthOf(const fs::path& file) {
  std::error_code missing;
  // A file that is missing or can't be examined counts as empty, so callers have one case to
  // handle.
  const auto length = fs::file_size(file, missing);
  return missing ? 0 : static_cast<std::int64_t>(length);
}

HttpRequest requestFor(std::string url) {
  return {.address = std::move(url),
          .headers = ClientVersion::Main().DefaultHeaders(),
          .timeout = KvlWebRequestCommand::DefaultTimeoutSeconds};
}

std::string headerOf(const HttpHeaders& headers, std::string_view name) {
  const std::string* value = headers.Find(name);
  // A missing header gives an empty text, in which ValidateObbChecksum finds no checksum and so
  // succeeds.
  return value ? *value : "";
}

std::string md5Of(const fs::path& file, const Worker::Job& job) {
  std::ifstream stream(file, std::ios::binary);
  Hash hash(HashKind::MD5);
  std::string block(std::size_t{1} << 16, '\0');
  while (stream && !job.Cancelled()) {
    stream.read(block.data(), std::ssize(block));
    // The last block is usually shorter, so only the bytes that were read are added: 100000 bytes
    // come as 65536 and 34464.
    hash.Add({block.data(), static_cast<std::size_t>(stream.gcount())});
  }
  // Only the end of the file proves that all of it was hashed. A file that can't be opened, a read
  // error and a cancelled job end the loop without it, and must not yield a checksum.
  if (!stream.eof()) throw std::runtime_error(file.string() + " can't be read");
  return ToHex(hash.Finish());
}

// Returns the free space on the storage for expansion files, or nullopt if that isn't there. If the system can't tell,
// returns the largest number, so that the download is tried anyway.
std::optional<std::int64_t> roomForExpansion() try {
  ExpansionStorage& storage = *Device::Main().bridge.expansion;
  return storage.State() == "mounted" ? std::optional(storage.FreeSpace()) : std::nullopt;
} catch (const std::exception& error) {
  LogError("The free space isn't known: {}", error.what());
  return std::numeric_limits<std::int64_t>::max();
}

// Writes the server's answer to the file, but only if it begins where the file ends, or if it is the whole file.
class ObbWriter final : public KvlDownloadHandlerFile {
 public:
  using KvlDownloadHandlerFile::KvlDownloadHandlerFile;

  // The length of the whole file, or nullopt while it isn't known.
  std::optional<std::int64_t> total;

  bool ReceiveContentLength(const HttpResponse& answer, std::int64_t length) override {
    if (answer.status == 206) {
      // For example "bytes 400-999/1000". A server may send less than was requested.
      const std::string range = headerOf(answer.headers, "Content-Range");
      // The hyphen belongs to the comparison: without it, a part that begins at 4000 would pass
      // for one that begins at 400.
      if (!range.starts_with(fmt::format("bytes {}-", initialBytes)))
        return fail(FailureWith(Codes::DOWNLOAD_INCOMPLETE, "Another part of the file came: " + range));
      // With 400 bytes on the device, "bytes 400-699/1000" gives a total of 1000 and a length of
      // 600, which is all that is missing and not just the 300 in this answer. If the total is
      // "*", it stays unknown and the length is left as it came.
      total = TryParseNumber<std::int64_t>(Split(range, '/').back());
      if (total) length = *total - initialBytes;
    } else if (answer.status == 200) {
      if (length >= 0) total = length;
      // Status 200 brings the file from its beginning, even if only the rest was requested. The
      // old part has to go, or the new bytes would be appended to it.
      if (!writing([this] { fs::remove(path); })) return false;
      initialBytes = 0;
    } else {
      // Status 404, for example, gives 1000404.
      return fail(Codes::DOWNLOAD_PREFIX + answer.status);
    }
    return KvlDownloadHandlerFile::ReceiveContentLength(answer, length);
  }
};

bool isDiskFull(const ErrorInfo& error) {
  // Space runs out in two ways: the handler refuses more than the limit it was given, or the
  // system refuses a write, which arrives as an exception.
  if (error.Code == KvlDownloadHandlerFile::ContentTooLarge) return true;
  try {
    if (error.Exception) std::rethrow_exception(error.Exception);
  } catch (const fs::filesystem_error& thrown) {
    return thrown.code() == std::errc::no_space_on_device;
  } catch (...) {
  }
  return false;
}

}  // namespace

Steps<Wait> ValidateObbChecksum::execute() {
  constexpr std::string_view label = "md5:";
  constexpr std::size_t digits = 32;
  const std::string told = LowerCase(attributes);
  // The last label counts. In "mode:33188/md5:..." it is found at 11, so the digits start at 15.
  // At most 32 characters are taken, which cuts off attributes that follow.
  const std::size_t at = told.rfind(label);
  if (at == told.npos) co_return;
  const std::string expected = told.substr(at + label.size(), digits);

  std::string local;
  // The job has its own copy of the path but writes to `local`, which is therefore declared before
  // the worker and read only after the worker has finished.
  const Worker worker([&local, path = file](Worker::Job& job) { local = md5Of(path, job); });
  co_yield worker.Finished();
  if (worker.Failure()) {
    status = worker.Failure();
  } else if (local != expected) {
    LogError("ValidateObbChecksum: S3 Checksum {} does not match local checksum {}!", expected, local);
    status = Codes::LOCAL_OBB_CHECKSUM_MISMATCH;
  }
}

Steps<Wait> AssertObbRepeatableCommand::execute() {
  const std::int64_t local = lengthOf(file);
  if (local == 0) {
    status = AssertObbErrorCodes::LOCAL_OBB_DOES_NOT_EXIST;
    co_return;
  }

  std::optional<std::int64_t> remote;
  HttpRequest request = requestFor(url);
  // Only the headers are wanted, for the length and the checksum, so the callback notes the length
  // and returns false.
  request.onLength = [&remote](std::int64_t length) {
    remote = length;
    return false;
  };
  const HttpTransfer query(std::move(request));
  co_yield query.Finished();

  const HttpResponse& answer = query.Response();
  // Without a length no usable answer came, and the transfer's own error text is reported instead
  // of an HTTP status.
  if (!remote || answer.status >= 400) {
    LogError("Assert OBB Web Response Failed Unexpectedly");
    status =
        FailureWith(CoreErrors::UNEXPECTED_EXCEPTION, remote ? fmt::format("HTTP {}", answer.status) : answer.error);
  } else if (answer.status / 100 != 2) {
    LogError("Assert OBB Web Response Failed");
    // Left for this case are statuses below 400 outside the 200s: 304 gives 1000304.
    status = Codes::DOWNLOAD_PREFIX + answer.status;
  } else if (local != *remote) {
    status =
        local < *remote ? AssertObbErrorCodes::LOCAL_OBB_PARTIAL_DOWNLOAD : AssertObbErrorCodes::LOCAL_OBB_TOO_LARGE;
  } else {
    verifying = true;
    const auto validation = std::make_shared<ValidateObbChecksum>(headerOf(answer.headers, ObbAttributesHeader), file);
    co_yield validation;
    status = validation->Status();
  }
}

Steps<Wait> DownloadObbRepeatableCommand::execute() {
  if (Device::Main().Network() == Reachability::None) {
    status = Codes::NO_INTERNET_CONNECTION;
    co_return;
  }
  const std::optional<std::int64_t> room = roomForExpansion();
  if (!room) {
    status = Codes::EXTERNAL_STORAGE_NOT_AVAILABLE;
    co_return;
  }

  // The limit covers the bytes still to come. With 3 GiB on the device it is 5 GiB, or 2 GiB if no
  // more is free. It is 0 for a file that has already reached the largest size.
  const auto writer =
      std::make_shared<ObbWriter>(file, std::clamp(largestFile - lengthOf(file), std::int64_t{0}, *room));
  // Set before the transfer starts, so that DownloadProgress() can report while it runs.
  handler = writer;
  HttpRequest request{.address = url};
  // A part of 400 bytes asks for "bytes=400-". ObbWriter checks that the answer really starts
  // there.
  if (writer->Size() > 0) request.headers.Set("Range", fmt::format("bytes={}-", writer->Size()));
  const auto transfer = std::make_shared<KvlWebRequestCommand>(std::move(request), handler);
  co_yield transfer;

  if (transfer->Status().Failed()) {
    status = isDiskFull(transfer->Status()) ? Codes::STORAGE_INSUFFICIENT : transfer->Status();
    // A file of unknown length may have no end, so it isn't left on a device that it has filled.
    std::error_code ignored;
    if (status.Code == Codes::STORAGE_INSUFFICIENT && !writer->total) fs::remove(file, ignored);
  } else if (!writer->total || writer->Size() == writer->total) {
    // A file that is still shorter than its known total doesn't get here. Its status remains
    // DOWNLOAD_INCOMPLETE, the initial value, and the next attempt continues from its end.
    LogInfo("The expansion file came at {} bytes for each half second.", writer->AverageDownloadRate());
    verifying = true;
    const auto validation =
        std::make_shared<ValidateObbChecksum>(headerOf(transfer->Response().Headers, ObbAttributesHeader), file);
    co_yield validation;
    // Replaces the initial DOWNLOAD_INCOMPLETE, so the command succeeds only by way of this
    // validation.
    status = validation->Status();
  }
}

}  // namespace client::online
