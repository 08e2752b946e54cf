#include "platform/drawing/claimed_size.h"

#include <cstddef>
#include <cstdint>
#include <stdexcept>

namespace platform {
namespace {

// The most scans that a JPEG file may have. A progressive one, which gets sharper while it loads, has about ten.
// Decoding a scan of a few bytes takes as long as a whole picture.
constexpr int mostScans = 50;

std::uint32_t bigEndianAt(std::string_view file, std::size_t at, std::size_t length) {
  if (at + length > file.size()) throw std::runtime_error("The picture is cut off");
  std::uint32_t number = 0;
  for (const char byte : file.substr(at, length)) number = number << 8 | static_cast<unsigned char>(byte);
  return number;
}

// Returns the size from the frame header, one of the segments of the file. Each has a marker and its length.
vec2 sizeOfJpeg(std::string_view file) {
  int scans = 0;
  for (std::size_t at = 0; (at = file.find("\xFF\xDA", at)) != file.npos; at += 2)
    if (++scans > mostScans) throw std::runtime_error("The picture comes in too many scans");
  for (std::size_t at = 2;; at += 2 + bigEndianAt(file, at + 2, 2)) {
    while (bigEndianAt(file, at, 2) == 0xFFFF) ++at;
    const std::uint32_t marker = bigEndianAt(file, at, 2);
    if (marker >= 0xFFC0 && marker <= 0xFFC2) return {bigEndianAt(file, at + 7, 2), bigEndianAt(file, at + 5, 2)};
    const bool isTableOrNote = marker == 0xFFC4 || marker == 0xFFDB || marker >= 0xFFDD;
    if (!isTableOrNote) throw std::runtime_error("This kind of JPEG file isn't read");
  }
}

}  // namespace

vec2 ClaimedSize(std::string_view file) {
  if (file.starts_with("\x89PNG") && file.find("IHDR") == 12)
    return {bigEndianAt(file, 16, 4), bigEndianAt(file, 20, 4)};
  if (file.starts_with("\xFF\xD8")) return sizeOfJpeg(file);
  throw std::runtime_error("This is no picture");
}

}  // namespace platform
