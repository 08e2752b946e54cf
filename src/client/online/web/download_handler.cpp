#include "client/online/web/download_handler.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <ostream>
#include <stdexcept>

namespace client::online {

AverageIntFromSamples::AverageIntFromSamples(std::size_t sampleCount) : sampleCount(sampleCount) {
  if (sampleCount == 0) throw std::out_of_range("sampleCount must be at least 1.");
}

void AverageIntFromSamples::Add(std::int64_t sample) {
  samples.push_back(sample);
  if (samples.size() > sampleCount) samples.pop_front();
}

std::int64_t AverageIntFromSamples::Average() const {
  if (samples.empty()) return 0;
  return std::llrint(std::accumulate(samples.begin(), samples.end(), 0.0) / static_cast<double>(samples.size()));
}

bool KvlDownloadHandler::ReceiveContentLength(std::int64_t length) {
  bytesExpected = length;
  return fits(length);
}

bool KvlDownloadHandler::ReceiveData(std::string_view bytes) {
  sampleRate(bytes.size());
  bytesRecieved += std::ssize(bytes);
  // A server may announce no length, or a wrong one.
  if (!fits(bytesRecieved)) return false;
  try {
    receiveData(bytes);
  } catch (...) {
    status = std::current_exception();
  }
  return status.Succeeded();
}

float KvlDownloadHandler::GetProgress() const {
  if (bytesExpected < 1) return 0;
  return static_cast<float>(bytesRecieved + initialBytes) / static_cast<float>(bytesExpected + initialBytes);
}

bool KvlDownloadHandler::fits(std::int64_t length) {
  if (maximumSize >= 0 && length > maximumSize) status = ErrorInfo(KvlDownloadHandlerFile::ContentTooLarge);
  return status.Succeeded();
}

void KvlDownloadHandler::sampleRate(std::size_t arrived) {
  bytesSinceLastSample += static_cast<std::int64_t>(arrived);
  const auto now = std::chrono::steady_clock::now();
  if (now < nextSampleTime) return;
  nextSampleTime = now + std::chrono::milliseconds(500);
  rate.Add(std::exchange(bytesSinceLastSample, 0));
}

KvlDownloadHandlerFile::KvlDownloadHandlerFile(std::shared_ptr<std::ostream> given, std::int64_t maximumFileSize)
    : KvlDownloadHandler(std::max<std::int64_t>(given->tellp(), 0), maximumFileSize), stream(std::move(given)) {}

void KvlDownloadHandlerFile::receiveData(std::string_view bytes) {
  // Flushed, or a full disk would only show when the stream is closed, after the download has reported success.
  if (!stream->write(bytes.data(), std::ssize(bytes)).flush())
    throw std::runtime_error("The download can't be written");
}

}  // namespace client::online
