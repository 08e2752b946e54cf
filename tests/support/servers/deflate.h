#pragma once

#include <zlib.h>

#include <string>
#include <string_view>

namespace platform {

// Returns raw deflate data, as servers put it into their frames.
inline std::string Deflate(std::string_view bytes) {
  uLongf size = compressBound(bytes.size());
  std::string stream(size, '\0');
  compress(reinterpret_cast<Bytef*>(stream.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
  return stream.substr(2, size - 6);  // without the zlib header and checksum
}

}  // namespace platform
