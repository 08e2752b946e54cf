/*
 * Inflates bare deflate data into a string that grows up to a limit, and computes CRC-32
 * checksums, both with zlib.
 */
#include "platform/storage/compression.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace platform {
namespace {

// A negative number tells zlib that the data has no header and no checksum.
constexpr int BareWindow = -15;

// The cast removes const because zlib's pointers lack it, though it only reads its input.
// Inflate() also uses this for its output, which is a string that it may change.
Bytef* asInput(std::string_view bytes) { return reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data())); }

}  // namespace

std::string Inflate(std::string_view deflated, std::size_t limit) {
  z_stream stream{};
  if (inflateInit2(&stream, BareWindow) != Z_OK) throw std::runtime_error("The decompressor can't start");
  stream.next_in = asInput(deflated);
  stream.avail_in = static_cast<uInt>(deflated.size());
  std::string bytes;
  int result = Z_OK;
  while (result == Z_OK && bytes.size() < limit) {
    const std::size_t done = bytes.size();
    // The room grows from 4096 to 8192 and so on, up to the limit. What zlib leaves unused is cut
    // off after each round, so `bytes` holds only real output.
    bytes.resize(std::min(limit, std::max<std::size_t>(done * 2, 4096)));
    stream.next_out = asInput(bytes) + done;
    stream.avail_out = static_cast<uInt>(bytes.size() - done);
    result = inflate(&stream, Z_NO_FLUSH);
    bytes.resize(bytes.size() - stream.avail_out);
  }
  inflateEnd(&stream);
  if (result == Z_STREAM_END) return bytes;
  // Z_OK means that the limit ended the loop. Input that is cut off makes zlib report that it
  // can't go on, and counts as damaged.
  throw std::runtime_error(result == Z_OK ? "The deflated data is too large" : "The deflated data is damaged");
}

std::uint32_t Crc32(std::string_view bytes) {
  return static_cast<std::uint32_t>(crc32_z(0, asInput(bytes), bytes.size()));
}

}  // namespace platform
