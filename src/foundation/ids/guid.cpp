/*
 * Creates random GUIDs and formats GUIDs as text, working on two 64-bit halves.
 */
#include "foundation/ids/guid.h"

#include "runtime/entropy.h"

namespace foundation {

Guid Guid::New() {
  // The bits that mark a GUID as random (version 4, variant 1).
  std::uint64_t high = (entropy::Next() & ~std::uint64_t{0xF000}) | 0x4000;
  // Sets the top two bits to 10, so the first digit of the fourth group is 8, 9, a or b.
  std::uint64_t low = (entropy::Next() & ~(std::uint64_t{3} << 62)) | std::uint64_t{1} << 63;
  return {high, low};
}

std::string Guid::ToString() const {
  const std::array<char, 36> characters = Characters();
  return {characters.data(), characters.size()};
}

std::array<char, 36> Guid::Characters() const {
  std::array<char, 36> characters;
  // Fills [at, end) from the right with the lowest digits of the number. Higher bits are ignored,
  // so callers shift but needn't mask.
  auto write = [&](std::size_t at, std::size_t end, std::uint64_t number) {
    while (end-- > at) {
      characters[end] = "0123456789abcdef"[number & 15];
      number >>= 4;
    }
  };
  write(0, 8, high >> 32);
  write(9, 13, high >> 16);
  write(14, 18, high);
  write(19, 23, low >> 48);
  write(24, 36, low);
  for (std::size_t hyphen : {8, 13, 18, 23}) characters[hyphen] = '-';
  return characters;
}

}  // namespace foundation
