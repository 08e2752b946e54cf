#pragma once

#include <SDL.h>

#include <cstdint>
#include <cstring>

// Computing with four pixels at once, in the compiler's own vectors: every processor has instructions for them.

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
// Two values of each pixel, with room to be multiplied.
using Halves = std::uint16_t __attribute__((vector_size(16)));

inline Halves BlueAndRed(Pixels pixels) { return Halves(pixels) & 0xff; }
inline Halves GreenAndOpacity(Pixels pixels) { return Halves(pixels) >> 8; }
// One number for each pixel, for both of its values.
inline Halves InBothHalves(Pixels numbers) { return Halves(numbers | numbers << 16); }

// `share` of the other, in 256ths.
inline Pixels Mixed(Pixels one, Pixels other, Halves share) {
  const Halves rest = 256 - share;
  const Halves low = BlueAndRed(one) * rest + BlueAndRed(other) * share;
  const Halves high = GreenAndOpacity(one) * rest + GreenAndOpacity(other) * share;
  return Pixels(low >> 8 | (high & 0xff00));
}

// Each value times a factor in 255ths, rounded.
inline Pixels Scaled(Pixels pixels, Halves blueAndRed, Halves greenAndOpacity) {
  const Halves low = BlueAndRed(pixels) * blueAndRed + 128;
  const Halves high = GreenAndOpacity(pixels) * greenAndOpacity + 128;
  return Pixels((low + (low >> 8)) >> 8 | ((high + (high >> 8)) & 0xff00));
}

// Of colours that were multiplied by their opacity.
inline Pixels Over(Pixels upper, Pixels lower) {
  const Halves clear = InBothHalves(~upper >> 24);
  return upper + Scaled(lower, clear, clear);
}

// `count` may be less than four, at the end of a line.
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
