/*
 * Streams a response body onto the end of a file and measures progress and speed.
 * ReceiveContentLength() opens the file, so it must come before ReceiveData(), which otherwise
 * writes nothing. A failure is kept in the status, and the false result ends the request.
 */
#include "client/online/web/download_handler.h"

#include <cmath>
#include <exception>
#include <numeric>
#include <system_error>
#include <utility>

#include "runtime/clock.h"

namespace client::online {
namespace {

constexpr double sampleTime = 0.5;  // in seconds

std::int64_t lengthOf(const std::filesystem::path& file) {
  std::error_code missing;
  const auto length = std::filesystem::file_size(file, missing);
  return missing ? 0 : static_cast<std::int64_t>(length);
}

}  // namespace

void AverageIntFromSamples::Add(std::int64_t sample) {
  samples.push_back(sample);
  if (samples.size() > sampleCount) samples.pop_front();
}

std::int64_t AverageIntFromSamples::Average() const {
  if (samples.empty()) return 0;
  const auto sum = static_cast<double>(std::accumulate(samples.begin(), samples.end(), std::int64_t{0}));
  return static_cast<std::int64_t>(std::nearbyint(sum / static_cast<double>(samples.size())));
}

KvlDownloadHandlerFile::KvlDownloadHandlerFile(std::filesystem::path file, std::int64_t maximumSize)
    : path(std::move(file)), initialBytes(lengthOf(path)), maximumSize(maximumSize) {}

float KvlDownloadHandlerFile::GetProgress() const {
  if (bytesExpected < 1) return 0;
  // When 300 bytes existed before and 700 more are expected, a file of 650 bytes gives 0.65.
  return static_cast<float>(Size()) / static_cast<float>(initialBytes + bytesExpected);
}

bool KvlDownloadHandlerFile::ReceiveContentLength(const HttpResponse& answer, std::int64_t length) {
  // The file stays closed, so ReceiveData() drops the error's body while the request carries on.
  if (answer.status >= 400) return true;
  bytesExpected = length;
  if (maximumSize >= 0 && length > maximumSize) return fail(ContentTooLarge);
  return writing([this] { file.emplace(path); });
}

// The limit covers this download only: with 40 bytes from before, a size of 90 and a limit of 100,
// a chunk of 50 fits and one of 51 fails.
bool KvlDownloadHandlerFile::ReceiveData(std::string_view bytes) {
  if (!file) return status.Succeeded();
  const auto size = static_cast<std::int64_t>(bytes.size());
  // The body may be longer than was announced.
  if (maximumSize >= 0 && Size() - initialBytes + size > maximumSize) return fail(ContentTooLarge);

  bytesSinceLastSample += size;
  // A sample is taken only when data arrives, so after a stall it covers more than half a second.
  if (const double now = Clock::Main().RealTime(); now >= nextAverageTime) {
    nextAverageTime = now + sampleTime;
    averageDownloadRateSampler.Add(std::exchange(bytesSinceLastSample, 0));
  }
  return writing([&] { file->Append(bytes); });
}

bool KvlDownloadHandlerFile::fail(ErrorInfo why) {
  status = std::move(why);
  return false;
}

bool KvlDownloadHandlerFile::writing(const std::function<void()>& write) try {
  write();
  return true;
} catch (...) {
  return fail(std::current_exception());
}

}  // namespace client::online
