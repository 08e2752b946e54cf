#pragma once

#include <SDL.h>

#include <cstdint>
#include <cstring>

// Functions that compute with four pixels at once, in the compiler's vector types. Every processor has instructions for
// them.

namespace platform {

// Opacity, red, green and blue, from the highest byte down.
using Pixel = std::uint32_t;

inline const Pixel* LineOf(const SDL_Surface& surface, int y) {
  return reinterpret_cast<const Pixel*>(static_cast<const char*>(surface.pixels) + std::ptrdiff_t{y} * surface.pitch);
}
inline Pixel* LineOf(SDL_Surface& surface, int y) {
  return reinterpret_cast<Pixel*>(static_cast<char*>(surface.pixels) + std::ptrdiff_t{y} * surface.pitch);
}

namespace four {

using Pixels = Pixel __attribute__((vector_size(16)));
using Ints = std::int32_t __attribute__((vector_size(16)));
using Floats = float __attribute__((vector_size(16)));
using Pairs = std::uint64_t __attribute__((vector_size(16)));
// Two of the four values of each pixel, in 16 bits each, so that they can be multiplied.
using Halves = std::uint16_t __attribute__((vector_size(16)));

inline Halves BlueAndRed(Pixels pixels) { return Halves(pixels) & 0xff; }
inline Halves GreenAndOpacity(Pixels pixels) { return Halves(pixels) >> 8; }
// Copies the lower 16 bits of each number to its upper 16 bits, which must be 0 before: 0x00000080 becomes 0x00800080.
// Two color values of a pixel can then be multiplied by the same number at once.
inline Halves InBothHalves(Pixels numbers) { return Halves(numbers | numbers << 16); }

// Mixes each pixel of `one` with the pixel at the same place in `other`. `share` is the weight of `other`, from 0 to
// 256.
inline Pixels Mixed(Pixels one, Pixels other, Halves share) {
  const Halves rest = 256 - share;
  const Halves low = BlueAndRed(one) * rest + BlueAndRed(other) * share;
  const Halves high = GreenAndOpacity(one) * rest + GreenAndOpacity(other) * share;
  return Pixels(low >> 8 | (high & 0xff00));
}

// Multiplies each value by its factor, divides the result by 255, and rounds it.
inline Pixels Scaled(Pixels pixels, Halves blueAndRed, Halves greenAndOpacity) {
  const Halves low = BlueAndRed(pixels) * blueAndRed + 128;
  const Halves high = GreenAndOpacity(pixels) * greenAndOpacity + 128;
  return Pixels((low + (low >> 8)) >> 8 | ((high + (high >> 8)) & 0xff00));
}

// Paints `upper` over `lower`. The colors of both must be multiplied by their opacity.
inline Pixels Over(Pixels upper, Pixels lower) {
  const Halves clear = InBothHalves(~upper >> 24);
  return upper + Scaled(lower, clear, clear);
}

// Load() and Store() copy four pixels, or only `count` at the end of a line.
inline Pixels Load(const Pixel* from, int count) {
  Pixels pixels{};
  count >= 4 ? std::memcpy(&pixels, from, 16) : std::memcpy(&pixels, from, 4 * count);
  return pixels;
}
inline void Store(Pixels pixels, Pixel* to, int count) {
  count >= 4 ? std::memcpy(to, &pixels, 16) : std::memcpy(to, &pixels, 4 * count);
}

}  // namespace four
}  // namespace platform
