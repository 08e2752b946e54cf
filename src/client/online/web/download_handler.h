#pragma once

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <iosfwd>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "client/online/online.h"
#include "foundation/commands/error_info.h"

namespace client::online {

// The mean of the last so many samples.
class AverageIntFromSamples {
 public:
  // Throws for a count of 0.
  explicit AverageIntFromSamples(std::size_t sampleCount);

  void Add(std::int64_t sample);
  // 0 at first. Halves go to the even neighbour.
  std::int64_t Average() const;

 private:
  std::size_t sampleCount;
  std::deque<std::int64_t> samples;
};

// Takes the body of one answer as it arrives.
class KvlDownloadHandler {
 public:
  virtual ~KvlDownloadHandler() = default;

  // Both answer false once the handler has failed, which ends the transfer. A length of -1 is one that isn't known.
  bool ReceiveContentLength(std::int64_t length);
  bool ReceiveData(std::string_view bytes);

  const ErrorInfo& Status() const { return status; }
  // From 0 to 1; 0 while the length isn't known.
  float GetProgress() const;
  // The bytes that arrive in half a second.
  std::int64_t AverageDownloadRate() const { return rate.Average(); }

  // Hands over what has arrived; none where that isn't kept in memory.
  virtual std::optional<std::string> TakeData() = 0;

 protected:
  // `initialBytes` were there before this transfer. A negative maximum is none.
  explicit KvlDownloadHandler(std::int64_t initialBytes = 0, std::int64_t maximumSize = -1)
      : initialBytes(initialBytes), maximumSize(maximumSize) {}

  // What it throws becomes the status.
  virtual void receiveData(std::string_view bytes) = 0;

 private:
  bool fits(std::int64_t length);
  void sampleRate(std::size_t arrived);

  const std::int64_t initialBytes;
  const std::int64_t maximumSize;
  std::int64_t bytesExpected = 0;
  std::int64_t bytesRecieved = 0;
  ErrorInfo status;

  AverageIntFromSamples rate{10};
  std::int64_t bytesSinceLastSample = 0;
  std::chrono::steady_clock::time_point nextSampleTime;
};

class KvlDownloadHandlerMemory final : public KvlDownloadHandler {
 public:
  std::optional<std::string> TakeData() override { return std::move(data); }

 private:
  void receiveData(std::string_view bytes) override { data += bytes; }

  std::string data;
};

// Writes on from where the stream stands, so that a download can be resumed. It never closes the stream.
class KvlDownloadHandlerFile final : public KvlDownloadHandler {
 public:
  // The status when the answer announces, or brings, more than the maximum. What was there before doesn't count.
  static constexpr int ContentTooLarge = 800851;

  explicit KvlDownloadHandlerFile(std::shared_ptr<std::ostream> stream, std::int64_t maximumFileSize = -1);

  std::optional<std::string> TakeData() override { return std::nullopt; }

 private:
  void receiveData(std::string_view bytes) override;

  std::shared_ptr<std::ostream> stream;
};

}  // namespace client::online
