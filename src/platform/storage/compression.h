#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/platform.h"

namespace platform {

// Reads bare deflate data, without the header and checksum that files and streams put around it. Throws
// std::runtime_error when the data is damaged or cut off, or grows beyond `limit`: a few bytes from a stranger could
// otherwise fill the memory. What follows the end of the data is ignored.
std::string Inflate(std::string_view deflated, std::size_t limit = std::size_t{1} << 28);

// The checksum that ZIP and PNG files use.
std::uint32_t Crc32(std::string_view bytes);

}  // namespace platform
