#include "foundation/ids/guid.h"

#include "runtime/entropy.h"

namespace foundation {

Guid Guid::New() {
  // The bits that mark a GUID as random (version 4, variant 1).
  std::uint64_t high = (entropy::Next() & ~std::uint64_t{0xF000}) | 0x4000;
  std::uint64_t low = (entropy::Next() & ~(std::uint64_t{3} << 62)) | std::uint64_t{1} << 63;
  return {high, low};
}

std::string Guid::ToString() const {
  constexpr char digits[] = "0123456789abcdef";
  std::string text(36, '-');
  std::size_t at = 0;
  for (std::uint64_t half : {high, low}) {
    for (int shift = 60; shift >= 0; shift -= 4) {
      if (at == 8 || at == 13 || at == 18 || at == 23) ++at;
      text[at++] = digits[half >> shift & 15];
    }
  }
  return text;
}

}  // namespace foundation
