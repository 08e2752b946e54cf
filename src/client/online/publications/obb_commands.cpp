#include "client/online/publications/obb_commands.h"

#include <fmt/format.h>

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

constexpr std::int64_t unknownLength = -1;

std::int64_t lengthOf(const fs::path& file) {
  std::error_code missing;
  const auto length = fs::file_size(file, missing);
  return missing ? 0 : static_cast<std::int64_t>(length);
}

HttpRequest requestFor(std::string url) {
  return {.address = std::move(url),
          .headers = ClientVersion::Main().DefaultHeaders(),
          .timeout = KvlWebRequestCommand::DefaultTimeoutSeconds};
}

std::string headerOf(const HttpResponse& response, std::string_view name) {
  const std::string* value = response.headers.Find(name);
  return value ? *value : "";
}

std::string md5Of(const fs::path& file, const Worker::Job& job) {
  std::ifstream stream(file, std::ios::binary);
  Hash hash(HashKind::MD5);
  std::string block(std::size_t{1} << 16, '\0');
  while (stream && !job.Cancelled()) {
    stream.read(block.data(), std::ssize(block));
    hash.Add({block.data(), static_cast<std::size_t>(stream.gcount())});
  }
  if (!stream.eof()) throw std::runtime_error(file.string() + " can't be read");
  return ToHex(hash.Finish());
}

// The room on the storage; none when it isn't there. Where the system can't tell, the download finds out.
std::optional<std::int64_t> roomForExpansion() try {
  ExpansionStorage& storage = *Device::Main().bridge.expansion;
  return storage.State() == "mounted" ? std::optional(storage.FreeSpace()) : std::nullopt;
} catch (const std::exception& error) {
  LogError("The free space isn't known: {}", error.what());
  return std::numeric_limits<std::int64_t>::max();
}

// Puts the body of one answer into the file, if it belongs there. Its two operations answer false to end the transfer.
class ObbWriter {
 public:
  ObbWriter(fs::path path, std::int64_t room) : path(std::move(path)), room(room) {}

  const fs::path path;
  const std::int64_t existing = lengthOf(path);
  std::int64_t total = unknownLength;
  ErrorInfo failure;

  std::int64_t Length() const { return file ? file->Size() : existing; }

  bool Begin(const HttpResponse& answer, std::int64_t announced) {
    if (answer.status == 206) {
      // "bytes 400-999/1000". A server may send less than it was asked for.
      const std::string range = headerOf(answer, "Content-Range");
      if (!range.starts_with(fmt::format("bytes {}-", existing)))
        return fail(FailureWith(Codes::DOWNLOAD_INCOMPLETE, "Another part of the file came: " + range));
      total = TryParseNumber<std::int64_t>(Split(range, '/').back()).value_or(unknownLength);
    } else if (answer.status == 200) {
      total = announced;
    } else {
      return fail(Codes::DOWNLOAD_PREFIX + answer.status);
    }
    if (total > existing && total - existing > room) return fail(Codes::STORAGE_INSUFFICIENT);
    return writing([&] {
      if (answer.status == 200) fs::remove(path);
      file.emplace(path);
    });
  }

  bool Append(std::string_view bytes) {
    return file && writing([&] { file->Append(bytes); });
  }

 private:
  bool fail(ErrorInfo why) {
    failure = std::move(why);
    return false;
  }

  bool writing(const auto& write) try {
    write();
    return true;
  } catch (const fs::filesystem_error& error) {
    const bool isFull = error.code() == std::errc::no_space_on_device;
    return fail({isFull ? Codes::STORAGE_INSUFFICIENT : CoreErrors::UNEXPECTED_EXCEPTION, std::current_exception()});
  }

  const std::int64_t room;
  std::optional<GrowingFile> file;
};

}  // namespace

Steps<Wait> ValidateObbChecksum::execute() {
  constexpr std::string_view label = "md5:";
  constexpr std::size_t digits = 32;
  const std::string told = LowerCase(attributes);
  const std::size_t at = told.rfind(label);
  if (at == told.npos) co_return;
  const std::string expected = told.substr(at + label.size(), digits);

  std::string local;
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
  request.onLength = [&remote](std::int64_t length) {
    remote = length;
    return false;
  };
  const HttpTransfer query(std::move(request));
  co_yield query.Finished();

  const HttpResponse& answer = query.Response();
  if (!remote || answer.status >= 400) {
    LogError("Assert OBB Web Response Failed Unexpectedly");
    status =
        FailureWith(CoreErrors::UNEXPECTED_EXCEPTION, remote ? fmt::format("HTTP {}", answer.status) : answer.error);
  } else if (answer.status / 100 != 2) {
    LogError("Assert OBB Web Response Failed");
    status = Codes::DOWNLOAD_PREFIX + answer.status;
  } else if (local != *remote) {
    status =
        local < *remote ? AssertObbErrorCodes::LOCAL_OBB_PARTIAL_DOWNLOAD : AssertObbErrorCodes::LOCAL_OBB_TOO_LARGE;
  } else {
    const auto validation = std::make_shared<ValidateObbChecksum>(headerOf(answer, ObbAttributesHeader), file);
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

  ObbWriter writer(file, *room);
  std::optional<HttpTransfer> transfer;
  HttpRequest request = requestFor(url);
  if (writer.existing > 0) request.headers.Set("Range", fmt::format("bytes={}-", writer.existing));
  request.onLength = [&](std::int64_t length) { return writer.Begin(transfer->Response(), length); };
  request.onData = [&](std::string_view bytes) { return writer.Append(bytes); };
  transfer.emplace(std::move(request));
  while (!transfer->Done()) {
    co_yield NextFrame{};
    if (writer.total > 0) progress = static_cast<float>(writer.Length()) / static_cast<float>(writer.total);
  }

  const HttpResponse& answer = transfer->Response();
  if (writer.failure.Failed()) {
    status = writer.failure;
  } else if (!answer.error.empty()) {
    status = FailureWith(KvlWebRequestCommand::NetworkError, answer.error);
  } else if (writer.total == unknownLength || writer.Length() == writer.total) {
    verifying = true;
    const auto validation = std::make_shared<ValidateObbChecksum>(headerOf(answer, ObbAttributesHeader), file);
    co_yield validation;
    status = validation->Status();
  }
}

}  // namespace client::online
