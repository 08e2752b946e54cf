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

// The mean of the last samples, and 0 before the first.
class AverageIntFromSamples {
 public:
  explicit AverageIntFromSamples(std::size_t sampleCount) : sampleCount(sampleCount) {}

  void Add(std::int64_t sample);
  // A half goes to the even neighbour.
  std::int64_t Average() const;

 private:
  const std::size_t sampleCount;
  std::deque<std::int64_t> samples;
};

// Puts the body of an answer into a file, behind what that has already. An error's body isn't written.
//
//   const auto handler = std::make_shared<KvlDownloadHandlerFile>(file, room);
//   co_yield std::make_shared<KvlWebRequestCommand>(HttpRequest{.address = address}, handler);
class KvlDownloadHandlerFile {
 public:
  static constexpr int ContentTooLarge = 800851;

  // Nothing is written of a body that is known to be longer than this. A negative size is no limit.
  explicit KvlDownloadHandlerFile(std::filesystem::path file, std::int64_t maximumSize = -1);
  virtual ~KvlDownloadHandlerFile() = default;

  // Why it takes nothing more, if it doesn't.
  const ErrorInfo& Status() const { return status; }
  std::int64_t Size() const { return file ? file->Size() : initialBytes; }
  // How much of the whole file is there, from 0 to 1; 0 while its length isn't known.
  float GetProgress() const;
  // In bytes for each half second or a little more.
  std::int64_t AverageDownloadRate() const { return averageDownloadRateSampler.Average(); }

  // These are for the request. False ends it. A length of -1 isn't known.
  virtual bool ReceiveContentLength(const HttpResponse& answer, std::int64_t length);
  bool ReceiveData(std::string_view bytes);

 protected:
  bool fail(ErrorInfo why);
  // Does it, and turns what it throws into the status.
  bool writing(const std::function<void()>& write);

  const std::filesystem::path path;
  // Of the file, before this answer.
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
