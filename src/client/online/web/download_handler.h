#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <filesystem>
#include <functional>
#include <optional>
#include <string_view>

#include "client/online/online.h"
#include "foundation/commands/error_info.h"
#include "platform/net/http.h"
#include "platform/storage/files.h"

namespace client::online {

// The mean of the last `sampleCount` samples.
class AverageIntFromSamples {
 public:
  explicit AverageIntFromSamples(std::size_t sampleCount) : sampleCount(sampleCount) {}

  void Add(std::int64_t sample);
  // Returns 0 without any samples. Halves are rounded to the even neighbor.
  std::int64_t Average() const;

 private:
  const std::size_t sampleCount;
  std::deque<std::int64_t> samples;
};

// Appends the body of an answer to a file. The body of an error isn't written.
//
//   const auto handler = std::make_shared<KvlDownloadHandlerFile>(file, room);
//   co_yield std::make_shared<KvlWebRequestCommand>(HttpRequest{.address = address}, handler);
class KvlDownloadHandlerFile {
 public:
  static constexpr int ContentTooLarge = 800851;

  // If the body is known to be longer than `maximumSize`, nothing of it is written. A negative size means no limit.
  explicit KvlDownloadHandlerFile(std::filesystem::path file, std::int64_t maximumSize = -1);
  virtual ~KvlDownloadHandlerFile() = default;

  // Returns why the download has failed, or success if it hasn't.
  const ErrorInfo& Status() const { return status; }
  std::int64_t Size() const { return file ? file->Size() : initialBytes; }
  // Returns how much of the whole file exists, from 0 to 1; 0 while its length isn't known.
  float GetProgress() const;
  // Returns the approximate download speed, in bytes per half second. It is the average of the last measurements.
  std::int64_t AverageDownloadRate() const { return averageDownloadRateSampler.Average(); }

  // These two are called by the request, which ends if they return false. A length of -1 means that it isn't known.
  virtual bool ReceiveContentLength(const HttpResponse& answer, std::int64_t length);
  bool ReceiveData(std::string_view bytes);

 protected:
  bool fail(ErrorInfo why);
  // Calls `write`. If that throws, sets the status to the exception and returns false.
  bool writing(const std::function<void()>& write);

  const std::filesystem::path path;
  // The size of the file before this download, which may continue an interrupted one.
  std::int64_t initialBytes;

 private:
  const std::int64_t maximumSize;
  std::optional<GrowingFile> file;
  std::int64_t bytesExpected = -1;
  ErrorInfo status;

  AverageIntFromSamples averageDownloadRateSampler{10};
  std::int64_t bytesSinceLastSample = 0;
  double nextAverageTime = 0;
};

}  // namespace client::online
