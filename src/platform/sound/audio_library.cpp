/*
 * Finds out how long a sound plays from the bytes of its file, without decoding it.
 * AudioDuration() chooses by the first four bytes: for WAV the chunks are walked in order, for Ogg
 * the last page is consulted. Whatever can't be measured ends in an exception, so an AudioClip
 * that exists has a duration above zero.
 */
#include "platform/sound/audio_library.h"

#include <bit>
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <utility>

#include "foundation/json/json.h"
#include "platform/storage/files.h"

namespace platform {

DESCRIBE_RECORD(AudioSubItem, void, MEMBER(clipReference, "clip"))
DESCRIBE_RECORD(AudioItem, void, MEMBER(name, "name"), MEMBER(category, "category"), MEMBER(volume, "volume"),
                MEMBER(loop, "loop"), MEMBER(subItems, "subItems"))
DESCRIBE_RECORD(AudioCategory, void, MEMBER(name, "name"), MEMBER(parent, "parent"), MEMBER(volume, "volume"))
DESCRIBE_RECORD(AudioLibrary, void, MEMBER(categories, "categories"), MEMBER(items, "items"))

namespace {

static_assert(std::endian::native == std::endian::little, "Sound files are little-endian, and so is this reader");

// Returns the number at this place of a file. Throws if the file, which may be damaged, ends before that.
template <class T>
T numberAt(std::string_view bytes, std::size_t place) {
  if (place + sizeof(T) > bytes.size()) throw std::runtime_error("The sound file is cut off");
  T number;
  // Copied, because the place may not be aligned for T.
  std::memcpy(&number, bytes.data() + place, sizeof number);
  return number;
}

// Also turns away a negative sample count from an Ogg page.
double positive(double duration) {
  if (duration > 0) return duration;
  throw std::runtime_error("The sound file holds no sound");
}

double durationOfWave(std::string_view bytes) {
  double bytesPerSecond = 0;
  // The first chunk follows the 12 bytes of the RIFF header. The loop ends at the data chunk, or
  // when numberAt() throws past the end.
  for (std::size_t chunk = 12;;) {
    // substr() would throw its own exception for a start past the end; the limit leaves that case
    // to numberAt().
    const std::string_view kind = bytes.substr(std::min(chunk, bytes.size()), 4);
    const auto size = numberAt<std::uint32_t>(bytes, chunk + 4);
    if (kind == "fmt ") bytesPerSecond = numberAt<std::uint32_t>(bytes, chunk + 16);
    if (kind == "data") {
      if (bytesPerSecond == 0) throw std::runtime_error("The sound file doesn't tell its format");
      // The stated size may exceed what the file holds, so the smaller one counts: 176400 bytes at
      // 88200 per second are 2 seconds.
      return positive(static_cast<double>(std::min<std::size_t>(size, bytes.size() - chunk - 8)) / bytesPerSecond);
    }
    // Chunks are padded to an even length: one of 5 bytes takes 8 + 5 + 1 = 14.
    chunk += 8 + std::size_t{size} + size % 2;
  }
}

double durationOfOgg(std::string_view bytes) {
  // The last page tells how many samples have passed at its end.
  const auto samples = static_cast<double>(numberAt<std::int64_t>(bytes, bytes.rfind("OggS") + 6));
  const std::string_view start = bytes.substr(0, 200);
  // Opus positions count 48000 samples per second, whatever the rate of the source was.
  if (start.find("OpusHead") != std::string_view::npos) return positive(samples / 48000);
  const std::size_t vorbis = start.find("\x01vorbis");
  if (vorbis == std::string_view::npos) throw std::runtime_error("The sound file is of an unknown kind");
  // The sample rate follows the 7 bytes of the marker, 4 of version and 1 of channels. A rate of 0
  // is raised to 1 to avoid a division by zero.
  return positive(samples / std::max(numberAt<std::uint32_t>(bytes, vorbis + 12), 1u));
}

}  // namespace

double AudioDuration(std::string_view bytes) {
  if (bytes.starts_with("RIFF")) return durationOfWave(bytes);
  if (bytes.starts_with("OggS")) return durationOfOgg(bytes);
  throw std::runtime_error("The sound file is of an unknown kind");
}

// The duration is read through the member, which is declared first and thus already set; the
// parameter has been moved from.
AudioClip::AudioClip(std::filesystem::path path) : file(std::move(path)), duration(AudioDuration(files::Read(file))) {}

}  // namespace platform
